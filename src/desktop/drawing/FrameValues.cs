using System.Numerics;
using Raylib_cs;

namespace Desktop;

/// <summary>What all shaders know of a camera's picture. Here heights count upwards, away from the floor.</summary>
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

    /// <summary>Counts the pictures, so that a shader knows whether it has these values already.</summary>
    public int number;
    public Matrix4x4 sunMatrix;

    /// <summary>Corner of the baked light and 1 / its size.</summary>
    public Vector4 mapArea;
    public Vector3 sunWay;
    public Vector3 sunColor;
    public Vector3 skyColor;
    public Vector3 bounceColor;
    public Vector3 eye;
    public Vector4 haze;
    public Vector2 perPixel;
    public float time;

    /// <summary>Blur of moving shadows in shares of the sun's picture.</summary>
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
