/*
 * Directs lookups of sprites, of sprite lists and of single list elements to the matching part of
 * a collection.
 */
namespace UIDesigner;

public sealed class SpriteVariableReference : SettableVariableReference<Sprite, SpriteVariable>
{
    protected override VariableTypeCollection<SpriteVariable> GetVariableTypeCollection(VariableCollection collection) =>
        collection.spriteVariables;
}

public sealed class SpriteListVariableReference : ListVariableReference<SpriteVariable, SpriteListVariable>
{
    protected override VariableTypeCollection<SpriteListVariable> GetVariableTypeCollection(VariableCollection collection) =>
        collection.spriteListVariables;
}

/// <summary>
/// Reads as null while the list or the element is missing, so users of the value must accept a null
/// sprite.
/// </summary>
public sealed class SpriteListSingleVariableReference : ListSettableVariableReference<Sprite, SpriteVariable, SpriteListVariable>
{
    protected override VariableTypeCollection<SpriteListVariable> GetVariableTypeCollection(VariableCollection collection) =>
        collection.spriteListVariables;
}
