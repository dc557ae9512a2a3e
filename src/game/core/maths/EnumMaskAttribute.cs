namespace Utilities;

/// <summary>Marks an enum field as a bit mask that can hold several members.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class EnumMaskAttribute : Attribute;
