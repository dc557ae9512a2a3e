namespace Game.Avatar;

/// <summary>The muzzles of one weapon.</summary>
public sealed class Weapon : Component
{
    public List<Muzzle> muzzles = [];

    /// <param name="parent">The flashes on the floor move with it, but do not turn with the turret.</param>
    public void CreateMuzzleFlash(Transform parent)
    {
        foreach (var muzzle in muzzles)
            muzzle.CreateMuzzleFlash(parent);
    }

    public void Reset()
    {
        foreach (var muzzle in muzzles)
            muzzle.Reset();
    }
}
