/*
 * Tests the HUD in a hosted match on Map_02. OpenMatch opens the content, selects a tank and calls
 * Host, which loads the map and turns the zone off; tests about the zone turn it on again. A test
 * then typically gives the local player a tank through Spawn, changes something in the match, runs
 * frames so that the HUD can follow, and reads the components that Find returns. AddOthers
 * supplies idle players as targets. The network configuration is static, so LeaveMatch clears it.
 */
using System.Numerics;
using Game;
using Game.UI.HUD;
using Tests.OfMenus;
using UIDesigner;
using static Tests.OfPlayers.PlayerMatch;
using Tank = Game.Settings.Tank;
using Weapon = Game.Settings.Weapon;

namespace Tests.OfHud;

/// <summary>The HUD of a host, with the shipped content.</summary>
public sealed class MatchDisplayTests : EngineTest
{
    /// <summary>
    /// Waits are written as parts of this, in whole frames: second / 4 is 16 frames, or 0.25 s.
    /// </summary>
    private const int second = 64; // frames

    /// <summary>
    /// Looked up again on each use, so that it follows the player from one tank to the next. It
    /// needs a tank in play.
    /// </summary>
    private static PlayerTank ownTank => TankPlayerController.localPlayerController!.tank!;

    [SetUp]
    public void OpenMatch()
    {
        // The content comes first, since the next line looks up a tank in it by name. The tank is
        // selected before the match begins.
        App.Play.OpenContent();
        Tank.selectedSettings = Tank.sortedTanks["Tank_StandardShield"];
        Host();
    }

    [TearDown]
    public void LeaveMatch()
    {
        Frame.Reset();
        NetworkTransportManager.configuration = default;
    }

    [Test]
    public void TheHUDPanelsReturnWithEachTankAndMatch()
    {
        HUDVariableUpdater.Initialize();
        var variables = GlobalVariableCollection.variableCollections["HUDVariables"]!;
        for (int match = 0; match < 2; match++)
        {
            if (match > 0)
                Host();
            // The first tank of a match is destroyed and the second is still alive when the next
            // match is hosted. So the panels have to go both when a tank dies and when the match
            // is replaced under a living one.
            for (int life = 0; life < 2; life++)
            {
                Assert.That((ReadPanels(), variables.GetBool("tankSpawned")), Is.EqualTo((0, false)));
                Spawn(localPlayer, default);
                Assert.That((ReadPanels(), variables.GetBool("tankSpawned")), Is.EqualTo((3, true)));
                if (life > 0)
                    break; // this match ends while the player still has a tank
                ownTank.SelfDestruct();
                RunFrames(2);
            }
        }
        // Setting the variable hands its value over at once: it reads -1 again without a frame in
        // between.
        variables.Set("usingEmojiIndex", 2);
        Assert.That(variables.GetInt("usingEmojiIndex"), Is.EqualTo(-1), "a command is taken once");
    }

    [Test]
    public void NewcomersAreAdvisedInEachMatchUntilTheyDropIn()
    {
        // With 2 the player is no newcomer and gets no advice. The two zeros in a row check that
        // advice which vanished in one match is back in the next.
        foreach (int tutorialIndex in (int[])[2, 0, 0])
        {
            SocialUserTankUpgradeProgressCollection.playerProgress.tutorialIndex = tutorialIndex;
            Host();
            var advice = Find<TutorialPopup>().Single().tweenVisible;
            Assert.That(advice.visible, Is.EqualTo(tutorialIndex == 0));
            Spawn(localPlayer, default);
            Assert.That(advice.visible, Is.False);
        }
    }

