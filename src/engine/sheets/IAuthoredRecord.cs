namespace Engine;

/// <summary>Serialization callbacks for a record that derives data from its authored fields.</summary>
public interface IAuthoredRecord
{
    /// <summary>Its fields are about to be written to a sheet.</summary>
    void OnBeforeSerialize() { }

    /// <summary>Its fields are set, by a sheet or by a copy. Runs again after a hot reload.</summary>
    void OnAfterDeserialize() { }
}
