using System.Numerics;

namespace Game;

/// <summary>Scrolls the texture of the treads as the tank drives and turns.</summary>
public sealed class TreadManager : TankMovementVisual
{
    public Renderer leftTreadRenderer = null!;
    public Renderer rightTreadRenderer = null!;

    /// <summary>Texture repeats per unit of distance.</summary>
    public float treadScale = 1;

    private readonly PropertyBlock _leftTreadPropertyBlock = new();
    private readonly PropertyBlock _rightTreadPropertyBlock = new();
    private TankMovementTreads _movement = null!;
    private Vector2 _leftTreadMaterialScale;
    private Vector2 _rightTreadMaterialScale;
    private float _leftTreadVOffset;
    private float _rightTreadVOffset; // from 0 to 1
    private Pose _previousPose = Pose.identity;

    protected override void OnCreate()
    {
        _movement = GetComponent<TankMovementTreads>()!;
        _leftTreadMaterialScale = leftTreadRenderer.material!.textureScale;
        _rightTreadMaterialScale = rightTreadRenderer.material!.textureScale;
    }

    /// <summary>Skipped for a wreck: it has no parent, and its tank may already be reused.</summary>
    private protected override void Follow()
    {
        if (_movement.transform == null || transform.parent == null)
            return;
        var tank = _movement.transform;
        float half = _movement.treadWidth / 2;
        Scroll(leftTreadRenderer, _leftTreadPropertyBlock, _leftTreadMaterialScale, ref _leftTreadVOffset, GetWay(tank, -half));
        Scroll(rightTreadRenderer, _rightTreadPropertyBlock, _rightTreadMaterialScale, ref _rightTreadVOffset, GetWay(tank, half));
        _previousPose = new(tank);
    }

    /// <summary>Distance that the tread moved forwards since the last frame.</summary>
    private float GetWay(Transform tank, float side) => _previousPose.ToLocal(tank.ToWorld(new(side, 0, 0))).Y;

    private void Scroll(Renderer tread, PropertyBlock block, Vector2 scale, ref float offset, float way)
    {
        offset += way * treadScale;
        offset -= MathF.Floor(offset);
        tread.GetPropertyBlock(block);
        block.SetVector(ShaderProperty.mainTexturePlace, new(scale, 0, offset));
        tread.SetPropertyBlock(block);
    }
}
