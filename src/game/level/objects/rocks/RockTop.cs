/*
 * Builds the cap by cutting the cracks out of the rock's outline, pinning the rim to positions the
 * side has already produced, and spreading heights inwards through the triangles. It therefore
 * needs topVertices and each crack's createdSideVertices filled beforehand. In return it leaves
 * the cap's vertices along each cut in the cracks, whose own meshes are built from them.
 */
using System.Numerics;
using Clipper2Lib;

namespace Game;

/// <summary>The flat cap of a rock. Its rim lies on the upper edge of the side, and what lies within takes its height from the rim.</summary>
internal static class RockTop
{
    /// <summary>
    /// A step settles one triangle, so this also limits how many triangles can be worked through.
    /// </summary>
    private const int mostSteps = 1000;

    /// <param name="topVertices">The upper end of the side at each point of the path.</param>
    public static Mesh CreateTopMesh(Rock rock, List<RockCrack> cracks, Clipper64 clipper, Dictionary<int, Vector3> topVertices)
    {
        var outline = new Path64();
        var pathPoints = new Dictionary<Point64, int>();
        for (int i = 0; i < rock.path.points; i++)
        {
            outline.Add(RockClipping.Vector2ToIntPoint(rock.GetPlace(i)));
            // Remembers which corner an integer point came from. The corner's number must equal
            // the station's number, as it is the key into topVertices.
            pathPoints[outline[i]] = i;
        }
        var crackShapes = cracks.ConvertAll(static crack => RockClipping.ToShape(crack.topVertices));
        var pieces = RockClipping.Cut(clipper, outline, crackShapes, reverse: true);
        var numbers = new Dictionary<Point64, int>();
        foreach (var piece in pieces)
            RockClipping.AddVerticesForPolyNode(piece, numbers);

        var vertices = new Vector3[numbers.Count];
        var isFixed = new bool[numbers.Count];
        // A corner with a known upper end takes that position and counts as fixed. Other points
        // start at z = 0 and wait for FillHeights.
        foreach (var (point, index) in numbers)
            if (pathPoints.TryGetValue(point, out int corner) && topVertices.TryGetValue(corner, out vertices[index]))
                isFixed[index] = true;
            else
                vertices[index] = new(RockClipping.IntPointToVector2(point), 0);
        for (int i = 0; i < cracks.Count; i++)
        {
            var cut = cracks[i].topVertexIndices;
            cut.AddRange(RockClipping.GetVertexIndicesForCrack(crackShapes[i], [outline], clipper, numbers));
            if (cut.Count == 0 || cracks[i].createdSideVertices.Count == 0)
                continue;
            // Both lists begin at the right end of the opening, so first meets first and last
            // meets last. Taking over the side's jittered ends keeps cap and wall closed beside
            // the notch.
            vertices[cut[0]] = cracks[i].createdSideVertices[0];
            vertices[cut[^1]] = cracks[i].createdSideVertices[^1];
            isFixed[cut[0]] = isFixed[cut[^1]] = true;
        }

        var triangles = new List<int>();
        foreach (var piece in pieces)
            RockClipping.AddTrianglesForPolyNode(piece, triangles, numbers, invertY: false);
        // The heights must be settled before the cracks copy their vertices below, or they would
        // receive the provisional z = 0.
        FillHeights(rock, vertices, isFixed, triangles);
        foreach (var crack in cracks)
            crack.createdTopVertices = crack.topVertexIndices.ConvertAll(index => vertices[index]);
        var mesh = new Mesh
        {
            vertices = vertices,
            uv = Array.ConvertAll(vertices, static vertex => vertex.AsVector2()),
            triangles =
            [
                [.. triangles],
            ],
        };
        mesh.RecalculateNormals();
        return mesh;
    }

    /// <summary>Gives the free vertices the mean height of the fixed ones in their triangle, from the rim inwards.</summary>
    private static void FillHeights(Rock rock, Vector3[] vertices, bool[] isFixed, List<int> triangles)
    {
        var top = rock.topConfiguration;
        var matrix = Matrix4x4.CreateScale(top.scale, top.scale, 1) * Matrix4x4.CreateFromQuaternion(Euler.ToRotation(top.rotation));
        // Heights are averaged in the cap's flat space, before scale and tilt, so fixed vertices
        // are first carried back. A scale of 0 has no inverse and would yield NaN.
        Matrix4x4.Invert(matrix, out var back);
        var open = triangles.Chunk(3).Where(corners => !corners.All(corner => isFixed[corner])).ToList();
        for (int step = 0; step < mostSteps && open.Count > 0; step++)
        {
            // Takes the first triangle that touches a fixed corner. Its newly settled corners then
            // serve its neighbours, so the result depends on the order of the triangles.
            int next = open.FindIndex(corners => corners.Any(corner => isFixed[corner]));
            if (next < 0)
                break;
            int[] rim = Array.FindAll(open[next], corner => isFixed[corner]);
            // Two fixed corners at -1.9 and -2.1 give the third a height of -2.0. If all three
            // were settled meanwhile, the triangle is merely removed.
            float height = rim.Average(corner => Vector3.Transform(vertices[corner], back).Z);
            foreach (int corner in open[next])
                if (!isFixed[corner])
                {
                    vertices[corner] = Vector3.Transform(new Vector3(vertices[corner].AsVector2(), height), matrix);
                    isFixed[corner] = true;
                }
            open.RemoveAt(next);
        }
        // Triangles are left over when the steps run out, but also when none of them touches a
        // fixed corner.
        if (open.Count > 0)
            Log.Info("Maxed out on iterations");
    }
}
