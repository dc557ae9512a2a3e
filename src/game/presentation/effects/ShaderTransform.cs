using System.Numerics;

namespace Game;

/// <summary>
/// Moves, turns and scales a mesh in its shader while its object stays in place. Animation clips change the three fields;
/// the owner calls <see cref="UpdateMatrix"/> while they play.
/// </summary>
public sealed class ShaderTransform : Component
{
    public Vector3 position;

    /// <summary>In degrees.</summary>
    public Vector3 rotation;
    public Vector3 scale = Vector3.One;

    private readonly PropertyBlock _propertyBlock = new();
    private MeshRenderer? _renderer;

    /// <summary>For owners that use it before it is created.</summary>
    public void Initialize() => _renderer = GetComponent<MeshRenderer>();

    public void UpdateMatrix()
    {
        ref readonly Matrix4x4 toWorld = ref transform.worldMatrix;
        if (!Matrix4x4.Invert(toWorld, out Matrix4x4 toLocal))
            return; // a mesh without any size
        Matrix4x4 own = Matrix4x4.CreateScale(scale) * Matrix4x4.CreateFromQuaternion(Euler.ToRotation(rotation));
        own.Translation = position;
        _propertyBlock.SetMatrix(ShaderProperty.transformMatrix, toLocal * own * toWorld);
        _renderer.OrNull()?.SetPropertyBlock(_propertyBlock);
    }

    public void ClearMatrix()
    {
        _propertyBlock.Clear();
        _renderer.OrNull()?.SetPropertyBlock(_propertyBlock);
    }

    protected override void OnCreate() => Initialize();
}