    [Test]
    public void TheLargeMapTakesClicksWithoutATankAndClosesWhenOneComesOrGoes()
    {
        HUDVariableUpdater.Initialize();
        var map = Find<Game.UI.MapButton>().Single().map.tweenVisible;
        ScriptedPlay.Run("click Display/Map", "wait 0.5");
        Assert.That(map.visible);
        // Without a tank, a click beside the map's controls closes the map and must not spawn a
        // tank by passing through to what lies behind.
        ScriptedPlay.Run("click 640 300", "wait 0.5");
        Assert.That((map.visible, localPlayer.tank.isNullReference), Is.EqualTo((false, true)), "nobody sees the floor behind it");

        map.Show();
        Spawn(localPlayer, default);
        Assert.That(map.visible, Is.False);
        // With a tank, the same click at the same place leaves the map open, because it belongs to
        // the gun.
        ScriptedPlay.Run("press M", "click 640 300", "wait 0.5");
        Assert.That(map.visible, "a click fires");
        ownTank.SelfDestruct();
        RunFrames(2);
        Assert.That(map.visible, Is.False, "it would cover the respawn menu");
    }

    [Test]
    public void TheZoneWarningSaysWhetherTheFloorBurnsOrWill()
    {
        var zone = Find<Redzone>().Single();
        var sector = zone.sectors[^1];
        var place = sector.spawnPoints[0].transform.position;
        Spawn(localPlayer, new(place.X, place.Y));
        // Host has deactivated the zone, so it is switched on here, after the tank stands in the
        // sector whose state the test sets by hand.
        zone.deactivated = false;
        sector.SetState(RedzoneSectorState.Closing);
        Assert.That(ReadWarning(), Is.EqualTo("THIS FLOOR WILL BURN SOON"));
        sector.SetCountdownTime(9);
        Assert.That(ReadWarning(), Is.EqualTo("THIS FLOOR BURNS IN 9"));
        sector.SetState(RedzoneSectorState.Closed);
        Assert.That(ReadWarning(), Is.EqualTo("BURNING FLOOR: GET OUT!"));
    }

    [Test]
    public void TheZoneWarningIsSilentOnOtherHotFloor()
    {
        // This floor does damage as well, but it comes from a DamageVolume and the zone is off, so
        // no warning may appear.
        var place = Find<DamageVolume>()[0].transform.position;
        Spawn(localPlayer, new(place.X, place.Y));
        Assert.That(Find<Game.UI.RedzoneWarning>(), Is.Empty);
    }

    private static string ReadWarning()
    {
        // The warning gets a few frames to react. Single then demands that exactly one of its
        // texts is active, so two messages at once would throw.
        RunFrames(4);
        var words = new List<Text>();
        Find<Game.UI.RedzoneWarning>().Single().GetComponentsBelow(words);
        return words.Single(static text => text.sceneObject.activeInHierarchy).text;
    }

    /// <summary>
    /// Each of the three panels counts once: 3 means that all are there, or that one is missing and
    /// another doubled, and 0 that none is.
    /// </summary>
    private static int ReadPanels() => Find<TankStatus>().Count + Find<TankAmmoDisplay>().Count + Find<WeaponCollection>().Count;

    // Each shot as it looks: full, empty, or the share that is loaded or counted.
    [TestCase("Endless", 1, "1")]
    [TestCase("Endless", 5, "r24")]
    [TestCase("Magazine", 5, "1 1 0")]
    [TestCase("Magazine", 41, "r42 r42 r42")]
    [TestCase("Partial", 41, "r42 0 0")]
    [TestCase("Salvo", 12, "1 78 0 0")]
    public void AmmoIconsShowReloadAndChargeProgress(string gun, int frames, string expected)
    {
        Spawn(localPlayer, default);
        var shot = new Weapon
        {
            projectileTemplate = Resources.Load<Projectile>("NetworkWorldObjects/PipShot"),
            shotDelay = Constant(0.2f),
        };
        // Without these settings the gun has no magazine, and the display shows a single icon for
        // the delay between shots.
        if (gun != "Endless")
        {
            shot.shotsPerMagazine = 3;
            shot.reloadTime = 0.5f;
        }
        if (gun == "Partial")
        {
            shot.usePartialReload = true;
            shot.partialReloadDelay = Constant(0.5f);
        }
        if (gun == "Salvo")
        {
            shot.shotsPerMagazine = 4;
            shot.fireType = Game.Settings.WeaponFireType.Release;
        }
        ownTank.weaponCollection.Configure(new() { weapons = [shot] }, ownTank.avatar!, ownTank.player);
        var display = SceneObject.Copy(Resources.Load<TankAmmoDisplay>("interface/hud/Ammunition")!, Find<Canvas>()[0].transform);

        TankPlayerController.localPlayerController!.enabled = false; // so that it does not change the firing input
        ownTank.SetFiringInput(true);
        RunFrames(frames);
        var icons = new List<TankAmmoIcon>();
        display.sceneObject.GetComponentsBelow(icons);
        // After 5 frames the magazine of 3 has fired once: "1 1 0". At frame 41 it is empty, as
        // three shots need just two delays of 0.2 s, and 42 percent of the 0.5 s reload has
        // passed. A full reload fills all icons alike, a partial one fills them one by one.
        Assert.That(string.Join(' ', icons.Select(Describe)), Is.EqualTo(expected));
    }

