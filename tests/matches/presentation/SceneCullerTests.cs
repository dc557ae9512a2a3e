/*
 * Checks that culling hides what is far from the local player and nothing that the picture could
 * show. The first test runs a match in a made-up arena with a row of trees and compares the drawn
 * ones with those GetNear works out. The second loads a shipped arena and casts rays through the
 * corners of the picture to see how far the ground in view reaches. That distance must stay within
 * what both the culler and the network grid cover.
 */
using System.Numerics;
using App;
using Game;
using Tests.OfPlayers;

namespace Tests.OfPresentation;

/// <summary>What of an arena is drawn round the local player.</summary>
public sealed class SceneCullerTests : EngineTest
{
    /// <summary>
    /// Thirteen trees, each in the middle of a container of 10: Tree-6 at x = -55, Tree0 at 5,
    /// Tree6 at 65. Each entry ends with a line break and two spaces, because only the first gets
    /// its indentation from the text around it.
    /// </summary>
    private static readonly string _row = $"""
          Culler
            + SceneCuller   containerSize=10  visibleContainerRange=1
          {string.Concat(
            Enumerable.Range(-6, 13).Select(static i =>
                $"\"Tree{i}\"  position=({i * 10 + 5}, 15)  layer={Layers.lowBlock}\n    + MeshRenderer\n  "
            )
        )}
          Floor             position=(500, 0)
            + MeshRenderer
        """;

    [Test]
    public void OnlyThingsNearTheWatchedPointAreDrawn()
    {
        using var match = new PlayerMatch(hosted: true, arena: _row, more: ("controllers.sheet", ClientControllerTests.controllers));
        match.server.Run(static () =>
        {
            // The player watches a spawn point, at -50, 0 or 50.
            float place = PlayerMatch.localPlayer.position.X;
            Assert.That(ListDrawn(), Is.EqualTo(GetNear(place)), "at " + place);
            SceneObject.Destroy(FindAll<SceneCuller>().Single());
            // Carries out the removal now, so that the trees must be back without another frame.
            RemovalQueue.Run();
            Assert.That(ListDrawn(), Has.Count.EqualTo(13), "without a culler");
        });
    }

    /// <summary>At 21:9, with what leans into the picture or throws a shadow into it, and with tanks of which the server tells a moment late.</summary>
    [Test]
    public void InTheFirstArenaNothingAppearsWithinTheWidestPicture()
    {
        // Added to the ground distance as a margin for what stands outside the picture but reaches
        // into it.
        const float tallest = 3;
        Play.OpenContent();
        Scenes.Load("Map_02");
        RunFrames();
        var culler = FindAll<SceneCuller>().Single();
        var rig = SceneObject.Copy(Resources.Load<CameraFollow>("PlayerCamera")!);
        rig.target = new Watched();
        rig.camera.aspect = 21 / 9f;
        RunFrames();
        var grid = FindAll<NetworkWorldCenterProviderGrid>().Single().settings;
        // Something in the player's own container may be right at its edge, so only size times
        // range is sure to be covered in all directions. The smaller of the two reaches decides.
        float reach = MathF.Min(culler.containerSize * culler.visibleContainerRange, grid.gridSpaceSize * grid.updateRange);
        foreach (var corner in (Vector2[])[new(0, 0), new(1, 0), new(0, 1), new(1, 1)])
        {
            var ray = rig.camera.Ray(corner);
            // Follows the ray to the ground at z = 0: from z = -10 with a direction of 0.5 it
            // takes 20 lengths. The watched point is the origin, so the result is also the
            // distance from it.
            var seen = ray.origin - ray.direction * (ray.origin.Z / ray.direction.Z);
            // The lower bound keeps the check from passing with a picture that shows hardly any
            // ground.
            Assert.That(MathF.Max(MathF.Abs(seen.X), MathF.Abs(seen.Y)) + tallest, Is.InRange(10, reach));
        }
    }

    private sealed class Watched : ICameraFollowTarget
    {
        public Vector3 cameraFollowPosition => default;
        public Vector3 cameraFollowVelocity => default;
        public float cameraFollowRadius => 1.05f;
    }

    private static List<T> FindAll<T>()
        where T : Component
    {
        var found = new List<T>();
        Scenes.FindAll(found);
        return found;
    }

    /// <summary>
    /// The name keeps the floor out of the list.
    /// </summary>
    private static List<string> ListDrawn() =>
        [
            .. FindAll<MeshRenderer>()
                .Where(static renderer => renderer.enabled && renderer.sceneObject.name.StartsWith("Tree", StringComparison.Ordinal))
                .Select(static renderer => renderer.sceneObject.name),
        ];

    private static List<string> GetNear(float place)
    {
        // Rounds down also below zero: -50 gives container -5 and Tree-6 to Tree-4, while 50 gives
        // Tree4 to Tree6. The row is just long enough for both.
        int middle = (int)MathF.Floor(place / 10);
        return [.. Enumerable.Range(-6, 13).Where(i => Math.Abs(i - middle) <= 1).Select(static i => "Tree" + i)];
    }
}
