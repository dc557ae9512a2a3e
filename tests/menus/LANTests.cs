/*
 * Runs a host and a guest as two peers in one process and lets them meet over a real local
 * connection through a Relay. Advance moves one shared clock, steps both peers and calls Look in
 * each, which notes short-lived sights such as shots and blasts. Do plays a script for one peer
 * while both go on running. The test signs both in, hosts, joins, and then has each player win one
 * Duel before the host ends the match for both.
 */
using BackendPlatform.Server;
using Desktop;
using Game;
using static Tests.OfMenus.PlaySession;

namespace Tests.OfMenus;

/// <summary>Two players in a local network, each with the whole game and scripted input. Only the drawing is left out.</summary>
public sealed class LANTests
{
    private const int framesPerSecond = 50;

    // Each peer has its own.
    private static InputScript? _script;
    /// <summary>
    /// These two stay true once Look has set them, since a shot or blast may be gone by the time of
    /// an assertion. Duel clears them before the shooting starts.
    /// </summary>
    private static bool _sawFoesShot;
    private static bool _sawBlast;

    private Peer _host = null!;
    private Peer _guest = null!;
    /// <summary>
    /// Both peers read this field through the clock passed to Start, so they agree on the time.
    /// Only Advance changes it.
    /// </summary>
    private long _milliseconds;

    [Test]
    public void BothPlayersSeeEachOthersColourShotsAndDeath()
    {
        _host = Peer.Take("host", fresh: true);
        _guest = Peer.Take("guest", fresh: true);
        foreach (var peer in (Peer[])[_host, _guest])
            peer.Run((Func<long>)(() => _milliseconds), static clock => Start(clock));
        Advance(0.5);
        _host.Run(static () => PassSignIn());
        _guest.Run(static () => PassSignIn());
        // The guest connects to the relay's port and not to the host's. Host has to finish first,
        // because its port is known only after listening has begun.
        using var relay = new Relay(Host());
        Join(relay.port);
        _host.Run(static () => SendGuardsHome());
        // A long idle time in coarse steps: 66 seconds at 5 frames per second are 330 steps of 200
        // ms, where 50 frames per second would take 3300.
        Advance(66, framesPerSecond: 5);
        Assert.That(_guest.Run(static () => ScriptedPlay.Find("Front/Idle") != null), "the guest is warned");
        Do(_guest, "press Tab");
        Assert.That(_guest.Run(static () => ScriptedPlay.Find("Front/Idle") != null), Is.False);

        // Each player wins once, so shots, blast, killer card and kill message are checked in both
        // directions.
        Duel(_host, "Guest", _guest, "Player");
        Duel(_guest, "Player", _host, "Guest");

        Advance(8);
        Do(_host, "press Escape", "wait 0.3");
        Assert.That(_host.Run(static () => Find<PopupMenu>().Single().sentence.text), Is.EqualTo("The match ends for your friends, too."));
        Do(_host, "press Y", "wait 1");
        Assert.That(
            _guest.Run(static () => (IsShown<Menu>(), Find<ErrorPopup>().Single().errorDescriptionText.text)),
            Is.EqualTo((true, "Remote Connection Closed\nThe match has ended."))
        );
    }

    private static void Start(Func<long> clock)
    {
        NetworkSimulation.current = new(clock, roundTripTime: 0, static _ => { });
        BackendServerAPI.answerer = new AcceptAllBackend();
        Assert.That(App.Play.OpenContent());
        Begin();
    }

    /// <summary>Hosts on a free port, since another match may run on this machine.</summary>
    private int Host()
    {
        Do(_host, "press H");
        // Runs between the key and the next frames, so the match starts with port 0 and the system
        // picks a free one. The number actually taken is read from the transport at the end.
        _host.Run(static () =>
        {
            NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetHostConfiguration(port: 0);
        });
        Advance(1);
        _host.Run(static () => Redzone.Deactivate());
        return _host.Run(static () => NetworkTransportManager.instance.localPort);
    }

    /// <summary>Joins after a mistyped address, which the menu remembers until another is typed.</summary>
    private void Join(int port)
    {
        Do(
            _guest,
            "press L",
            "wait 0.3",
            "type 127.0.0.9",
            "press Escape",
            "wait 0.3",
            "press L",
            "wait 0.3",
            "type 127.0.0.1",
            "press Enter"
        );
        _guest.Run(
            port,
            static port =>
            {
                Assert.That(
                    NetworkTransportManager.configuration,
                    Is.EqualTo(NetworkTransportManagerConfiguration.GetLocalClientConfiguration("127.0.0.1"))
                );
                NetworkTransportManager.configuration = NetworkTransportManager.configuration with { port = port, ticket = "Guest" };
            }
        );
        Advance(2);
        Assert.That(_guest.Run(static () => (IsShown<SpawnMenu>(), IsShown<LoadingScreen>())), Is.EqualTo((true, false)));
    }

