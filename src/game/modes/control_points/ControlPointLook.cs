using System.Numerics;

namespace Game;

/// <summary>Shows whether tanks are in a control point: by the colour and speed of the band round it, and by a sound.</summary>
internal sealed class ControlPointLook
{
    private readonly ControlPoint _point;
    private readonly MeshRenderer? _renderer;
    private readonly PropertyBlock _propertyBlock = new();
    private readonly Vector2 _mainTexScale;
    private float _mainTexUOffset;
    private bool _activated;

    /// <param name="outline">The corners, relative to the point.</param>
    public ControlPointLook(ControlPoint point, Vector2[] outline)
    {
        _point = point;
        _renderer = point.GetComponent<MeshRenderer>();
        if (_renderer == null)
            return;
        _mainTexScale = _renderer.material?.textureScale ?? Vector2.One;
        _renderer.mesh ??= CreateMesh(outline, point.meshHeight);
    }

    public void Show(int tanks)
    {
        bool activated = tanks > 0;
        if (activated != _activated)
            (activated ? _point.activatedAudioSource : _point.deactivatedAudioSource).OrNull()?.Play();
        _activated = activated;
        if (_renderer == null || Platform.graphics is null)
            return;
        float share = _point.maxPlayers > 0 ? (float)tanks / _point.maxPlayers : 0;
        _mainTexUOffset += _point.scrollSpeedRange.Lerp(share) * Time.deltaTime;
        _mainTexUOffset -= MathF.Truncate(_mainTexUOffset);
        _propertyBlock.SetColor(ShaderProperty.color, activated ? _point.activeColor : _point.inactiveColor);
        _propertyBlock.SetVector(ShaderProperty.mainTexturePlace, new(_mainTexScale, _mainTexUOffset, 0));
        _renderer.SetPropertyBlock(_propertyBlock);
    }

    /// <summary>The next time that the point is shown, nobody is inside.</summary>
    public void Reset() => _activated = false;

    /// <summary>A band along the outline, bright at the floor and fading out upwards.</summary>
    internal static Mesh CreateMesh(Vector2[] outline, float height)
    {
        int count = outline.Length;
        var vertices = new Vector3[2 * count];
        var colors = new Color32[2 * count];
        var triangles = new int[6 * count];
        for (int i = 0; i < count; i++)
        {
            int previous = (i + count - 1) % count;
            vertices[i] = new(outline[i], 0);
            vertices[count + i] = new(outline[i], -height);
            colors[i] = new(255, 255, 255);
            colors[count + i] = new(0, 0, 0, 0);
            ((ReadOnlySpan<int>)[count + i, count + previous, previous, i, count + i, previous]).CopyTo(triangles.AsSpan(6 * i));
        }
        return new()
        {
            name = "ControlPointBand",
            vertices = vertices,
            colors = colors,
            triangles = [triangles],
        };
    }
}
