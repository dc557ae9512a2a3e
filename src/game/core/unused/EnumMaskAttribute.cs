namespace Utilities;

/// <summary>Marks an enum field as a bit mask that can hold several members. The game does not use it.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class EnumMaskAttribute : Attribute;