    /// <summary>
    /// Reloading goes before the active icon. Shares are in percent, while a bare 1 or 0 is a full
    /// or an empty icon: a fill of 0.78 gives "78", a reload of 0.42 gives "r42".
    /// </summary>
    private static string Describe(TankAmmoIcon icon) =>
        icon.reloadingIcon.fill > 0 ? $"r{icon.reloadingIcon.fill * 100:0}"
        : icon.activeIcon.fill is > 0 and < 1 ? $"{icon.activeIcon.fill * 100:0}"
        : $"{icon.activeIcon.fill}";

    /// <summary>
    /// A curve with a single key, which gives the same value wherever it is read.
    /// </summary>
    private static SelectableAnimationCurve Constant(float value) => new() { curve = new([new(0, value)]) };

    [Test]
    public void EveryHitRestartsTheDamageFlash()
    {
        Spawn(localPlayer, default);
        // The second hit comes when the first flash is at about 0.5, so an alpha of 1 shows that
        // it started over. The effect must then be gone 48 frames after the last hit.
        for (int hit = 0; hit < 2; hit++)
        {
            ownTank.Damage(default, 10, predicted: false);
            Assert.That(Find<TankDamageEffect>()[0].canvasGroup.alpha, Is.EqualTo(1));
            RunFrames(second / 4);
            Assert.That(Find<TankDamageEffect>()[0].canvasGroup.alpha, Is.EqualTo(0.5f).Within(0.05f));
        }
        RunFrames(second / 2);
        Assert.That(Find<TankDamageEffect>(), Is.Empty);
    }

    [Test]
    public void KillMessagesShowOneAfterAnother()
    {
        Spawn(localPlayer, default);
        var others = AddOthers("Hazel", "<b>Bix</b>", "");
        foreach (var other in others)
            other.Damage(ownTank.player, 1000, predicted: false);
        // No player is named as the cause, which leads to the message about a guard or trap.
        ownTank.Damage(default, 1000, predicted: false);
        var news = new List<string>();
        // For ten seconds each change of the first banner is noted. A message that stays is noted
        // once, and so would be two equal ones in a row, which is why the names differ. Tags in a
        // name must appear as typed, and an empty name leaves a space at the end.
        for (int i = 0; i < 10 * second; i++)
        {
            RunFrames();
            var shown = Find<KillMessage>().ConvertAll(static banner => banner.messageText.text + " " + banner.nameText.text);
            if (shown.Count > 0 && shown[0] != news.LastOrDefault())
                news.Add(shown[0]);
        }
        Assert.That(
            news,
            Is.EqualTo(new[] { "YOU DESTROYED Hazel", "YOU DESTROYED <b>Bix</b>", "YOU DESTROYED ", "DESTROYED BY A guard or trap" })
        );
    }

