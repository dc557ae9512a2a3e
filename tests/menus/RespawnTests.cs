/*
 * Hosts a match on a shipped map and checks the screens around the loss of a tank: the spawn menu
 * with its teammate selector, the notice of being alone, the view of the killer and the
 * self-destruct prompt. The other players are idle ones from AddPlayers, which get a tank only
 * through Spawn. Frames are run by hand, 64 to the second, so a change that takes time needs
 * frames before it is read. The match lives in static state, which the teardown resets.
 */
using System.Numerics;
using Game;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.OfMenus;

/// <summary>The screens between two lives of a host, with the shipped content.</summary>
public sealed class RespawnTests : EngineTest
{
    private const int second = 64; // frames

    [SetUp]
    public void OpenMatch()
    {
        App.Play.OpenContent();
        // Port 0 leaves the choice of a free port to the system, so test runs side by side do not
        // collide.
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetHostConfiguration(port: 0);
        Scenes.Load("Map_02");
        RunFrames(second);
        Redzone.Deactivate();
    }

    [TearDown]
    public void LeaveMatch()
    {
        Frame.Reset();
        NetworkTransportManager.configuration = default;
    }

    [Test]
    public void TheArrowsCycleThroughLivingTeammates()
    {
        var friends = AddPlayers("Hazel", "Wren", "Tock");
        foreach (var friend in friends)
            friend.JoinTeam(localPlayer.team);
        RunFrames(2);
        Assert.That(ReadSelector(), Is.EqualTo("another place"));

        Spawn(friends[0]);
        Assert.That(ReadSelector(), Is.EqualTo("Hazel *"), "the view goes to the first one at once");
        Spawn(friends[2]);
        // Two living teammates make two dots, and the arrows appear now that there is a choice.
        // The star stays on Hazel, since a later spawn must not move the view.
        Assert.That(ReadSelector(), Is.EqualTo("Hazel *. < >"));

        selector.OnNextPlayerButtonClicked();
        RunFrames(2);
        Assert.That(ReadSelector(), Is.EqualTo("Tock .* < >"));
        selector.OnNextPlayerButtonClicked();
        RunFrames(2);
        Assert.That(ReadSelector(), Is.EqualTo("Hazel *. < >"), "past Wren, who has no tank, and the player");
        selector.OnPreviousPlayerButtonClicked();
        RunFrames(2);
        Assert.That(ReadSelector(), Is.EqualTo("Tock .* < >"));

        // Includes Wren, so the call is also made for a player without a tank.
        foreach (var friend in friends)
            friend.SelfDestructTank();
        RunFrames(2);
        Assert.That(ReadSelector(), Is.EqualTo("another place"));
        Assert.That(localPlayer.currentSpectateTarget, Is.Not.Null, "or the player could not drop in");
    }

    [Test]
    public void WhoeverIsAloneIsToldSo()
    {
        RunFrames(2);
        Assert.That(ScriptedPlay.Find("Team/NobodyElse"), Is.Not.Null);
        // Gives Hazel a team of her own, so that the local player has an opponent and the notice
        // must go.
        AddPlayers("Hazel")[0].CreateTeam();
        RunFrames(2);
        Assert.That(ScriptedPlay.Find("Team/NobodyElse"), Is.Null);
    }

    [Test]
    public void TheKillerIsShownBeforeTheSpawnMenu()
    {
        // The tags have to reach the card as typed, which shows that a name is not read as markup.
        var killer = AddPlayers("<b>Bix</b>")[0];
        killer.CreateTeam();
        Spawn(killer);
        // A click on the spawn menu spawns at the pointer, so it has to be over the map first.
        Input.mousePosition = Input.screenSize / 2;
        Find<SpawnMenu>().Single().OnClick();
        RunFrames(2 * second);
        // In seconds after this blow: at 2 the card is shown and nobody is watched, at 3 the view
        // is on the killer, at 7 that screen still stands, and at 9 the spawn menu has replaced
        // it.
        localPlayer.tank.Damage(new(killer), 1000);
        RunFrames(2 * second);
        var card = Find<KillerCard>().Single();
        Assert.That(
            (card.killerName.text, card.tankImage.sprite?.name, localPlayer.currentSpectateTarget),
            Is.EqualTo(("<b>Bix</b>", "PipPicture", (ISpectateTarget?)null))
        );
        Assert.That(card.killerName.rich, Is.False, "players choose their names");

        RunFrames(second);
        Assert.That(localPlayer.currentSpectateTarget, Is.EqualTo(killer));
        RunFrames(4 * second);
        Assert.That((Find<SpectateKiller>().Count, Find<SpawnMenu>().Count), Is.EqualTo((1, 0)));
        RunFrames(2 * second);
        Assert.That((Find<SpectateKiller>().Count, Find<SpawnMenu>().Count), Is.EqualTo((0, 1)));
    }

