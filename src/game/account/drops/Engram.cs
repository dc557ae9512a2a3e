namespace Game;

/// <summary>A small reward. Players can hold any number and open them all at once.</summary>
public sealed class Engram : Drop<Engram>
{
    /// <summary>Breaks open before the player's eyes.</summary>
    public EngramOpenModel? openModel;

    public override bool tiered => true;
}
