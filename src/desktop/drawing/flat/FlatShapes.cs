/*
 * Computes one texture that holds the flat shapes in a grid of cells, and tells where in it a
 * shape lies. Load fills the cells by evaluating AlphaOf at the pixel centres, and PlaceOf uses
 * the same column and row arithmetic, so the two must change together. Only alpha carries the
 * shape; the pixels are white, so that vertex colours can tint them.
 */
namespace Desktop;

/// <summary>The atlas of all flat shapes, each computed from a formula in which u and v run from -1 to 1.</summary>
internal static class FlatShapes
{
    /// <summary>
    /// Four columns of 128 pixels make an atlas of 512 by 512 with room for 16 shapes, so the
    /// enum's values must stay within 0 to 15.
    /// </summary>
    private const int cell = 128;
    private const int columns = 4;

    /// <summary>The texture coordinates of a shape, inset by half a pixel, so that its neighbours do not bleed in.</summary>
    public static (float left, float top, float size) PlaceOf(FlatShape shape)
    {
        const float share = 1f / columns,
            inset = 0.5f / (cell * columns);
        // Shape 5 is in column 1 and row 1: left and top are 0.25 plus an inset of about 0.001,
        // and the size is about 0.248.
        return ((int)shape % columns * share + inset, (int)shape / columns * share + inset, share - 2 * inset);
    }

    public static unsafe uint Load()
    {
        const int size = cell * columns;
        var pixels = new Color32[size * size];
        foreach (var shape in Enum.GetValues<FlatShape>())
            for (int y = 0; y < cell; y++)
            for (int x = 0; x < cell; x++)
            {
                // Samples at pixel centres, so u runs from about -0.992 to 0.992, and v is
                // negative in the upper half of the cell.
                float alpha = AlphaOf(shape, (x + 0.5f) / cell * 2 - 1, (y + 0.5f) / cell * 2 - 1);
                // The clamp is needed because a formula may exceed 1: the star reaches 1.2 at its
                // centre, which would overflow the byte.
                pixels[((int)shape / columns * cell + y) * size + (int)shape % columns * cell + x] = new(
                    255,
                    255,
                    255,
                    (byte)(Math.Clamp(alpha, 0, 1) * 255)
                );
            }
        fixed (Color32* data = pixels)
        {
            uint id = Rlgl.LoadTexture(data, size, size, Raylib_cs.PixelFormat.UncompressedR8G8B8A8, 1);
            Raylib.SetTextureFilter(new() { Id = id, Mipmaps = 1 }, Raylib_cs.TextureFilter.Bilinear);
            return id;
        }
    }

    private static float AlphaOf(FlatShape shape, float u, float v)
    {
        float radius = MathF.Sqrt(u * u + v * v),
            angle = MathF.Atan2(v, u);
        // The factors act as masks. A Step whose first value is the larger one falls as its input
        // grows: the core is full up to radius 0.15 and gone at 1. Shapes without a formula of
        // their own, such as the square, are opaque throughout.
        return shape switch
        {
            FlatShape.Glow => MathF.Pow(Math.Clamp(1 - radius, 0, 1), 2.2f),
            FlatShape.Core => Step(1, 0.15f, radius),
            FlatShape.Ring => Step(0.96f, 0.88f, radius) * Step(0.62f, 0.88f, radius),
            FlatShape.Star => Step(1, 0, radius * (1.15f - 0.75f * MathF.Pow(MathF.Abs(MathF.Cos(angle * 3)), 5)))
                * 1.2f
                * Step(1, 0.7f, radius),
            FlatShape.Streak => Step(0, 1, (u + 1) / 2) * Step(1, 0.1f, MathF.Abs(v) / (0.25f + 0.75f * (u + 1) / 2)) * Step(1, 0.9f, u),
            FlatShape.Stain => Step(1, 0.35f, radius + 0.13f * MathF.Sin(angle * 7) + 0.09f * MathF.Sin(angle * 12 + 1)),
            FlatShape.Mark => Step(0.99f, 0.96f, radius)
                * (0.2f + 0.8f * Step(0.88f, 0.91f, radius))
                * (0.35f + 0.65f * Step(0.3f, 0.8f, radius)),
            FlatShape.Spark => Step(1, 0, MathF.Abs(u)) * Step(1, 0.1f, MathF.Abs(v) * (1.2f + u)),
            FlatShape.Dash => Step(0.9f, 0.75f, MathF.Abs(u)) * Step(0.9f, 0.75f, MathF.Abs(v)),
            FlatShape.Wave => Step(0.99f, 0.95f, radius) * (0.9f * Step(0.8f, 0.95f, radius) + 0.1f * Step(0.3f, 0.9f, radius)),
            FlatShape.Pill => Step(1, 0.72f, MathF.Sqrt(MathF.Pow(MathF.Max(0, MathF.Abs(u) - 0.35f) / 0.65f, 2) + v * v)),
            _ => 1,
        };
    }

    /// <summary>Smoothstep: 0 at the first value, 1 at the second.</summary>
    private static float Step(float from, float to, float value)
    {
        // Dividing by the signed difference makes falling steps work too: Step(1, 0.15, 0.575) has
        // a share of 0.5 and gives 0.5. The two limits must differ.
        float share = Math.Clamp((value - from) / (to - from), 0, 1);
        return share * share * (3 - 2 * share);
    }
}