    [Test]
    public void AnIdleEnemyHasNoHealthBar()
    {
        Spawn(localPlayer, default);
        var other = AddOthers("Hazel")[0];
        Assert.That(IsMarked(other), Is.False);
        // The shield takes its part first, so exactly 10 points come off the health. With a
        // maximum of 200, the bar would stand at 1 - 10 / 200 = 0.95.
        other.Damage(default, other.shield + 10, predicted: false);
        RunFrames();
        Assert.That(IsMarked(other), "it is hurt");
        Assert.That(GetPlate(other).healthProgressBar.fill.fill, Is.EqualTo(1 - 10f / other.stats.maxHealth).Within(0.001));
        RunFrames(5 * second);
        other.GiveHealth(default, 10, vampire: false);
        RunFrames();
        Assert.That(IsMarked(other), Is.False, "it is healed");
        other.Damage(default, 5, predicted: false);
        RunFrames();
        Assert.That(IsMarked(other), "it is hurt again, though less");
        other.invisible = true;
        RunFrames();
        Assert.That(IsMarked(other), Is.False, "it vanishes");
        other.invisible = false;
        RunFrames(5 * second);
        other.invisible = true;
        // The tank moves while it is invisible. That must not show its plate at once, but it does
        // count as a move as soon as the tank can be seen again.
        other.transform.position += Vector3.UnitX;
        RunFrames();
        Assert.That(IsMarked(other), Is.False, "nobody sees it go");
        other.invisible = false;
        RunFrames();
        Assert.That(IsMarked(other), "it has moved");
        other.transform.position += Vector3.UnitX * 40;
        RunFrames();
        // IsMarked cannot be used here, since it needs a plate and the tank has none any more.
        Assert.That(Find<TankInfo>().Exists(plate => plate.tank == other), Is.False, "beyond the screen");
    }

    [Test]
    public void ATankThatWaitsOffTheScreenHasNoHealthBarWhenThePlayerComes()
    {
        Spawn(localPlayer, default);
        var other = AddOthers("Hazel")[0];
        // Wounded 20 units away, the tank waits five seconds before the player comes within 4
        // units. The old wound must not bring up the bar.
        PlaceApart(other, 20);
        other.Damage(default, other.shield + 10, predicted: false);
        RunFrames(5 * second);
        PlaceApart(ownTank, 16);
        Assert.That(IsMarked(other), Is.False);

        var player = GetPlayer("Hazel");
        other.Damage(default, 1000, predicted: false);
        RunFrames(2 * second);
        // The pool hands out the same object, so anything the plate remembered of the last life
        // would show up here, 3 units from the player.
        Assert.That(Spawn(player, new(19, 0)), Is.SameAs(other), "from the pool");
        Assert.That(IsMarked(other), Is.False);

        static void PlaceApart(PlayerTank tank, float x)
        {
            tank.transform.position = new(x, 0, 0);
            RunFrames(second);
        }
    }

    /// <summary>
    /// Needs a plate for the tank: without one this throws and does not return false.
    /// </summary>
    private static bool IsMarked(PlayerTank tank) => GetPlate(tank).info.activeSelf;

    [Test]
    public void OnlyButtonsOfTheDisplayTakeClicks()
    {
        var zone = Find<Redzone>().Single();
        var place = zone.sectors[^1].spawnPoints[0].transform.position;
        Spawn(localPlayer, new(place.X, place.Y));
        // The menu is hidden so that it takes no clicks in the scan below.
        Find<SpawnMenu>()[0].Hide();
        zone.deactivated = false;
        zone.sectors[^1].SetState(RedzoneSectorState.Closing); // a warning comes
        ownTank.GiveResources(300);
        AddOthers("Hazel")[0].Damage(ownTank.player, 1000, predicted: false); // so does news
        RunFrames(second / 2);
        var hit = new HashSet<string>();
        // Tries a grid of points 8 units apart over the whole canvas. Each hit is noted by the
        // path of its button, or as "no button" with the path of the graphic, so that a failure
        // names what was in the way.
        for (float x = 4; x < Canvas.size.X; x += 8)
        for (float y = 4; y < Canvas.size.Y; y += 8)
            if (Pointer.HitTest(new(x, y)) is { } graphic)
                hit.Add(graphic.sceneObject.GetComponentInParent<Button>()?.sceneObject.path ?? "no button: " + graphic.sceneObject.path);
        Assert.That(hit, Is.EquivalentTo(new[] { "Display/Map", "Display/Ability", "Display/Level/Paid/Button" }));
    }

