/*
 * Paints the floor's detail pixels on the CPU and uploads them as a repeating texture, whose id
 * Load returns. Paint first fills two noise fields from one random generator, then computes the
 * seams for each pixel and packs all three into the colour channels. Seams are measured in floor
 * units and noise in pixels, at 64 pixels to a unit. Noise lookups past the last cell wrap to the
 * first, so strokes and blotches continue where the texture repeats.
 */
namespace Desktop;

/// <summary>
/// The detail texture of floors, tiling every 8 units. Red: panels of 4 units with rounded seams, rivets, and a checker of 2 units.
/// Green: brushed grain. Blue: large soft blotches.
/// </summary>
internal static class GrainTexture
{
    private const int size = 512;
    private const float units = 8;
    private const float panel = 4;

    public static unsafe uint Load()
    {
        var pixels = Paint();
        fixed (Color32* data = pixels)
        {
            uint id = Rlgl.LoadTexture(data, size, size, Raylib_cs.PixelFormat.UncompressedR8G8B8A8, 1);
            GpuTexture.SetSampling(GpuTexture.Describe(id, size, size), repeat: true);
            return id;
        }
    }

    private static Color32[] Paint()
    {
        var random = new RandomGenerator(5);
        // Both calls take values from the same generator in turn, so swapping them, or changing
        // how many values one takes, alters the pattern.
        var blotches = Clouds(random);
        var grain = Brushed(random);
        var pixels = new Color32[size * size];
        for (int y = 0; y < size; y++)
        for (int x = 0; x < size; x++)
        {
            int i = y * size + x;
            pixels[i] = new(ToByte(Seams((x + 0.5f) / size * units, (y + 0.5f) / size * units)), ToByte(grain[i]), ToByte(blotches[i]));
        }
        return pixels;
    }

    /// <summary>The brightness of panels, seams and rivets at a point; 0.5 is the plain surface.</summary>
    private static float Seams(float x, float y)
    {
        // Even and odd cells alternate: (1, 1) gives 0 + 0, even, so 0.535; (3, 1) gives 1 + 0,
        // odd, so 0.473.
        float shade = 0.5f + (((int)(x / 2) + (int)(y / 2)) % 2 == 0 ? 0.035f : -0.027f);
        float px = x % panel,
            py = y % panel;
        shade = Lay(shade, 0.33f, Line(px, py, inset: 0.03f, radius: 0.35f, width: 0.055f));
        shade = Lay(shade, 0.64f, Line(px, py, inset: 0.09f, radius: 0.32f, width: 0.03f));
        // Measuring from the nearer edge folds the panel, so one formula places four rivets: px =
        // 0.38 and px = 3.62 both give 0.
        float rivetX = MathF.Min(px, panel - px) - 0.38f,
            rivetY = MathF.Min(py, panel - py) - 0.38f;
        shade = Lay(shade, 0.36f, Dot(rivetX, rivetY, 0.075f));
        // The highlight is laid last, over the rivet. Folding mirrors the far half, so the sign
        // flips there to shift every highlight the same way: its centre is at px = 0.365 and at
        // 3.605, each 0.015 lower than the rivet's.
        return Lay(
            shade,
            0.67f,
            Dot(px < panel / 2 ? rivetX + 0.015f : rivetX - 0.015f, py < panel / 2 ? rivetY - 0.02f : rivetY + 0.02f, 0.045f)
        );
    }

    /// <summary>How much of a pixel the rounded outline of a panel covers, from 0 to 1.</summary>
    private static float Line(float x, float y, float inset, float radius, float width)
    {
        // Half the length of the straight sides. Beyond it the distance is taken from the corner's
        // centre, which rounds the outline. With inset 0.03 and radius 0.35 this is 1.62, so the
        // point (0.03, 2) has outX = 0.35 and lies exactly on the line.
        float half = panel / 2 - inset - radius;
        float outX = MathF.Max(MathF.Abs(x - panel / 2) - half, 0),
            outY = MathF.Max(MathF.Abs(y - panel / 2) - half, 0);
        return Cover(MathF.Abs(MathF.Sqrt(outX * outX + outY * outY) - radius) - width / 2);
    }

    private static float Dot(float x, float y, float radius) => Cover(MathF.Sqrt(x * x + y * y) - radius);

    /// <summary>Anti-aliased coverage: 1 inside, 0 outside, blended over one pixel.</summary>
    private static float Cover(float distance) => Math.Clamp(0.5f - distance * size / units, 0, 1);

    private static float Lay(float below, float above, float share) => below + (above - below) * share;

    private static byte ToByte(float share) => (byte)(Math.Clamp(share, 0, 1) * 255);

    private static float[] Clouds(RandomGenerator random)
    {
        var sum = new float[size * size];
        for (int octave = 0, cells = 4; octave < 4; octave++, cells *= 2)
        {
            var values = Values(random, cells * cells);
            // The four octaves weigh 1, 0.5, 0.25 and 0.125; dividing by their sum, 1.875, keeps
            // the result in the range of the random values.
            float share = MathF.Pow(0.5f, octave) / 1.875f;
            for (int i = 0; i < sum.Length; i++)
            {
                float x = i % size * cells / (float)size,
                    y = i / size * cells / (float)size;
                // With 4 cells, pixel 511 is at 3.99: left is 3 and right wraps to 0, the value
                // that pixel 0 starts from.
                int left = (int)x,
                    top = (int)y,
                    right = (left + 1) % cells,
                    below = (top + 1) % cells;
                float u = Ease(x - left),
                    v = Ease(y - top);
                float upper = Lay(values[top * cells + left], values[top * cells + right], u);
                sum[i] += share * Lay(upper, Lay(values[below * cells + left], values[below * cells + right], u), v);
            }
        }
        return sum;
    }

    /// <summary>Noise of long horizontal strokes, fine and broad.</summary>
    private static float[] Brushed(RandomGenerator random)
    {
        const int fine = 16,
            broad = 4,
            broadRows = 6;
        var fineStrokes = Values(random, size * fine);
        // The extra row holds the remainder: 512 / 6 is 85, but pixel row 511 reads stroke row 85,
        // the 86th.
        var broadStrokes = Values(random, (size / broadRows + 1) * broad);
        var grain = new float[size * size];
        for (int i = 0; i < grain.Length; i++)
            grain[i] =
                0.45f * Stroke(fineStrokes, i / size, fine, i % size) + 0.55f * Stroke(broadStrokes, i / size / broadRows, broad, i % size);
        return grain;
    }

    private static float Stroke(float[] values, int row, int cells, int x)
    {
        // With 16 cells, x = 48 is at 1.5, halfway between values 1 and 2.
        float at = x * cells / (float)size;
        int left = (int)at;
        return Lay(values[row * cells + left], values[row * cells + (left + 1) % cells], at - left);
    }

    private static float Ease(float x) => x * x * (3 - 2 * x);

    private static float[] Values(RandomGenerator random, int count)
    {
        var values = new float[count];
        for (int i = 0; i < count; i++)
            values[i] = random.Value();
        return values;
    }
}
