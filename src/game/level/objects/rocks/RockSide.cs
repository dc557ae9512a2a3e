/*
 * Builds the side mesh by cutting a grid of flat quads, numbering the remaining points, and moving
 * each point to its place on the rock. Those places are partly random, so a point is placed once
 * and the end of the perimeter copies its partner at the start. CreateSideMesh also hands results
 * on: the upper corners through topVertices, and the vertices along each cut through the cracks.
 * The top's mesh reads both, so the side has to be built first.
 */
using System.Numerics;
using Clipper2Lib;

namespace Game;

/// <summary>
/// The wall of a rock. It is cut to pieces as an unrolled plane, with the distance along the perimeter as x and the height as y, and then
/// bent round the rock.
/// </summary>
internal sealed class RockSide(Rock rock, List<RockHorizontalSubdivision> stations, List<RockVerticalSubdivision> layers)
{
    /// <summary>
    /// Only a fifth of the height jitter acts on the upper edge, where the stations' own offsets
    /// set the shape.
    /// </summary>
    private const float topJitterShare = 0.2f;

    /// <param name="topVertices">Gets the upper end of each station, for the mesh of the top.</param>
    public Mesh CreateSideMesh(
        List<RockCrack> cracks,
        Clipper64 clipper,
        Dictionary<int, Vector3> topVertices,
        float perimeter,
        float textureScale
    )
    {
        var crackShapes = cracks.ConvertAll(static crack => RockClipping.ToShape(crack.sideVertices));
        // The uncut quads are kept, since finding a crack's vertices further down needs the
        // borders between them.
        var quads = GetSubjectShapes(out var topPoints);
        var numbers = new Dictionary<Point64, int>();
        var pieces = new List<Path64>();
        foreach (var quad in quads)
            pieces.AddRange(RockClipping.Cut(clipper, quad, crackShapes, reverse: false));
        foreach (var piece in pieces)
            RockClipping.AddVerticesForPolyNode(piece, numbers);

        var vertices = new Vector3[numbers.Count];
        var uv = new Vector2[numbers.Count];
        var seam = new List<(int end, int start)>();
        long seamX = RockClipping.Vector2ToIntPoint(new(perimeter, 0)).X;
        foreach (var (point, index) in numbers)
        {
            // The outline closes here: a point at the full perimeter is the same place as the one
            // at 0 of equal height. It keeps a vertex of its own for its texture coordinate, but
            // must not draw its own random position, or the wall would tear open.
            if (point.X == seamX && numbers.TryGetValue(new(0, point.Y), out int start))
            {
                seam.Add((index, start));
                continue;
            }
            var place = RockClipping.IntPointToVector2(point);
            vertices[index] = GetVertexPositionForClippingPoint(place);
            uv[index] = new(textureScale * place.X, -textureScale * vertices[index].Z);
            if (topPoints.TryGetValue(point, out int station))
                topVertices[station] = vertices[index];
        }
        // This waits for the loop above to finish, because an end may be numbered before its
        // start. The texture runs on to the full perimeter instead of jumping back to 0.
        foreach (var (end, start) in seam)
        {
            vertices[end] = vertices[start];
            uv[end] = new(textureScale * perimeter, uv[start].Y);
        }

        var triangles = new List<int>();
        foreach (var piece in pieces)
            RockClipping.AddTrianglesForPolyNode(piece, triangles, numbers, invertY: true);
        for (int i = 0; i < cracks.Count; i++)
        {
            cracks[i].sideVertexIndices.AddRange(RockClipping.GetVertexIndicesForCrack(crackShapes[i], quads, clipper, numbers));
            // Both lists keep the order along the cut, from right to left, which the top relies on
            // when it matches the ends.
            cracks[i].createdSideVertices = cracks[i].sideVertexIndices.ConvertAll(index => vertices[index]);
        }
        var mesh = new Mesh
        {
            vertices = vertices,
            uv = uv,
            triangles =
            [
                [.. triangles],
            ],
        };
        mesh.RecalculateNormals();
        // The two vertices of a seam pair belong to different triangles, so their computed normals
        // differ. Both get the direction halfway between, which hides the edge in the shading.
        foreach (var (end, start) in seam)
            mesh.normals[end] = mesh.normals[start] = mesh.normals[end].Slerp(mesh.normals[start], 0.5f);
        return mesh;
    }