    [Test]
    public void TheMapsKeyWorksWhileAClickOnTheMapIsAShotAtTheTankBehindIt()
    {
        Spawn(localPlayer, default);
        var corner = Find<PanelFade>().Single(static panel => panel.sceneObject.name == "Map");
        // The place is given in canvas units, with y measured from the top edge, and turned into
        // pixels for the mouse. HitTest takes canvas units again, hence FromScreen below.
        var pixels = new Vector2(1172, Canvas.size.Y - 86) * Canvas.GetPixelsPerUnit(Input.screenSize);
        Input.mousePosition = pixels;
        PlaceBehind(pixels, AddOthers("Hazel")[0]);
        RunFrames(second / 4);
        Assert.That(Pointer.HitTest(Canvas.FromScreen(pixels))?.sceneObject, Is.Not.EqualTo(corner.sceneObject));
        ScriptedPlay.Run("press M");
        Assert.That(Find<Game.UI.MapButton>().Single().map.tweenVisible.visible);
    }

    /// <summary>
    /// Puts the tank on the floor where the ray through this pixel meets it, so that the camera
    /// shows it there. The player needs a camera, and the ray has to hit the floor.
    /// </summary>
    private static void PlaceBehind(Vector2 pixels, PlayerTank tank) =>
        tank.transform.position = new(FloorRaycast.Find(TankPlayerController.localPlayerController!.cameraFollowCamera!, pixels)!.Value, 0);

    /// <summary>The standings have two rows here.</summary>
    [TestCase("Map", 1172, 86, true), TestCase("Standings", 134, 56, true), TestCase("Standings", 134, 200, false)]
    public void APanelFadesWhileItCoversATank(string name, float x, float y, bool covers)
    {
        Spawn(localPlayer, default);
        var other = AddOthers("Hazel")[0];
        var panel = Find<PanelFade>().Single(panel => panel.sceneObject.name == name);
        var pixels = new Vector2(x, Canvas.size.Y - y) * Canvas.GetPixelsPerUnit(Input.screenSize);
        PlaceBehind(pixels, other);
        RunFrames(second / 4);
        // At 200 units from the top the tank is below the two rows of the standings, so that panel
        // must keep its full opacity.
        Assert.That(panel.groups[0].alpha, Is.EqualTo(covers ? panel.fadedAlpha : 1));
        other.invisible = true;
        RunFrames(second / 4);
        Assert.That(panel.groups[0].alpha, Is.EqualTo(1), "that would give it away");
    }

    /// <summary>Nobody has destroyed a tank, so whoever had one first leads.</summary>
    [Test]
    public void StandingsEndWithTheOwnRowAndAreShortWhileThePlayerHasNoTank()
    {
        // Eleven rivals get tanks before the player does, so the player is ranked 12th.
        for (int i = 1; i <= 11; i++)
        {
            var rival = App.IdlePlayers.Add();
            rival.SetName("Rival " + i);
            rival.tankSettings = localPlayer.tankSettings;
            rival.SpawnTank(i * 3, 0, force: true);
        }
        RunFrames(2);
        // Without a tank, just the leader and the own row are shown.
        Assert.That(ReadStandings(), Is.EqualTo("1. Rival 1, 12. Player*"));
        localPlayer.SpawnTank(0, 9, force: true);
        Find<SpawnMenu>()[0].Hide();
        RunFrames(2);
        // With a tank there are ten rows: ranks 1 to 9, then the own row at rank 12. Ranks 10 and
        // 11 are left out.
        string others = string.Join(", ", Enumerable.Range(1, 9).Select(static i => $"{i}. Rival {i}"));
        Assert.That(ReadStandings(), Is.EqualTo(others + ", 12. Player*"));
    }

