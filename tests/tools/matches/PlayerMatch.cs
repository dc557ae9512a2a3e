/*
 * Builds a tank game for tests out of text sheets, with a server and clients whose players are
 * named by number. The constructor hands the sheets to NetworkMatch, installs a TestBackend on the
 * server, joins the clients, waits for their players and lets them choose a tank. Tests then call
 * Spawn, JoinAndWatch or Destroy, which enter the right peer through Run and let time pass through
 * Advance where an effect needs it. The static lookups read the player list of the peer they run
 * in, so they belong inside a Run call. Player numbers start at 1.
 */
using BackendPlatform.Server;
using Game;
using Tests.OfNetwork;

namespace Tests.OfPlayers;

/// <summary>A match in an empty arena with three spawn points, where each player has chosen a tank.</summary>
internal class PlayerMatch : NetworkMatch
{
    /// <summary>
    /// The constructor replaces the Arena line together with its two leading spaces, so text for
    /// the arena has to bring its own indentation, two spaces for an object beside Wall.
    /// </summary>
    private static readonly string _world = $"""
        asset GridVisibilitySettings : GridVisibilitySettings                     gridSpaceSize=8  updateRange=3
        asset NetworkTransportManagerSettings : NetworkTransportManagerSettings   connectId=rover

        scene Level
          Loader
            + GameLoader
          West                                position=(-50, 0)
            + SpawnPoint
          Middle
            + SpawnPoint
          East                                position=(50, 0)
            + SpawnPoint
          Wall                                position=(0, 8)  layer={Layers.block}
            + CircleCollider                  radius=1
          // Arena

        scene Game
          World
            + NetworkWorld                    clientPlaybackDelay=0.2
            + NetworkWorldCenterProviderGrid  settings=GridVisibilitySettings
            + MatchWorld
            + TankGameInitializer

        scene UI
        scene Menu

        asset Localization : Localization
        """;
    private const string teams = """
        asset Boats : TankPlayerTeamSettings            teamName="Boats"
        asset Ducks : TankPlayerTeamSettings            teamName="Ducks"
        asset Kites : TankPlayerTeamSettings            teamName="Kites"
        """;
    /// <summary>
    /// With two dollar signs, single braces stay part of the sheet and only double ones insert a
    /// value. The maxHealth=100 here is what makes the 1000 damage in Destroy deadly.
    /// </summary>
    private static readonly string _tanks = $$"""
        asset Weak : Settings.Stats                     stats={maxHealth=100  maxVelocity=5  damageMultiplier=1}
        asset Slow : Settings.Treads
        asset Steady : Settings.Acceleration
        asset Costs : LevelProgressionTemplate          levelCosts=[0]
        asset Unarmed : WeaponCollection                avatarTemplate=Box
        asset Levels : LevelProgression                 template=Costs  levels=[{stats=Weak collections=[Unarmed]}]
        asset Tank_StandardHeal : Settings.Tank         levelProgression=Levels
        asset Tank_StandardShield : Tank_StandardHeal
        asset Tank_StandardSpeed : Tank_StandardHeal
        asset Tank_Rare : Tank_StandardHeal

        template Box
          + Avatar.Tank
          + TankMovementTreads                          treadSettings=Slow  accelerationSettings=Steady

        template TankMarker
          + Game.TankObjectiveIndicator                 updateInterval=0

        template PlayerTank
          + Body
          + PlayerTank                                  localCollider=Local/CircleCollider  remoteCollider=Remote/CircleCollider
                                                        objectiveIndicatorTemplate=TankMarker
          + TankMovementCollision
          Local                                         layer={{Layers.localTank}}
            + CircleCollider                            radius=0.85
            + TankDamageReceiverCollision               damageReceiver=PlayerTank
          Remote                                        layer={{Layers.remoteTank}}
            + CircleCollider                            radius=0.85
            + TankDamageReceiverCollision               damageReceiver=PlayerTank
        """;

    /// <summary>The local player of this peer.</summary>
    public static TankPlayer localPlayer => GetPlayers().First(static player => player.id.localOwner);

    /// <summary>On the server.</summary>
    public static TankPlayer GetPlayer(int number) => GetPlayer("Player " + number);

    /// <summary>
    /// Throws if no player of this peer has exactly that name, which is the part of the join ticket
    /// after the first space.
    /// </summary>
    public static TankPlayer GetPlayer(string name) => GetPlayers().First(player => player.name == name);

