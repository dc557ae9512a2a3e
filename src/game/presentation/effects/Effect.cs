namespace Game;

/// <summary>Something that is seen or heard for a moment and then goes back to its pool. It never crosses the network.</summary>
public class Effect : RecycleableBehaviour<Effect>
{
    /// <summary>Who caused it, for those effects that look different to friend and foe.</summary>
    public TankPlayer.TankPlayerReference player { get; set; }

    public override void OnDeactivate()
    {
        base.OnDeactivate();
        transform.SetParent(null);
    }

    /// <summary>Hidden together with the tank that it hangs below, it would never find back by itself.</summary>
    protected override void OnDisable()
    {
        if (this != null)
            recycler?.DeactivateObject(this);
    }
}
