namespace Game;

/// <summary>A short visual or sound effect from a pool. It exists on this peer only and is never replicated.</summary>
public class Effect : RecycleableBehaviour<Effect>
{
    /// <summary>The player who caused it, for effects with team colours.</summary>
    public TankPlayer.TankPlayerReference player { get; set; }

    /// <summary>It decides something, so a server creates it even though nobody sees it there.</summary>
    internal virtual bool neededByServer => false;

    public override void OnDeactivate()
    {
        base.OnDeactivate();
        transform.SetParent(null);
    }

    /// <summary>When its parent is disabled, its updates stop, so it must return to the pool now.</summary>
    protected override void OnDisable()
    {
        if (this != null)
            recycler?.DeactivateObject(this);
    }
}
