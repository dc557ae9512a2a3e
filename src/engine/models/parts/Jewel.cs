/*
 * Builds two rings of eight flat facets, from the point up to the girdle and on to the table, then
 * caps the top. It picks its own paints and shades, so the inherited paint and shade have no
 * effect on it.
 */
namespace Engine.Models;

/// <summary>A gem standing on its point, with eight flat-shaded sides.</summary>
public sealed class Jewel : ModelPart
{
    private const int sides = 8;
    private const float widest = 0.5f;
    private const float girdle = 0.52f;
    private const float table = 0.32f;
    private const float top = 0.72f;

    protected override void Build(MeshBuilder builder)
    {
        // The lower radius is just above 0, so that the four corners of a facet stay distinct.
        AddRing(builder, Paint.Accent, 1, 0.001f, 0, widest, girdle);
        AddRing(builder, Paint.Body, 1.1f, widest, girdle, table, top);
        builder.Use(Paint.Trim);
        builder.AddCap(Contour.Polygon(sides, table), top);
    }

    private static void AddRing(
        MeshBuilder builder,
        Paint paint,
        float shade,
        float lowerRadius,
        float lower,
        float upperRadius,
        float upper
    )
    {
        for (int i = 0; i < sides; i++)
        {
            // The factors are 0.86, 1.03 and 1.2 in turn. With 8 sides the last facet gets 1.03
            // and the first 0.86, so neighbours differ all the way round.
            builder.Use(paint, shade * (0.86f + 0.17f * (i % 3)));
            var from = Contour.At(i * MathF.Tau / sides, 1);
            var to = Contour.At((i + 1) * MathF.Tau / sides, 1);
            builder.AddFacet(
                new(from * lowerRadius, lower),
                new(to * lowerRadius, lower),
                new(to * upperRadius, upper),
                new(from * upperRadius, upper)
            );
        }
    }
}
