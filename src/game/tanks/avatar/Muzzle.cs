namespace Game;

/// <summary>Where shots leave a barrel. Its upper side points along the barrel.</summary>
public sealed class Muzzle : Component
{
    public GroundFlare? groundFlareTemplate;

    /// <summary>The barrel jumps back.</summary>
    public Animation? muzzleAnimation;

    /// <summary>How far ahead of the muzzle projectiles appear.</summary>
    public float projectileOffset;

    private GroundFlare? _groundFlare;

    public void CreateMuzzleFlash(Transform parent)
    {
        if (groundFlareTemplate != null)
            _groundFlare = SceneObject.Copy(groundFlareTemplate, parent);
    }

    public void Reset()
    {
        _groundFlare?.Reset();
        if (muzzleAnimation == null)
            return;
        muzzleAnimation.Stop();
        muzzleAnimation.Sample();
    }

    public void Fire()
    {
        if (muzzleAnimation != null)
        {
            muzzleAnimation.Stop();
            muzzleAnimation.Play();
        }
        _groundFlare?.Flash(transform);
    }
}
