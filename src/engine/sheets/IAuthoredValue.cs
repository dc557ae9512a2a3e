namespace Engine;

/// <summary>A field type that parses and writes its own values, such as a variable reference written MenuVariables.coins.</summary>
public interface IAuthoredValue
{
    /// <summary>Parses into this new value. False after a mistake, which it has reported to the scope.</summary>
    bool Read(SheetValue value, SheetScope scope);

    /// <summary>Writes text that Read turns back into this value.</summary>
    void Write(SheetWriter writer)
    {
        Log.Error("A Value Has No Spelling To Be Written With: " + GetType().Name);
        writer.Append("none");
    }

    /// <summary>Unsubscribes from events. Runs after the owner's OnRemove.</summary>
    void Release() { }
}
