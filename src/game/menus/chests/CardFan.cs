using System.Numerics;

namespace Game;

/// <summary>Lays cards side by side on an arc, each turned outwards.</summary>
internal static class CardFan
{
    /// <param name="angle">Radians between the first and the last place.</param>
    /// <param name="halfWidth">Half the distance between these places.</param>
    /// <param name="leastPlaces">Fewer cards than this stay as near to each other as so many would, round the middle.</param>
    public static void Arrange(List<Matrix4x4> into, int count, float angle, float halfWidth, float depthSpacing, int leastPlaces)
    {
        into.Clear();
        float sine = MathF.Sin(angle / 2);
        float radius = sine == 0 ? 0 : halfWidth / sine;
        var center = new Vector3(0, halfWidth * MathF.Tan(angle / 4) / 2 - radius, 0);
        float step = angle / Math.Max(1, Math.Max(count, leastPlaces) - 1);
        for (int i = 0; i < count; i++)
        {
            var (x, y) = MathF.SinCos(step * (i - (count - 1) / 2f));
            var outwards = new Vector3(x, y, 0);
            var card = Matrix4x4.CreateFromQuaternion(Euler.LookAlong(Vector3.UnitZ, outwards));
            card.Translation = center + outwards * radius + new Vector3(0, 0, i * depthSpacing);
            into.Add(card);
        }
    }
}
