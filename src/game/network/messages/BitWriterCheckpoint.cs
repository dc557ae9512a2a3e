namespace Utilities.Networking;

/// <summary>Remembers a place in a message, to take back whatever is written from there on.</summary>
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
