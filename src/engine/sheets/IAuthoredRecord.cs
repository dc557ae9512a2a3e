namespace Engine;

/// <summary>A record that keeps more in memory, or in another form, than its sheet says.</summary>
public interface IAuthoredRecord
{
    /// <summary>Its fields are about to be written to a sheet.</summary>
    void OnBeforeSerialize() { }

    /// <summary>Its fields are set, by a sheet or from the original of a copy. After a change of the sheet it runs again.</summary>
    void OnAfterDeserialize() { }
}
