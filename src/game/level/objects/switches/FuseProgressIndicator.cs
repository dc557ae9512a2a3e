using System.Numerics;

namespace Game;

/// <summary>A fuse that burns while a switch takes effect, by sliding its texture.</summary>
public sealed class FuseProgressIndicator : TriggerableStaticObjectProgressIndicator
{
    public Vector2 offUVOffset;
    public Vector2 onUVOffset = new(-0.5f, 0);

    private readonly PropertyBlock _properties = new();
    private MeshRenderer? _renderer;
    private Tweening.TweenReference _tweenReference;

    protected override void OnCreate()
    {
        base.OnCreate();
        _renderer = GetComponent<MeshRenderer>();
        SetOffset(offUVOffset);
    }

    /// <summary>Always burns from its end, also when it was interrupted.</summary>
    public override void Trigger(bool on, float duration)
    {
        if (_renderer == null)
            return;
        _tweenReference.Stop(complete: false);
        var (from, to) = on ? (offUVOffset, onUVOffset) : (onUVOffset, offUVOffset);
        if (duration <= 0)
            SetOffset(to);
        else
            _tweenReference = Tweening
                .CustomAction(
                    transform,
                    duration,
                    (_, time) => SetOffset(Vector2.Lerp(from, to, time)),
                    easeFunction: TweenEasing.Quadratic.EaseOut
                )
                .GetReference();
    }

    private void SetOffset(Vector2 offset)
    {
        _properties.SetVector(ShaderProperty.mainTexturePlace, new(1, 1, offset.X, offset.Y));
        _renderer.OrNull()?.SetPropertyBlock(_properties);
    }
}
