using System.Numerics;

namespace Engine;

/// <summary>
/// A thumbnail of a template, for tanks and chests on cards in menus. The window renders it once, soon after it is first
/// shown, on a transparent background. Its size is in pixels at a screen height of 720.
/// </summary>
public class Portrait : Texture
{
    /// <summary>The template to render; only its meshes are drawn.</summary>
    public SceneObject? subject;

    /// <summary>Degrees about the vertical axis.</summary>
    public float turn = 206;

    /// <summary>The camera's angle in degrees from straight above.</summary>
    public float tilt = 50;
    public float fieldOfView = 18;

    /// <summary>The point that the camera looks at.</summary>
    public Vector3 middle = new(0, 0.02f, -0.36f);

    /// <summary>Half the visible height at that point, in units.</summary>
    public float reach = 1.28f;
    public Vector3 towardsSun = new(-0.62f, -0.55f, -0.95f);

    public Portrait()
    {
        width = 288;
        height = 250;
    }
}
