using System.Numerics;
using Raylib_cs;

namespace Desktop;

/// <summary>The uniforms that all shaders share, for one camera. Here positive z is up.</summary>
internal unsafe struct FrameValues
{
    public static readonly string[] names =
    [
        "sunMatrix",
        "mapArea",
        "sunWay",
        "sunColor",
        "skyColor",
        "bounceColor",
        "eye",
        "haze",
        "perPixel",
        "time",
        "soft",
    ];

    /// <summary>Grows with each view, so that a shader knows whether its uniforms are up to date.</summary>
    public int number;

    /// <summary>From the world to the shadow map, as texture coordinates and depth.</summary>
    public Matrix4x4 sunMatrix;

    /// <summary>The light map's corner in the world, and 1 / its size.</summary>
    public Vector4 mapArea;
    public Vector3 sunWay;
    public Vector3 sunColor;
    public Vector3 skyColor;
    public Vector3 bounceColor;
    public Vector3 eye;
    public Vector4 haze;
    public Vector2 perPixel;
    public float time;

    /// <summary>Blur radius of shadows, as a share of the shadow map's size.</summary>
    public Vector2 soft;

    public readonly void Set(int index, int location)
    {
        switch (index)
        {
            case 0:
                Gl.SetUniform(location, sunMatrix);
                break;
            case 1:
                Set(location, mapArea);
                break;
            case 2:
                Set(location, sunWay);
                break;
            case 3:
                Set(location, sunColor);
                break;
            case 4:
                Set(location, skyColor);
                break;
            case 5:
                Set(location, bounceColor);
                break;
            case 6:
                Set(location, eye);
                break;
            case 7:
                Set(location, haze);
                break;
            case 8:
                Set(location, perPixel);
                break;
            case 9:
                Set(location, time);
                break;
            case 10:
                Set(location, soft);
                break;
        }
    }

    private static void Set(int location, float value) => Rlgl.SetUniform(location, &value, (int)ShaderUniformDataType.Float, 1);

    private static void Set(int location, Vector2 value) => Rlgl.SetUniform(location, &value, (int)ShaderUniformDataType.Vec2, 1);

    private static void Set(int location, Vector3 value) => Rlgl.SetUniform(location, &value, (int)ShaderUniformDataType.Vec3, 1);

    private static void Set(int location, Vector4 value) => Rlgl.SetUniform(location, &value, (int)ShaderUniformDataType.Vec4, 1);
}