    /// <summary>The side's quads, one for each stretch between two stations and two layers.</summary>
    /// <param name="topPoints">The station to which a point of the upper edge belongs.</param>
    private List<Path64> GetSubjectShapes(out Dictionary<Point64, int> topPoints)
    {
        var quads = new List<Path64>();
        topPoints = [];
        for (int i = 0; i < stations.Count - 1; i++)
        {
            float from = stations[i].x,
                to = stations[i + 1].x;
            // Layers are taken in pairs, so 9 stations and 4 layers give 8 * 3 = 24 quads.
            // Neighbours are built from the same floats and thus share exact integer corners.
            for (int layer = 1; layer < layers.Count; layer++)
            {
                float above = layers[layer].y,
                    below = layers[layer - 1].y;
                quads.Add(RockClipping.ToShape([new(from, above), new(to, above), new(to, below), new(from, below)]));
            }
            // The last station is left out, as its upper point is the seam's copy of station 0.
            topPoints[RockClipping.Vector2ToIntPoint(new(from, rock.height))] = i;
        }
        return quads;
    }

    /// <summary>Where a point of the unrolled side lies on the rock.</summary>
    private Vector3 GetVertexPositionForClippingPoint(Vector2 point)
    {
        // A point exactly on a station falls into the stretch after it, with a share of 0; one
        // beyond the last station stays in the last stretch.
        int next = 1;
        while (next < stations.Count - 1 && point.X >= stations[next].x)
            next++;
        RockHorizontalSubdivision from = stations[next - 1],
            to = stations[next];
        int layer = Rock.FindLayerAbove(layers, point.Y);
        RockVerticalSubdivision below = layers[layer - 1],
            above = layers[layer];
        // Neighbouring stations and layers must differ in position, as 0 / 0 would give NaN, which
        // Clamp lets through.
        float across = Math.Clamp((point.X - from.x) / (to.x - from.x), 0, 1),
            up = Math.Clamp((point.Y - below.y) / (above.y - below.y), 0, 1);

        var indents = Mix(below.configuration.perimeterPointIndentRange, above.configuration.perimeterPointIndentRange, up);
        var heights = Mix(below.configuration.perimeterPointHeightRange, above.configuration.perimeterPointHeightRange, up);
        Vector2 place = Vector2.Lerp(from.position, to.position, across);
        place += from.normal.Slerp(to.normal, across) * indents.Lerp(Random.Value());
        float jitter = heights.Lerp(Random.Value());
        // With offsets of 0.1 and 0.3, a share of 0.5 and a jitter of 0.2, the upper edge gets 0.2
        // + 0.2 * 0.2 = 0.24. Elsewhere the jitter counts in full.
        float z = Maths.Approximately(point.Y, rock.height)
            ? float.Lerp(from.topHeightOffset, to.topHeightOffset, across) + topJitterShare * jitter
            : jitter;
        // Height runs towards negative z: a point at height 2 with z at 0.24 lands at -1.76 before
        // the layer's matrix is applied.
        return Vector3.Transform(new Vector3(place, z - point.Y), Rock.GetLayerMatrix(below, above, up));
    }

    /// <summary>
    /// Mixes the lower and upper bounds separately: 0 to 0.2 and 0.1 to 0.4 at a share of 0.5 give
    /// 0.05 to 0.3.
    /// </summary>
    private static FloatRange Mix(FloatRange one, FloatRange other, float share) =>
        new(float.Lerp(one.min, other.min, share), float.Lerp(one.max, other.max, share));
}
