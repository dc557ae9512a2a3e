using System.Numerics;

namespace Engine;

/// <summary>
/// A picture of a template, as menus show tanks and chests on cards. The window draws it once, soon after it is first shown;
/// around the thing it is see-through. Its size is in pixels of a screen 720 high.
/// </summary>
public class Portrait : Texture
{
    /// <summary>A template of models only.</summary>
    public SceneObject? subject;

    /// <summary>Degrees round the upright axis.</summary>
    public float turn = 206;

    /// <summary>Degrees from straight above to the eye, which stands in the south.</summary>
    public float tilt = 50;
    public float fieldOfView = 18;

    /// <summary>What the eye looks at, and half the height that it sees there, in units.</summary>
    public Vector3 middle = new(0, 0.02f, -0.36f);
    public float reach = 1.28f;
    public Vector3 towardsSun = new(-0.62f, -0.55f, -0.95f);

    public Portrait()
    {
        width = 288;
        height = 250;
    }
}
