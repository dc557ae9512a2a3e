namespace Game.Avatar;

/// <summary>The barrels of one weapon.</summary>
public sealed class Weapon : Component
{
    public List<Muzzle> muzzles = [];

    /// <param name="parent">What the flashes on the floor move with, but do not turn with.</param>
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
