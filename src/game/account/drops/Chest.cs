namespace Game.Drops;

/// <summary>A reward that occupies one of the player's few chest slots and takes time to open.</summary>
public sealed class Chest : Drop<Chest>
{
    public bool ignoreTier;

    /// <summary>Begins the names of its analytics events. Without it, none are sent.</summary>
    public string analyticsName = "";

    /// <summary>Opens before the player's eyes.</summary>
    public ChestOpenModel? openModel;

    public override bool tiered => !ignoreTier;
}
