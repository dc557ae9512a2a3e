using System.Numerics;

namespace Game;

/// <summary>Switches a gate, or whatever else can be switched.</summary>
public sealed class TutorialTriggerActivateObject : TutorialTrigger
{
    public StaticActivateableObject target = null!;
    public bool activated;

    protected override void Trigger()
    {
        if (activated)
            target.Activate(default);
        else
            target.Deactivate(default);
    }
}

public sealed class TutorialTriggerAdvanceTutorialMessage : TutorialTrigger
{
    protected override void Trigger() => Tutorial.Tutorial.AdvanceInstanceMessage();
}

/// <summary>Fills the ring of the ability, which may have been used before it was needed. A running ability ends first.</summary>
public sealed class TutorialTriggerChargeAbility : TutorialTrigger
{
    protected override bool ShouldTrigger(PlayerTank tank) => !tank.usingAbility && base.ShouldTrigger(tank);

    protected override void Trigger() => localController!.tank!.ChargeAbility();
}

/// <summary>Brings a computer player.</summary>
public sealed class TutorialTriggerSpawnAITank : TutorialTrigger
{
    public AISpawnPoint spawnPoint = null!;

    /// <summary>Seconds until it comes.</summary>
    public float delay;

    protected override void Trigger()
    {
        if (delay <= 0)
            spawnPoint.RequestController();
        else
            StartRoutine(RequestControllerLater());
    }

    private Steps RequestControllerLater()
    {
        yield return Wait.Seconds(delay);
        spawnPoint.RequestController();
    }
}

/// <summary>Sends a computer player to a place. One that has no tank stays away.</summary>
public sealed class TutorialTriggerSetAITankTarget : TutorialTrigger
{
    public AISpawnPoint spawnPoint = null!;
    public Transform target = null!;

    protected override void Trigger() => spawnPoint.controller.OrNull()?.MoveToPoint(target.position.AsVector2());
}

/// <summary>Lets a computer player wander about in an area. One that has no tank stays away.</summary>
public sealed class TutorialTriggerSetAITankMoveVolume : TutorialTrigger
{
    public AISpawnPoint spawnPoint = null!;

    /// <summary>Relative to the trigger. Rotation and scale do not change its size.</summary>
    public Rect volume;

    protected override void Trigger()
    {
        Vector3 corner = transform.ToWorld(new(volume.x, volume.y, 0));
        spawnPoint.controller.OrNull()?.MoveInVolume(new(corner.X, corner.Y, volume.width, volume.height));
    }
}
