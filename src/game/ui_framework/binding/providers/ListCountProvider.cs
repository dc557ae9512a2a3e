/*
 * Presents the length of a list variable as an int that other components can observe. The generic
 * base does the work, and the sealed classes bind it to one element type each, so that
 * IntProviderReference can add the one that fits the list.
 */
namespace UIDesigner;

/// <summary>The length of a list, read-only. It notifies on every update of the list.</summary>
public abstract class ListCountProvider<T, U, V> : IntProvider
    where T : ListVariableReference<U, V>, new()
    where U : Variable
    where V : ListVariable<U>
{
    [Authored]
    private T _list = new();

    public override int value => _list.count;

    public override void SetValue(int value) { }

    /// <summary>
    /// Naming the list here makes the base class subscribe to it and unsubscribe again, and gives
    /// Follow the reference to read into.
    /// </summary>
    internal override VariableReference followed => _list;

    internal override void WriteFollowed(SheetWriter writer)
    {
        // The base writes the list's name and the ending follows, which gives the form that
        // IntProviderReference reads as a length.
        base.WriteFollowed(writer);
        writer.Append(IntProviderReference.countEnding);
    }
}

public sealed class BoolListCountProvider : ListCountProvider<BoolListVariableReference, BoolVariable, BoolListVariable>;

public sealed class IntListCountProvider : ListCountProvider<IntListVariableReference, IntVariable, IntListVariable>;

public sealed class FloatListCountProvider : ListCountProvider<FloatListVariableReference, FloatVariable, FloatListVariable>;

public sealed class StringListCountProvider : ListCountProvider<StringListVariableReference, StringVariable, StringListVariable>;

public sealed class SpriteListCountProvider : ListCountProvider<SpriteListVariableReference, SpriteVariable, SpriteListVariable>;

public sealed class CustomObjectListCountProvider
    : ListCountProvider<CustomObjectListVariableReference, CustomObjectVariable, CustomObjectListVariable>;
