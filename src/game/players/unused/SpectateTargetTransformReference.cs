namespace Game;

/// <summary>Holds the transform of what is watched, and tells when it is another one.</summary>
public sealed class SpectateTargetTransformReference
{
    public event Action? onTransformChanged;

    public Transform? transform
    {
        get => _transform;
        set
        {
            if (ReferenceEquals(_transform, value))
                return;
            _transform = value;
            Events.Raise(onTransformChanged);
        }
    }

    private Transform? _transform;
}
