namespace Engine;

/// <summary>One of the 32 layers: the name that sheets call it by, and what its triggers notice.</summary>
public sealed class Layer : Asset
{
    public int number;

    /// <summary>The layers whose colliders a trigger on this one notices.</summary>
    public int meets;

    protected internal override void OnAfterDeserialize()
    {
        if (number is >= 0 and < 32)
            Physics.meets[number] = meets;
        else
            Log.Error($"A Layer Has No Number From 0 To 31: {name} {number}");
    }
}