    /// <summary>
    /// Guards would shoot at the players and add tanks to those that are counted. The delay is
    /// raised before the damage, so that those destroyed here don't come back during the test.
    /// </summary>
    private static void SendGuardsHome()
    {
        foreach (var spawner in Find<NPCTankSpawner>())
            spawner.respawnDelay = 1000;
        foreach (var guard in Find<Game.TankComponents.NPCTank>())
            guard.Damage(default, 1000, predicted: false);
    }

    /// <summary>
    /// Runs one fight. The names are those each side should read: the winner sees losersName in the
    /// kill message, the loser sees winnersName on the killer card.
    /// </summary>
    private void Duel(Peer winner, string losersName, Peer loser, string winnersName)
    {
        // Only the host spawns tanks, for both players; the three seconds let them reach the
        // guest.
        _host.Run(static () => Meet());
        Advance(3);
        foreach (var peer in (Peer[])[winner, loser])
            peer.Run(static () =>
            {
                Find<SpawnMenu>().ForEach(static menu => menu.Hide()); // no click brought these tanks
                // Single demands exactly one other tank, so a leftover from the previous duel
                // would fail here.
                var foe = Find<PlayerTank>().Single(static found => found != tank);
                Assert.That((tank!.mark!.color, foe.mark!.color), Is.EqualTo((tank.ownMarkColor, tank.enemyMarkColor)));
                _sawFoesShot = _sawBlast = false;
            });

        // The host stands in the west and aims to the right of the screen, the guest in the east
        // and aims to the left.
        Do(winner, winner == _host ? "move 1200 360" : "move 80 360", "wait 0.5", "hold LeftMouse");
        // Fires until the loser's tank is gone, but for at most 200 steps of 0.1 seconds, or 20
        // seconds. If it survives, the assertions below fail instead of the loop running on.
        for (int i = 0; i < 200 && loser.Run(static () => tank != null); i++)
            Advance(0.1);
        Do(winner, "release LeftMouse", "wait 0.5");

        Assert.That(
            loser.Run(static () => (_sawFoesShot, _sawBlast, Find<KillerCard>().Single().killerName.text)),
            Is.EqualTo((true, true, winnersName))
        );
        // The winner must have seen the blast too, and only the winner's own tank may be left.
        Assert.That(
            winner.Run(static () => (_sawBlast, Find<PlayerTank>().Count, Find<Game.UI.HUD.KillMessage>().Single().nameText.text)),
            Is.EqualTo((true, 1, losersName))
        );
    }

    /// <summary>
    /// Spawns both players on the empty floor of an NPC area, the host in the west and the guest in the east. They keep some distance,
    /// because a client sees the shots of others only after the playback delay.
    /// </summary>
    private static void Meet()
    {
        // The widest area leaves the most room. The two are placed 4 units to either side of its
        // middle, so 8 apart.
        var field = Find<NPCTankArea>().MaxBy(static area => area.maxRect.width)!;
        var middle = field.transform.ToWorld(new(field.maxRect.center, 0));
        // Runs on the host, where the local player is the host's own; anyone else gets the eastern
        // place.
        foreach (var someone in OfPlayers.PlayerMatch.GetPlayers())
            someone.SpawnTank(middle.X + (someone == player ? -4 : 4), middle.Y, force: true);
    }

    /// <summary>
    /// The script lives in a static of the peer, so it carries over from one Run to the next. Each
    /// round writes the input for one frame and then advances both peers by that frame, until the
    /// script reports its end.
    /// </summary>
    private void Do(Peer peer, params string[] steps)
    {
        peer.Run(
            steps,
            static steps =>
            {
                _script = Read(steps);
            }
        );
        while (
            peer.Run(static () =>
            {
                _script!.Write();
                return !_script.isOver;
            })
        )
            Advance(1.0 / framesPerSecond);
    }

    /// <summary>
    /// Seconds are rounded to whole frames. The clock moves by whole milliseconds, 20 at 50 frames
    /// per second and 200 at 5, so the rate should divide 1000 evenly; otherwise the clock and the
    /// stepped time would drift apart.
    /// </summary>
    private void Advance(double seconds, int framesPerSecond = framesPerSecond)
    {
        for (int left = (int)Math.Round(seconds * framesPerSecond); left > 0; left--)
        {
            // The clock moves before the step, so the peers see the new time during the frame it
            // belongs to.
            _milliseconds += 1000 / framesPerSecond;
            Peer.Step(1.0 / framesPerSecond, framesPerSecond, _host, _guest);
            _host.Run(static () => Look());
            _guest.Run(static () => Look());
        }
    }

    /// <summary>Raises the event in which team colours are chosen, and notes what this player has seen.</summary>
    private static void Look()
    {
        // Before a player has a controller with a camera, as in the menu, there is nothing to see.
        if (TankPlayerController.localPlayerController.OrNull()?.cameraFollowCamera is not { } camera)
            return;
        Camera.RaiseBeforeRender(camera);
        _sawFoesShot |= Find<SetTeamObjectsActive>().Exists(static shot => shot.enemyObjects.Any(static part => part.activeInHierarchy));
        _sawBlast |= IsShown<TankDeathEffect>();
    }
}
