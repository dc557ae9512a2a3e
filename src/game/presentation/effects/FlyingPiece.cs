using System.Numerics;

namespace Game;

/// <summary>Something solid that is thrown through the air and falls. It meets nothing but the floor.</summary>
public sealed class FlyingPiece(Transform transform)
{
    private const float gravity = 18;
    private const float bounce = 0.35f;

    private readonly Vector3 _defaultPosition = transform.localPosition;
    private readonly Vector3 _defaultScale = transform.localScale;
    private readonly Quaternion _defaultRotation = transform.localRotation;
    private Vector3 _velocity;
    private Vector3 _spin;

    /// <param name="velocity">In units a second.</param>
    /// <param name="spin">In radians a second about its own axis.</param>
    public void Throw(Vector3 velocity, Vector3 spin)
    {
        _velocity = velocity;
        _spin = spin;
    }

    /// <summary>Back to where it was made.</summary>
    public void Reset()
    {
        transform.localPosition = _defaultPosition;
        transform.localRotation = _defaultRotation;
        transform.localScale = _defaultScale;
        _velocity = default;
        _spin = default;
    }

    /// <summary>Relative to what it was made with.</summary>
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
