/*
 * Sprite variables and lists of them, which sheets declare by name alone, so a sprite is null
 * until set.
 */
namespace UIDesigner;

public sealed class SpriteVariable : SettableSingleVariable<Sprite>;

public sealed class SpriteListVariable : DatalessListVariable<Sprite, SpriteVariable>;

public sealed class SpriteVariableTypeCollection : DatalessSerializedVariableTypeCollection<SpriteVariable>;

public sealed class SpriteListVariableTypeCollection : DatalessSerializedVariableTypeCollection<SpriteListVariable>;
