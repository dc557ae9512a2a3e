using System.Numerics;

namespace Engine.Models;

/// <summary>A vault across the model: lids of chests.</summary>
public sealed class Arch : ModelPart
{
    public float width = 1;
    public float length = 1;
    public float height = 0.5f;

    private const int steps = 12;
    private const float foot = 0.02f;

    protected override void Build(MeshBuilder builder)
    {
        var outline = new Vector2[steps + 1];
        for (int i = 0; i <= steps; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.PI / steps);
            // Runs from the front (length / 2, foot) over the top (0, height + foot) at i = 6 to
            // the back.
            outline[i] = new(cos * length / 2, sin * height + foot);
        }
        // Turns the outline upright, to extrude it sideways.
        builder.Push(new Matrix4x4(0, 1, 0, 0, 0, 0, 1, 0, 1, 0, 0, 0, -width / 2, 0, 0, 1));
        builder.AddToStandIn(outline, 0, width);
        // The extrusion's bottom is the arch's left end here, so it needs a bevel and a face too.
        Extrusion.Add(builder, outline, 0, width, 0.03f, lowerBevel: 0.03f, closed: true);
        builder.Pop();
    }
}
