namespace Utilities;

/// <summary>Marks a field that holds any number of an enumeration's members, not one of them.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class EnumMaskAttribute : Attribute;
