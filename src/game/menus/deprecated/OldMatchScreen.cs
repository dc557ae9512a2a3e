namespace Game.Deprecated;

/// <summary>The base of old screens that lead to the spawn menu. They are hidden at first.</summary>
public abstract class OldMatchScreen : Component
{
    /// <summary>Follows. Belongs to the match, so it is set there.</summary>
    [NonSerialized]
    public SpawnMenu? spawnMenu;

    private protected LocalPlayerFollower follower { get; } = new();

    protected TankPlayer? player => follower.controller?.player;

    protected override void OnCreate()
    {
        sceneObject.SetActive(false);
        follower.Begin();
    }

    protected override void OnRemove() => follower.End();
}
