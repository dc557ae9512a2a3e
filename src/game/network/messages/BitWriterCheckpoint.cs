namespace Utilities.Networking;

/// <summary>Remembers the position of a writer, to undo everything written after it.</summary>
internal readonly struct BitWriterCheckpoint(BitWriter writer)
{
    private readonly int _bitIndex = writer.bitIndex;
    private readonly (int, int) _registryChanges = NetworkWorldStringRegistry.changes;

    public void TakeBack()
    {
        writer.bitIndex = _bitIndex;
        NetworkWorldStringRegistry.TakeBack(_registryChanges);
    }
}