    /// <summary>Teams are ranked, too, and the player may change teams. Rows fade less while there are more of them.</summary>
    [Test]
    public void ARowOfTheStandingsFollowsItsOwnerAndItsOpacity()
    {
        var row = SceneObject.Copy(Resources.Load<LeaderboardParticipant>("interface/hud/StandingsRow")!, Find<Canvas>()[0].transform);
        var somebody = Game.LeaderboardComponents.Leaderboard.GetLeaderboard(0)!.topParticipants[0];
        // From one case to the next either the owner or the opacity changes, never both. A row
        // that updated just on a change of the other would keep its old look. The own row stays at
        // an alpha of 1, whatever is passed.
        foreach (var (alpha, isOwn) in ((float, bool)[])[(0.6f, true), (0.6f, false), (0.8f, false), (0.8f, true)])
        {
            row.UpdateParticipant(somebody, alpha, isOwn);
            Assert.That(
                (row.ownGround!.activeSelf, row.participantName.bold, row.alphaGroup.alpha),
                Is.EqualTo((isOwn, isOwn, isOwn ? 1 : alpha))
            );
        }
    }

    /// <summary>
    /// Rows are sorted from top to bottom by their place on the screen. The star needs both the
    /// ground and the bold name, so a half-marked own row reads like a stranger's.
    /// </summary>
    private static string ReadStandings() =>
        string.Join(
            ", ",
            Find<LeaderboardParticipant>()
                .OrderByDescending(static row => row.transform.position.Y)
                .Select(static row =>
                    $"{row.participantRank.text} {row.participantName.text}{(row.ownGround!.activeSelf && row.participantName.bold ? "*" : "")}"
                )
        );

    /// <summary>
    /// Null if the tank has no plate, in spite of the return type.
    /// </summary>
    private static TankInfo GetPlate(PlayerTank tank) => Find<TankInfo>().Find(plate => plate.tank == tank)!;

    [Test]
    public void CogsLeadToTheButtonForTheNextStar()
    {
        Spawn(localPlayer, default);
        var display = Find<TankLevelDisplay>()[0];
        int first = ownTank.nextLevelResourceRequirement;
        ownTank.GiveResources(first - 10);
        RunFrames();
        Assert.That(Describe(display), Is.EqualTo($"1 STAR, {first - 10}/{first}, bar"));
        // That makes 40 more than the star costs. The text stops at the cost, and the button takes
        // the place of the bar.
        ownTank.GiveResources(50);
        RunFrames();
        Assert.That(Describe(display), Is.EqualTo($"1 STAR, {first}, button"));
        display.OnLevelUpButtonClicked();
        RunFrames(2 * second);
        // The 40 left over are not shown as progress: the text starts at 0, with the net
        // requirement as its goal.
        Assert.That(Describe(display), Is.EqualTo($"2 STARS, 0/{ownTank.netNextLevelResourceRequirement}, bar"));
        // Nine more levels end at five stars. There is no next star then, so neither bar nor
        // button is shown and the description ends after the comma.
        ownTank.ForceLevelUp(9);
        RunFrames();
        Assert.That(Describe(display), Is.EqualTo($"5 STARS, {ownTank.resources}, "));
    }

    private static string Describe(TankLevelDisplay display) =>
        $"{display.level.text}, {display.progressText.text}, "
        + (display.progressBar.sceneObject.activeSelf ? "bar" : "")
        + (display.levelUpButton.activeSelf ? "button" : "");

    [Test]
    public void SoundsTellWhatBecomesReadyAndWhatNoLongerIs()
    {
        // The steps build on each other: the 300 cogs given in the second pay for the ability in
        // the third and the star in the fourth. Spawning alone must be silent.
        Assert.That(Listen(static () => localPlayer.SpawnTank(0, 0, force: true)), Is.Empty);
        Assert.That(Listen(static () => ownTank.GiveResources(300)), Is.EqualTo("AbilityReady LevelUpReady"));
        Assert.That(Listen(static () => ScriptedPlay.Run("press Space")), Is.EqualTo("AbilityReady AbilityUsed"));
        Assert.That(Listen(static () => ScriptedPlay.Run("press F")), Is.EqualTo("LevelUp LevelUpReady"));
    }

