namespace UIDesigner;

/// <summary>
/// The variables of a group of screens, such as MenuVariables. They live as long as the program, so what the menu set
/// is still there after a match.
/// </summary>
public sealed class GlobalVariableCollection : VariableCollection, IVariableSource
{
    private static GlobalVariableCollectionList? _variableCollections;

    public static GlobalVariableCollectionList variableCollections =>
        _variableCollections is { isCurrent: true } known ? known : _variableCollections = new();

    VariableCollection? IVariableSource.declaredVariables => this;
}

public sealed class GlobalVariableCollectionList() : AssetsByName<GlobalVariableCollection>("Duplicate Global Variable Collection: ");
