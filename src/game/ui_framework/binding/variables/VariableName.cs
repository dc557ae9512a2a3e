namespace UIDesigner;

/// <summary>
/// The name of a variable that code uses, with its type. It is a static field of a class that has the name of the asset
/// which declares the variable. A test looks each up in the content.
/// </summary>
public readonly record struct VariableName<T>(string name)
    where T : Variable
{
    public static implicit operator string(VariableName<T> variable) => variable.name;
}
