using System.Numerics;

namespace Engine;

/// <summary>
/// The light map of an arena, baked from above. Red: sunlight / 1.25. Green: visible sky (ambient occlusion).
/// Blue: distance to the next step in height / 1.5 units. Alpha: printed marks.
/// </summary>
public class BakedLight : Asset
{
    /// <summary>The first row is the top of the arena (greatest y).</summary>
    public Texture? picture;

    /// <summary>The part of the world that the light map covers, in units.</summary>
    public Rect area;
}

/// <summary>
/// The lighting of a scene: sun, ambient colours, fog and shadows. Cameras use their own scene's, or else the latest. A light on a
/// camera's own object is only for that camera.
/// </summary>
public class SceneLight : Component
{
    internal static readonly List<SceneLight> active = [];

    /// <summary>The direction to the sun; negative z is up.</summary>
    public Vector3 towardsSun = new(-0.45f, 0.38f, -0.81f);
    public Color sun = new(0.86f, 0.74f, 0.56f);
    public Color sky = new(0.50f, 0.55f, 0.70f);
    public Color floor = new(0.34f, 0.27f, 0.33f);

    /// <summary>Fog colour of what lies below the floor.</summary>
    public Color haze = new(0.106f, 0.122f, 0.231f);

    /// <summary>Depth below the floor at which the fog is complete.</summary>
    public float hazeDepth = 4.5f;
    public BakedLight? baked;

    /// <summary>Width in units of the area that the shadow map covers, around the middle of the view.</summary>
    public float shadowWidth = 34.4f;

    /// <summary>High quality for few models seen from near: detailed meshes, lighting per pixel, soft shadows.</summary>
    public bool closeUp;

    protected internal override void OnEnable() => active.Add(this);

    protected internal override void OnDisable() => active.Remove(this);

    internal static SceneLight? Of(Camera camera)
    {
        SceneLight? latest = null;
        SceneLight? ofScene = null;
        foreach (var light in active)
        {
            if (ReferenceEquals(light.sceneObject, camera.sceneObject))
                return light;
            if (light.GetComponent<Camera>() is not null)
                continue;
            latest = light;
            if (ReferenceEquals(light.sceneObject.scene, camera.sceneObject.scene))
                ofScene = light;
        }
        return ofScene ?? latest;
    }
}
