namespace Engine;

/// <summary>One of the 32 layers: its name in sheets, and which layers its triggers detect.</summary>
public sealed class Layer : Asset, IAuthoredCheck
{
    public int number;

    /// <summary>Mask of the layers that triggers on this one detect.</summary>
    public int meets;

    private bool isNumbered => number is >= 0 and < 32;

    protected internal override void OnAfterDeserialize()
    {
        if (isNumbered)
            Physics.meets[number] = meets;
    }

    public SheetMistake? FindMistake() => isNumbered ? null : new(this, $"a layer needs a number from 0 to 31, not {number}");
}