    [Test]
    public void SpawningOnAWallIsVisiblyRefused()
    {
        var menu = Find<SpawnMenu>().Single();
        var wall = new SceneObject("Wall") { layer = Layers.block };
        wall.transform.position = new(localPlayer.position, 0);
        var area = wall.AddComponent<CircleCollider>();
        // So large that no free spot is near enough, and the click is refused. With the radius of
        // 3 set further down, the tank is put aside instead, 5 to 6 units from the centre.
        area.radius = 14;
        Input.mousePosition = Input.screenSize / 2;
        menu.OnClick();
        RunFrames(2);
        var ring = Find<Transform>().Single(static mark => mark.sceneObject.name == "OuterRing").parent!;
        // A refusal keeps the menu open and swells the ring beyond 1.1; a quarter of a second
        // later it must be back at exactly one.
        Assert.That((menu.isActive, ring.localScale.X > 1.1f), Is.EqualTo((true, true)));
        // Height runs towards negative Z, hence the minus: the ring must lie above the highest
        // kind of floor.
        Assert.That(-ring.position.Z, Is.GreaterThan(Resources.LoadAll<FloorKind>().Max(static kind => kind.height)), "no block hides it");
        Assert.That(ring.GetChild(0).GetComponent<FlatRenderer>()!.facing, Is.EqualTo(Facing.Flat), "drawn at that height");
        RunFrames(second / 4);
        Assert.That(ring.localScale, Is.EqualTo(Vector3.One));

        area.radius = 3;
        menu.OnClick();
        // No frames are run after the click, so the menu has to close and the tank has to exist at
        // once.
        Assert.That((menu.isActive, localPlayer.tank.isNullReference), Is.EqualTo((false, false)));
        Assert.That(
            Vector2.Distance(localPlayer.tank.transform!.position.AsVector2(), wall.transform.position.AsVector2()),
            Is.InRange(5, 6),
            "beside the wall"
        );
    }

    [Test]
    public void TheSelfDestructPromptFreesTheCursorAndClosesWithTheTank()
    {
        var question = Find<PopupMenu>().Single();
        Spawn(localPlayer);
        question.Show();
        Assert.That(Device.cursorConfined, Is.False);
        question.OnNoClicked();
        Assert.That(Device.cursorConfined);

        question.Show();
        // The tank is lost while the question is open. Nobody answers, so the prompt has to close
        // by itself and, unlike after a "No", leave the cursor free.
        localPlayer.tank.Damage(default, 1000);
        RunFrames(2);
        Assert.That((question.shown, Device.cursorConfined), Is.EqualTo((false, false)), "the next screens need the pointer");
    }

    [Test]
    public void TheKeyThatSkipsAnAdvertDoesNotAskToQuit()
    {
        // Starts with a text, so that a callback that is not called can be told from the null that
        // Escape hands over.
        string? answer = "none";
        ServiceBox.Ask(new() { refuse = "skip" }, given => answer = given);
        ScriptedPlay.Run("await ServiceBox/Popup", "wait 0.5", "press Escape", "wait 0.3");
        Assert.That((answer, Find<PopupMenu>().Single().shown), Is.EqualTo(((string?)null, false)));
        // With the question gone the same key opens the prompt, which proves that the first press
        // was used up and not that the prompt was unable to open.
        ScriptedPlay.Run("press Escape");
        Assert.That(Find<PopupMenu>().Single().shown);
    }

    private static SpawnMenuSpawnPointSelector selector => Find<SpawnMenuSpawnPointSelector>().Single();

    /// <summary>Describes the selector: the name, a dot for each teammate or a star if selected, and the usable arrows.</summary>
    private static string ReadSelector()
    {
        // This button stands in when there is no living teammate to select, so name and dots are
        // not read then.
        if (selector.randomSpawnPointButton.isActive)
            return "another place";
        var dots = selector
            .playerImages.Where(static dot => dot.isActive)
            .Select(static dot => dot.GetComponent<Image>()!.color == dot.selectedColor ? '*' : '.');
        // An arrow counts only if it is both shown and clickable; a single teammate therefore
        // reads "Hazel *", with no arrows.
        var arrows =
            (selector.previousPlayerButton is { isActive: true, interactable: true } ? " <" : "")
            + (selector.nextPlayerButton is { isActive: true, interactable: true } ? " >" : "");
        return $"{selector.playerNameText.text} {string.Concat(dots)}{arrows}";
    }

    /// <summary>
    /// The players get a name and a kind of tank, but no team and no tank on the map: tests add
    /// these with JoinTeam or CreateTeam and with Spawn.
    /// </summary>
    private static TankPlayer[] AddPlayers(params string[] names) =>
        Array.ConvertAll(
            names,
            static name =>
            {
                var player = App.IdlePlayers.Add();
                player.SetName(name);
                player.tankSettings = Game.Settings.Tank.sortedTanks["Tank_StandardShield"];
                return player;
            }
        );

    private static void Spawn(TankPlayer player)
    {
        // Uses the same point for whoever is spawned; the two seconds after it let the spawn
        // finish and the screens follow.
        player.SpawnTank(0, 0, force: true);
        RunFrames(2 * second);
    }

    private static List<T> Find<T>()
        where T : class
    {
        var found = new List<T>();
        Scenes.FindAll(found);
        return found;
    }
}
