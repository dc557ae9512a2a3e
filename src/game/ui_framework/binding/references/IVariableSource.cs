namespace UIDesigner;

/// <summary>What stands before the dot in a sheet: a global collection, or a provider of records as the row of a list has.</summary>
internal interface IVariableSource
{
    /// <summary>Variables with the names that there will be; none where nobody can tell yet.</summary>
    VariableCollection? declaredVariables { get; }
}
