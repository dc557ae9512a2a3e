namespace Engine;

/// <summary>A type of field with a spelling of its own, such as the variable that MenuVariables.coins means.</summary>
public interface IAuthoredValue
{
    /// <summary>Fills this value, which is new. False after a mistake, which it has reported to the scope.</summary>
    bool Read(SheetValue value, SheetScope scope);

    /// <summary>Appends what reads back as this value.</summary>
    void Write(SheetWriter writer)
    {
        Log.Error("A Value Has No Spelling To Be Written With: " + GetType().Name);
        writer.Append("none");
    }

    /// <summary>The owner is gone: the value ends what it listens to. Runs after the owner's OnRemove.</summary>
    void Release() { }
}
