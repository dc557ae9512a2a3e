namespace Engine;

/// <summary>One of the 32 layers: its name in sheets, and which layers its triggers detect.</summary>
public sealed class Layer : Asset
{
    public int number;

    /// <summary>Mask of the layers that triggers on this one detect.</summary>
    public int meets;

    protected internal override void OnAfterDeserialize()
    {
        if (number is >= 0 and < 32)
            Physics.meets[number] = meets;
        else
            Log.Error($"A Layer Has No Number From 0 To 31: {name} {number}");
    }
}
