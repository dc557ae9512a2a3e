using System.Numerics;

namespace Engine;

/// <summary>
/// Light worked out beforehand for an arena, as one picture from above. Red: sun / 1.25. Green: open sky.
/// Blue: distance to the next step in height / 1.5 units. Alpha: printed marks.
/// </summary>
public class BakedLight : Asset
{
    /// <summary>Rows run from the top of the arena (greatest y) down, as in any picture.</summary>
    public Texture? picture;

    /// <summary>The part of the world that the picture covers, in units.</summary>
    public Rect area;
}

/// <summary>The light of a scene. Cameras take the one of their own scene, or else the latest.</summary>
public class SceneLight : Component
{
    internal static readonly List<SceneLight> active = [];

    /// <summary>Towards the sun; negative z is up. Shadows of the battle fall to the lower right.</summary>
    public Vector3 towardsSun = new(-0.45f, 0.38f, -0.81f);
    public Color sun = new(0.86f, 0.74f, 0.56f);
    public Color sky = new(0.50f, 0.55f, 0.70f);
    public Color floor = new(0.34f, 0.27f, 0.33f);

    /// <summary>What lies deep below the floor sinks into this colour, wholly so at the depth given.</summary>
    public Color haze = new(0.106f, 0.122f, 0.231f);
    public float hazeDepth = 4.5f;
    public BakedLight? baked;

    /// <summary>Width of the square round the middle of the picture in which things throw shadows.</summary>
    public float shadowWidth = 34.4f;

    /// <summary>Few large models seen from near: finer meshes, light by the pixel, soft shadows.</summary>
    public bool closeUp;

    protected internal override void OnEnable() => active.Add(this);

    protected internal override void OnDisable() => active.Remove(this);

    internal static SceneLight? Of(Camera camera)
    {
        for (int i = active.Count - 1; i >= 0; i--)
            if (ReferenceEquals(active[i].sceneObject.scene, camera.sceneObject.scene))
                return active[i];
        return active.Count > 0 ? active[^1] : null;
    }
}
