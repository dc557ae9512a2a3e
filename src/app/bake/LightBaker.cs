using System.Numerics;
using Engine;

namespace App;

/// <summary>Computes the light map of an arena: direct sunlight and ambient occlusion for each texel.</summary>
internal sealed class LightBaker(ArenaRaster raster, Vector3 towardsSun)
{
    private const int sunRays = 12;
    private const int outerRays = 4;
    private const int skyDirections = 16;
    private const float sunRadius = 0.085f;

    private readonly float _top = raster.heights.Max();
    private readonly Vector3[] _sunWays = [.. Enumerable.Range(0, sunRays).Select(i => GetSunWay(towardsSun, i))];
    private readonly Vector2[] _skyWays =
    [
        .. Enumerable
            .Range(0, skyDirections)
            .Select(static i => MathF.SinCos(i * MathF.Tau / skyDirections))
            .Select(static turn => new Vector2(turn.Cos, turn.Sin)),
    ];

    /// <summary>Red: sunlight / 1.25. Green: ambient light. Blue: distance to the next step / 1.5. Alpha is for the printed marks.</summary>
    public Color32[] Bake()
    {
        var pixels = new Color32[raster.width * raster.height];
        Parallel.For(
            0,
            raster.height / 2,
            pair =>
            {
                for (int row = 2 * pair; row < 2 * pair + 2; row++)
                for (int column = 0; column < raster.width; column++)
                {
                    int texel = row * raster.width + column;
                    // Ambient occlusion changes slowly, so four texels of one height share one value.
                    int first = (row & ~1) * raster.width + (column & ~1);
                    byte sky =
                        texel != first && raster.heights[texel] == raster.heights[first] ? pixels[first].g : ToByte(GetSky(column, row));
                    float sun = GetSun(column, row) * GetWindow(raster.GetPlace(column, row));
                    pixels[texel] = new(ToByte(sun / 1.25f), sky, ToByte(raster.distances[texel] / 1.5f), 0);
                }
            }
        );
        return pixels;
    }

    /// <summary>The share of rays in a narrow cone that reach the sun, which gives soft shadows.</summary>
    private float GetSun(int column, int row)
    {
        float height = raster.heights[row * raster.width + column];
        int free = 0,
            outer = 0;
        for (int i = 0; i < sunRays; i++)
        {
            if (ReachesSun(column + 0.5f, row + 0.5f, height, _sunWays[i]))
                free++;
            if (i == outerRays - 1)
                outer = free;
            if (i == outerRays - 1 && outer is 0 or outerRays)
                return outer / outerRays; // the rim of the disc is wholly free or wholly hidden
        }
        return free / (float)sunRays;
    }

    private bool ReachesSun(float x, float y, float height, Vector3 way)
    {
        float across = way.AsVector2().Length();
        for (float length = 0.06f; ; )
        {
            float rayHeight = height + length * way.Z;
            if (rayHeight >= _top || !TryFindTexel(x, y, way.AsVector2() * length, out int texel))
                return true;
            if (raster.heights[texel] > rayHeight + 0.01f)
                return false;
            length += MathF.Max(0.045f, raster.distances[texel] / across); // no step is nearer than that
        }
    }

    /// <summary>Ambient occlusion: 1 under an open sky, less beside higher ground.</summary>
    private float GetSky(int column, int row)
    {
        int texel = row * raster.width + column;
        float height = raster.heights[texel],
            hidden = 0;
        if (raster.distances[texel] < ArenaRaster.farthest)
            foreach (var way in _skyWays)
                hidden += GetHidden(column + 0.5f, row + 0.5f, height, way);
        float open = 1 - hidden / skyDirections * 1.15f;
        return Math.Clamp(height < 0 ? 0.45f + 0.55f * open : open, 0.15f, 1); // a trench lies darker as a whole
    }

    /// <summary>How much the first higher ground in one direction hides, from 0 to 1. It fades with the distance.</summary>
    private float GetHidden(float x, float y, float height, Vector2 way)
    {
        for (float length = 0.5f / raster.texelsPerUnit; length < ArenaRaster.farthest; )
        {
            if (!TryFindTexel(x, y, way * length, out int texel))
                return 0;
            float rise = raster.heights[texel] - height,
                share = length / ArenaRaster.farthest;
            if (rise > 0)
                return rise / MathF.Sqrt(rise * rise + length * length) * (1 - share * share);
            length += MathF.Max(1f / raster.texelsPerUnit, raster.distances[texel]);
        }
        return 0;
    }

    private bool TryFindTexel(float x, float y, Vector2 way, out int texel)
    {
        int column = (int)(x + way.X * raster.texelsPerUnit),
            row = (int)(y - way.Y * raster.texelsPerUnit);
        texel = row * raster.width + column;
        return column >= 0 && row >= 0 && column < raster.width && row < raster.height;
    }

    /// <summary>The pattern of sunlight through the windows of the room, of four panes each.</summary>
    private static float GetWindow(Vector2 place)
    {
        float across = place.X * 0.80f + place.Y * 0.60f,
            along = place.Y * 0.91f - place.X * 0.42f;
        return 0.80f + 0.20f * GetPane(across, width: 9.2f, windows: 31) * GetPane(along, width: 7.2f, windows: 26);
    }

    /// <summary>1 inside one of a window's two panes along this axis, 0 between panes and windows.</summary>
    private static float GetPane(float place, float width, float windows)
    {
        const float halfBar = 0.8f,
            softness = 1.4f;
        float fromMiddle = MathF.Abs(place - MathF.Round(place / windows) * windows);
        float inside = MathF.Min(fromMiddle - halfBar, halfBar + width - fromMiddle),
            share = Math.Clamp(inside / softness + 0.5f, 0, 1);
        return share * share * (3 - 2 * share);
    }

    private static Vector3 GetSunWay(Vector3 towardsSun, int ray)
    {
        var (sine, cosine) = MathF.SinCos(ray * 2.399f); // the golden angle spreads points evenly over a disc
        float radius = MathF.Sqrt((sunRays - ray - 0.5f) / sunRays) * sunRadius; // from the rim inwards
        return Vector3.Normalize(Vector3.Normalize(towardsSun * new Vector3(1, 1, -1)) + new Vector3(cosine * radius, sine * radius, 0));
    }

    private static byte ToByte(float share) => (byte)MathF.Round(Math.Clamp(share, 0, 1) * 255);
}
