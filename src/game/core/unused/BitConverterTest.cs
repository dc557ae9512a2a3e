namespace Utilities.Networking;

/// <summary>A manual check: logs whether writer and reader agree on a field that does not start at a byte boundary. The game does not use it.</summary>
public sealed class BitConverterTest : Component
{
    protected override void OnStart()
    {
        var buffer = new byte[1024];
        var writer = new BitWriter(buffer);
        for (int i = 0; i < 31; i++)
            writer.Write(true);
        Log.Info("Writing Bit Index: " + writer.bitIndex);
        writer.Write(31);
        Log.Info("Byte Count: " + writer.byteCount);

        var reader = new BitReader(buffer);
        for (int i = 0; i < 31; i++)
            reader.ReadBool();
        Log.Info("Reading at index: " + reader.bitIndex);
        Log.Info("Read Bit Index: " + reader.ReadInt());
    }
}
