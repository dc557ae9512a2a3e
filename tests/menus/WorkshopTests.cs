using System.Numerics;
using App;
using Game;
using static Tests.OfMenus.PlaySession;
using static Tests.OfMenus.ScriptedPlay;

namespace Tests.OfMenus;

/// <summary>The scenes of the gallery that host a match.</summary>
public sealed class WorkshopTests
{
    private static Peer Open(string scene)
    {
        var peer = Peer.Take("workshop", fresh: true);
        peer.Run(
            scene,
            static scene =>
            {
                Play.OpenContent();
                Input.screenSize = new(1280, 720);
                new Stage().Show(scene);
                ScriptedPlay.Run("wait 3");
            }
        );
        return peer;
    }

    [Test]
    public void TheDiagnosticScreensLookAtAHostedMatch() =>
        Open("Diagnostics")
            .Run(static () =>
            {
                var teams = Enumerable.Range(0, TankPlayerTeam.teamCount).Select(static index => TankPlayerTeam.GetTeam(index).players);
                Assert.That(teams, Is.EquivalentTo(new[] { 2, 1, 4 }));

                var viewer = Find<TankGameServerViewer>().Single();
                Assert.That(viewer.transform.position, Is.EqualTo(new Vector3(0, 0, -56)));
                ScriptedPlay.Run("press D 1");
                Assert.That(viewer.transform.position.X, Is.EqualTo(12).Within(1));
                viewer.moveJoystick = "Nobody";
                ScriptedPlay.Run("press D 1");
                Assert.That(viewer.transform.position.X, Is.EqualTo(12).Within(1));

                Task.Run(static () =>
                    {
                        for (int i = 1; i <= 21; i++)
                            Log.Info("Line " + i);
                        Log.Warning("Careful");
                    })
                    .Wait();
                Frame.Run(0.1);
                var lines = Find<Text>().FindAll(static text => text.sceneObject.name == "LogLine");
                Assert.That((lines.Count, lines[0].text, lines[^1].text), Is.EqualTo((20, "Line 21", "Line 2")));

                var mesh = Resources.LoadAll<Mesh>()[0];
                mesh.view = mesh; // as if the window had drawn it
                ScriptedPlay.Run("click Buttons/Meshes", "click Count/Meshes");
                Assert.That(mesh.isUploaded, Is.False);

                Input.screenSize = new(1920, 1080);
                ScriptedPlay.Run("click Buttons/Scenes", "wait 0.1");
                var host = (RectTransform)ScriptedPlay.Find("Menu/Host")!.transform;
                Assert.That(host.anchoredPosition.Y * 1.5f, Is.EqualTo(-738.46f).Within(0.01f));
                ScriptedPlay.Run("click Menu/Host", "wait 2");
                Assert.That(Find<TankGameServerViewer>().Single(), Is.Not.SameAs(viewer));
                Assert.That(TankPlayer.playerCount, Is.EqualTo(7), "it hosts again");
                Assert.That(Find<TestModeToggle>(), Is.Empty);
            });
}