    /// <summary>
    /// Evaluated lazily: the count is read at once but each player only while enumerating, so use
    /// up the result inside the same Run call.
    /// </summary>
    public static IEnumerable<TankPlayer> GetPlayers() => Enumerable.Range(0, TankPlayer.playerCount).Select(TankPlayer.GetPlayer);

    /// <summary>
    /// Works only where the answerer is a TestBackend, which the constructor sets on the server;
    /// with another one the cast throws.
    /// </summary>
    public static TestBackend backend => (TestBackend)BackendServerAPI.answerer;

    /// <param name="arena">Further objects of the arena.</param>
    /// <param name="more">Further content.</param>
    public PlayerMatch(
        int clients = 0,
        double delay = 0,
        double jitter = 0,
        float loss = 0,
        bool hosted = false,
        string arena = "",
        params (string file, string text)[] more
    )
        : base(
            0,
            delay,
            jitter,
            loss,
            [
                ("World.sheet", _world.Replace("  // Arena", arena)),
                ("TeamSettings/Teams.sheet", teams),
                ("NetworkWorldObjects/Tanks.sheet", _tanks),
                .. more,
            ],
            hosted
        )
    {
        // Has to come before the first Join, because this backend is what turns the tickets into
        // players.
        server.Run(static () =>
        {
            BackendServerAPI.answerer = new TestBackend();
        });
        // The ticket is a hexadecimal id, a space and the name: client 10 joins with "A Player
        // 10", so its id is "A" and GetPlayer(10) finds "Player 10".
        for (var number = 1; number <= clients; number++)
            Join($"{number:X} Player {number}");
        Advance(seconds: 1);
        AwaitPlayers();
        // The parameter clients is a number and hides the list, hence this.clients. A hosted
        // server has a local player too, which also needs a tank.
        foreach (var peer in hosted ? [server, .. this.clients] : this.clients)
            peer.Run(static () => ChooseTank("Tank_StandardSpeed"));
        // Gives the choices time to travel to the server before a test goes on.
        Advance(seconds: 1);
    }

    /// <summary>Goes on until each client has its player: the longer the delay, the longer it takes to join.</summary>
    protected void AwaitPlayers()
    {
        // After this many frames the wait ends without an error; a client still without its player
        // then fails in localPlayer, where First throws.
        const int mostFrames = 100;
        for (int i = 0; i < mostFrames && clients.Exists(static client => !client.Run(HasPlayer)); i++)
            Advance(frames: 1);

        static bool HasPlayer() => GetPlayers().Any(static player => player.id.localOwner);
    }

    /// <summary>
    /// Run it on the peer whose player chooses, as it sets the tank of that peer's local player.
    /// </summary>
    public static void ChooseTank(string name) => localPlayer.tankSettings = Game.Settings.Tank.sortedTanks[name];

    /// <summary>Spawns players where they look.</summary>
    public void Spawn(params ReadOnlySpan<int> numbers)
    {
        // Player 1 is clients[0], so this relies on the list being in the order of joining. The
        // assertion runs on the client and fails the test if the spawn is refused.
        foreach (var number in numbers)
            clients[number - 1].Run(static () => Assert.That(localPlayer.SpawnTank(localPlayer.position.X, localPlayer.position.Y)));
        Advance(seconds: 2);
    }

    /// <summary>Another client joins, chooses a tank and watches a player.</summary>
    public void JoinAndWatch(int watched)
    {
        // Taken before Join lengthens the list: with two clients the new one is number 3, with the
        // ticket "3 Player 3".
        int number = clients.Count + 1;
        var client = Join($"{number:X} Player {number}");
        while (!client.Run(static () => GetPlayers().Any(static player => player.id.localOwner)))
            Advance(frames: 1);
        client.Run(static () => ChooseTank("Tank_StandardSpeed"));
        // Only the numbers are passed in, since each peer has its own player objects and the
        // server must look up its own.
        server.Run((number, watched), static pair => GetPlayer(pair.number).SpectatePlayer(new(GetPlayer(pair.watched))));
    }

    /// <param name="killer">0 for nobody.</param>
    public void Destroy(int number, int killer) =>
        server.Run(
            (number, killer),
            static kill => GetPlayer(kill.number).tank.Damage(kill.killer == 0 ? default : new(GetPlayer(kill.killer)), 1000)
        );
}
