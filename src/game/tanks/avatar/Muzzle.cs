namespace Game;

/// <summary>The point at the end of a barrel where shots leave. Its local up axis points along the barrel.</summary>
public sealed class Muzzle : Component
{
    public GroundFlare? groundFlareTemplate;

    /// <summary>Recoil of the barrel.</summary>
    public Animation? muzzleAnimation;

    /// <summary>Distance ahead of the muzzle at which projectiles spawn.</summary>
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
        if (muzzleAnimation == null || EffectsManager.isUnseen)
            return;
        muzzleAnimation.Stop();
        muzzleAnimation.Sample();
    }

    public void Fire()
    {
        if (EffectsManager.isUnseen)
            return;
        if (muzzleAnimation != null)
        {
            muzzleAnimation.Stop();
            muzzleAnimation.Play();
        }
        _groundFlare?.Flash(transform);
    }
}
