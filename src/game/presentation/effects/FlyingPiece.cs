using System.Numerics;

namespace Game;

/// <summary>A piece of debris that flies, spins and falls. It collides with the floor only.</summary>
public sealed class FlyingPiece(Transform transform)
{
    private const float gravity = 18;
    private const float bounce = 0.35f;

    private readonly Vector3 _defaultPosition = transform.localPosition;
    private readonly Vector3 _defaultScale = transform.localScale;
    private readonly Quaternion _defaultRotation = transform.localRotation;
    private Vector3 _velocity;
    private Vector3 _spin;

    /// <param name="velocity">In units per second.</param>
    /// <param name="spin">Axis and speed of the rotation, in radians per second.</param>
    public void Throw(Vector3 velocity, Vector3 spin)
    {
        _velocity = velocity;
        _spin = spin;
    }

    /// <summary>Restores the original position, rotation and scale.</summary>
    public void Reset()
    {
        transform.localPosition = _defaultPosition;
        transform.localRotation = _defaultRotation;
        transform.localScale = _defaultScale;
        _velocity = default;
        _spin = default;
    }

    /// <summary>Relative to the original scale.</summary>
    public void SetSize(float size) => transform.localScale = _defaultScale * size;

    public void Fly(float seconds)
    {
        _velocity.Z += gravity * seconds;
        var position = transform.position + _velocity * seconds;
        if (position.Z > 0 && _velocity.Z > 0)
        {
            position.Z = 0;
            _velocity *= new Vector3(bounce, bounce, -bounce);
        }
        transform.position = position;
        float turn = _spin.Length() * seconds;
        if (turn > 0)
            transform.rotation = Quaternion.CreateFromAxisAngle(Vector3.Normalize(_spin), turn) * transform.rotation;
    }
}