    /// <summary>The announcements that begin within two seconds, in alphabetical order.</summary>
    private static string Listen(Action act)
    {
        var sources = new List<AudioSource>();
        Scenes.FindAll(sources, inactive: true);
        // Sounds that already play are stopped, so that whatever is heard afterwards began after
        // the action.
        foreach (var source in sources)
            source.Stop();
        act();
        // The set sorts the names and drops repeats, so the result does not depend on which sound
        // came first or how often it played.
        var heard = new SortedSet<string>();
        for (int i = 0; i < 2 * second; i++)
        {
            RunFrames();
            Scenes.FindAll(sources, inactive: true);
            heard.UnionWith(
                sources.Where(static one => one.isPlaying && one.outputGroup?.name == "Announcements").Select(static one => one.clip!.name)
            );
        }
        return string.Join(' ', heard);
    }

    [TestCase(false), TestCase(true)]
    public void ANewStarIsShownOverTheDimmedMatch(bool tankGoes)
    {
        Spawn(localPlayer, default);
        var overlay = Find<TankLevelUpOverlay>()[0];
        Assert.That(overlay.overlayCamera.sceneObject.activeSelf, Is.False);
        // One star at the start, two by force and one bought make the four in the title.
        ownTank.ForceLevelUp(2);
        ownTank.GiveResources(5000);
        ownTank.LevelUp();
        RunFrames(second / 2);
        Assert.That((overlay.titleText.text, overlay.background.visible), Is.EqualTo(("4-STAR TANK", true)));
        Assert.That(overlay.overlayCamera.sceneObject.activeInHierarchy);
        if (tankGoes)
            NetworkWorldDynamicBehaviour.DestroyNetworkObjectServer(ownTank);
        // If the tank is destroyed while the overlay shows, the overlay has half a second to
        // close. Otherwise it gets two seconds to run its course.
        RunFrames(tankGoes ? second / 2 : 2 * second);
        Assert.That((overlay.background.visible, overlay.overlayCamera.sceneObject.activeSelf), Is.EqualTo((false, false)));
        Assert.That(overlay.stars.transform.childCount, Is.GreaterThanOrEqualTo(5));
        Assert.That(TankPlayerController.localPlayerController!.cameraFollow!.targetRadiusScaleRange.min, Is.EqualTo(7.95f).Within(0.001));
    }

    /// <summary>Other players' tanks next to the own one.</summary>
    private static List<PlayerTank> AddOthers(params string[] names)
    {
        var tanks = new List<PlayerTank>();
        foreach (var name in names)
        {
            var player = App.IdlePlayers.Add();
            player.SetName(name);
            player.tankSettings = Tank.sortedTanks["Tank_StandardShield"];
            // They stand in a row at x = 3, 6, 9 and so on. Each Spawn runs two seconds, so the
            // first tank has been around longest when the list is returned.
            tanks.Add(Spawn(player, new(3 + 3 * tanks.Count, 0)));
        }
        return tanks;
    }

    /// <summary>
    /// Also called in the middle of a test to replace the running match, so components found before
    /// it belong to the old scene. The zone is off afterwards and burns nobody by chance.
    /// </summary>
    private static void Host()
    {
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetHostConfiguration(port: 0);
        Scenes.Load("Map_02");
        RunFrames(4);
        Redzone.Deactivate();
    }

    /// <summary>Spawns the player's tank and waits until it has left its capsule.</summary>
    private static PlayerTank Spawn(TankPlayer player, Vector2 place)
    {
        player.SpawnTank(place.X, place.Y, force: true);
        RunFrames(2 * second);
        // The tank is looked up by its id after the wait, so it must survive those two seconds.
        return PlayerTank.GetTankForReference(player.tank.tankId)!;
    }

    private static List<T> Find<T>()
        where T : class
    {
        var found = new List<T>();
        Scenes.FindAll(found);
        return found;
    }
}
