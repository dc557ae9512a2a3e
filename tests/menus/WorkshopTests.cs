/*
 * Drives two gallery scenes that host a match, one with diagnostic screens and one with older menu
 * screens, by scripted clicks and key presses. Open takes a fresh peer, shows the scene on a 1280
 * by 720 screen and lets three seconds pass so that the match is running when a test begins. Each
 * test is one long session inside that peer, where later steps build on the state that earlier
 * ones left, so their order matters.
 */
using System.Numerics;
using App;
using Game;
using static Tests.OfMenus.PlaySession;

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
                // Three teams in any order, with 2 + 1 + 4 = 7 players, the number that must
                // return when the match is hosted again.
                Assert.That(teams, Is.EquivalentTo(new[] { 2, 1, 4 }));

                var viewer = Find<TankGameServerViewer>().Single();
                Assert.That(viewer.transform.position, Is.EqualTo(new Vector3(0, 0, -56)));
                ScriptedPlay.Run("press D 1");
                Assert.That(viewer.transform.position.X, Is.EqualTo(12).Within(1));
                // Once the viewer listens to another joystick, the key must no longer move it, so
                // X stays near 12.
                viewer.moveJoystick = "Nobody";
                ScriptedPlay.Run("press D 1");
                Assert.That(viewer.transform.position.X, Is.EqualTo(12).Within(1));

                // Wait returns once all 22 entries are logged, and the frame after it lets the
                // screen take them in.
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
                ScriptedPlay.Run("click Buttons/Scenes", "wait 0.3");
                var host = (RectTransform)ScriptedPlay.Find("Menu/Host")!.transform;
                // The factor 1.5 is 1080 / 720, the growth of the screen since Open, so the
                // position itself is about -492.31.
                Assert.That(host.anchoredPosition.Y * 1.5f, Is.EqualTo(-738.46f).Within(0.01f));
                ScriptedPlay.Run("click Menu/Host", "wait 2");
                Assert.That(Find<TankGameServerViewer>().Single(), Is.Not.SameAs(viewer));
                Assert.That(TankPlayer.playerCount, Is.EqualTo(7), "it hosts again");
                Assert.That(Find<TestModeToggle>(), Is.Empty);
            });

    [Test]
    public void TheOldScreensHandOverToTheMatch() =>
        Open("OldScreens")
            .Run(static () =>
            {
                var plates = Find<Game.UI.HUD.TankInfo>();
                // If two plates shared a position, the distinct count would fall below the number
                // of plates.
                Assert.That(
                    plates.Select(static plate => plate.transform.localPosition).Distinct().Count(),
                    Is.EqualTo(plates.Count),
                    "each is over its tank"
                );

                // The team screen.
                ScriptedPlay.Run("click Buttons/Teams", "wait 0.3");
                var rows = Find<Game.Deprecated.TeamSelectionListElement>();
                Assert.That(rows, Has.Count.EqualTo(64));
                Assert.That(rows.Take(3).Select(static row => row.teamPlayers.text), Is.EqualTo(new[] { "2/4", "1/4", "4/4" }));
                // Renamed so that the script can click this very row by name.
                rows[1].sceneObject.name = "SecondRow";
                ScriptedPlay.Run("click SecondRow", "wait 0.1");
                var info = Find<Game.UI.TeamInfoMenu>().Single();
                Assert.That(info.team.owner.name, Is.EqualTo("Max"));
                // The chosen row is 80 wider than its neighbours.
                Assert.That(
                    rows.Take(3).Select(static row => ((RectTransform)row.transform).rect.width),
                    Is.EqualTo(new[] { 300, 380, 300 })
                );
                Input.scroll = new(0, -5);
                Frame.Run(0.1);
                // Cleared so that the frames of later steps do not scroll on.
                Input.scroll = default;
                Assert.That(ScriptedPlay.Find("List/Rows")!.transform.localPosition.Y, Is.GreaterThan(200));

                ScriptedPlay.Run("click Window/Add", "wait 0.3");
                // Adding makes a fourth team, owned by the local player, and the open panel
                // switches to it.
                Assert.That((info.team.owner.name, player.ownsTeam, TankPlayerTeam.teamCount), Is.EqualTo((player.name, true, 4)));
                ScriptedPlay.Run("click Window/Play", "wait 0.1");
                Assert.That((IsShown<SpawnMenu>(), IsShown<Game.Deprecated.TeamManagementMenu>()), Is.EqualTo((true, false)));

                // The picker with a button for each tank.
                ScriptedPlay.Run("click Buttons/Tanks", "click Row3/Mantis", "click Info/Use", "wait 0.1");
                // The button of the tank in use is the only one that cannot be pressed, so Single
                // also fails if two are locked.
                Assert.That(
                    Find<Game.UI.TankSelectionButton>().Single(static button => !button.interactable).settings.displayName,
                    Is.EqualTo("Mantis")
                );
                // The level is cut off, not rounded: 2.7 gives 2, both in the label and for the
                // player after Play.
                Find<Slider>().Single().value = 2.7f;
                Assert.That(ScriptedPlay.Find("Level/Number")!.GetComponent<Text>()!.text, Is.EqualTo("2"));
                ScriptedPlay.Run("click Window/Play", "wait 0.1");
                Assert.That((player.tankSettings!.displayName, player.upgradeLevel), Is.EqualTo(("Mantis", 2)));

                ScriptedPlay.Run("click Buttons/Scores", "wait 0.1");
                var best = Find<Game.UI.ScoreboardPlayer>();
                // All seven players are listed, the local one last.
                Assert.That((best.Count, best[0].scoreText.text, best[^1].nameText.text), Is.EqualTo((7, "1", player.name)));
                ScriptedPlay.Run("click Buttons/Scores", "click Name/Next");

                // The strip, whose middle tank spawns.
                ScriptedPlay.Run("click Buttons/Strip", "wait 0.1", "click Window/Play", "wait 0.1", "click 640 300", "wait 2");
                Assert.That(tank?.settings?.displayName, Is.EqualTo("Needle"));
                Assert.That(Find<Game.UI.SetTankUpgradeLevelSlider>(), Is.Empty);
            });
}
