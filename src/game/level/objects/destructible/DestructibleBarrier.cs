namespace Game;

/// <summary>How a barrier looks from some damage on.</summary>
public sealed class DestructibleBarrierState
{
    public Mesh? mesh;

    /// <summary>Shown while its health, from 0 to 1, is above this.</summary>
    public float normalizedDamage;
}

/// <summary>A wall that closes a short cut until it is shot to pieces. It shows its damage in steps.</summary>
public sealed class DestructibleBarrier : RespawningStaticObject
{
    /// <summary>From the least damaged to the rubble.</summary>
    public DestructibleBarrierState[] destructibleBarrierStates = [];
    public AnimationEffect? explosionAnimation;
    public ParticleSystem? explosionParticle;

    protected override Collider obstacle => _collider;

    protected override bool destroyed
    {
        get => !_collider.enabled;
        set => _collider.enabled = !value;
    }

    private Collider _collider = null!;
    private MeshRenderer? _renderer;

    protected override void OnCreate()
    {
        base.OnCreate();
        _collider = GetComponent<Collider>()!;
        _renderer = GetComponent<MeshRenderer>();
        if (destructibleBarrierStates.Length == 0)
            Log.Warning("No States On Barrier: " + sceneObject.name);
    }

    protected override void OnHealthChanged()
    {
        base.OnHealthChanged();
        if (_renderer != null && destructibleBarrierStates.Length > 0)
            _renderer.mesh = destructibleBarrierStates[GetState((float)health / maxHealth)].mesh;
    }

    private int GetState(float normalizedHealth)
    {
        int last = destructibleBarrierStates.Length - 1;
        for (int i = 0; i < last; i++)
            if (destructibleBarrierStates[i + 1].normalizedDamage < normalizedHealth)
                return i;
        return last;
    }

    protected override void OnObjectDestroyed(TankPlayer.TankPlayerReference player)
    {
        base.OnObjectDestroyed(player);
        explosionAnimation.OrNull()?.Play();
        explosionParticle.OrNull()?.Play();
    }
}
