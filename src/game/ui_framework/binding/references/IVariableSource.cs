namespace UIDesigner;

/// <summary>What a sheet names before the dot of a variable: a global collection, or a provider of records, as list rows have.</summary>
internal interface IVariableSource
{
    /// <summary>The declared variables, to check names against; null while they are unknown.</summary>
    VariableCollection? declaredVariables { get; }
}
