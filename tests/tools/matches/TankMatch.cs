/*
 * Sets up a PlayerMatch in which every player already drives a tank, so that tests of movement and
 * combat can start at once. The constructor adds its own sheets to those of the base class, places
 * a ring of blocks on the peers and then calls GiveTank for each client in turn. GiveTank works on
 * both sides: it puts the tank into the player's inventory on the server, chooses it on the client
 * and spawns it from the server. JoinWithTank does the same for a client that comes later. The
 * match is not hosted, so the server has no player of its own.
 */
using System.Numerics;
using BackendPlatform;
using Game;
using Tests.OfPlayers;

namespace Tests.OfTanks;

/// <summary>A match between blocks, whose players have tanks with treads, wheels or legs.</summary>
internal sealed class TankMatch : PlayerMatch
{
    /// <summary>
    /// The levels refer to Costs, which the tank sheet of PlayerMatch defines, so that name must
    /// stay the same in both. The three tanks share their stats and acceleration and differ in the
    /// movement component of their look.
    /// </summary>
    private const string gear = """
        asset Strong : Settings.Stats           stats={maxHealth=100 maxShield=10 maxOvershield=50 maxVelocity=6 damageMultiplier=1 healthPickupMultiplier=1}
        asset Quick : Settings.Acceleration     timeToMaxVelocity=0.5  timeToZeroVelocity=0.3  accelerationExponent=1.2
        asset Treads : Settings.Treads          turningVelocityRatioCurve=[(0, 1) (90, 0)]  maximumSlippageVelocityRatio=0.5  timeToZeroSlippageVelocity=0.3
        asset Wheels : Settings.TurnRadius      turnAngleMappingCurve=[(0, 0) (90, 45)]  maximumSlippageVelocityRatio=0.5  timeToZeroSlippageVelocity=0.3

        template TreadsLook
          + Avatar.Tank
          + TankMovementTreads                  treadSettings=Treads  accelerationSettings=Quick
        template WheelsLook
          + Avatar.Tank
          + TankMovementTurnRadius              turnRadiusSettings=Wheels  accelerationSettings=Quick
        template LegsLook
          + Avatar.Tank
          + TankMovementWalker                  accelerationSettings=Quick

        asset TreadsGuns : WeaponCollection     avatarTemplate=TreadsLook
        asset WheelsGuns : WeaponCollection     avatarTemplate=WheelsLook
        asset LegsGuns : WeaponCollection       avatarTemplate=LegsLook
        asset TreadsLevels : LevelProgression   template=Costs  levels=[{stats=Strong collections=[TreadsGuns]}]
        asset WheelsLevels : LevelProgression   template=Costs  levels=[{stats=Strong collections=[WheelsGuns]}]
        asset LegsLevels : LevelProgression     template=Costs  levels=[{stats=Strong collections=[LegsGuns]}]
        asset Tank_Treads : Settings.Tank       levelProgression=TreadsLevels
        asset Tank_Wheels : Settings.Tank       levelProgression=WheelsLevels
        asset Tank_Legs : Settings.Tank         levelProgression=LegsLevels
        """;

    /// <summary>Content for tests with abilities, which need a player's controller.</summary>
    public const string controller = """
        template TankPlayerControllerInput
          + TankPlayerController            cameraTemplate=Eye
        template Eye
          + TankPlayerControllerCamera      cameraFollow=CameraFollow  listener=TankPlayerControllerCameraPreCullListener  cameraShake=TransformShake
          + CameraFollow                    camera=Lens/Camera
          Lens
            + Camera
            + TankPlayerControllerCameraPreCullListener
            + TransformShake
        """;

    /// <summary>
    /// Names of tank assets, handed out in turn by GiveTank. Has to be filled before the first
    /// GiveTank.
    /// </summary>
    private readonly string[] _tanks;

    /// <param name="clients">The first has treads, the next wheels, then legs, and so on. They spawn side by side in the centre.</param>
    /// <param name="arena">Further objects of the arena.</param>
    /// <param name="more">Further content.</param>
    /// <param name="objects">Further templates of network objects.</param>
    /// <param name="effects">Templates of effects.</param>
    /// <param name="tank">The tank of all players; null for the three in turn.</param>
    public TankMatch(
        int clients,
        double delay = 0,
        double jitter = 0,
        float loss = 0,
        string more = "",
        string objects = "",
        string? tank = null,
        string effects = "",
        string arena = ""
    )
        : base(
            clients,
            delay,
            jitter,
            loss,
            hosted: false,
            arena,
            ("NetworkWorldObjects/Gear.sheet", gear),
            ("More.sheet", more),
            ("NetworkWorldObjects/More.sheet", objects),
            ("Effects/More.sheet", effects)
        )
    {
        _tanks = tank == null ? ["Tank_Treads", "Tank_Wheels", "Tank_Legs"] : [tank];
        // The blocks are plain scene objects that are not sent over the network, so each peer
        // builds its own, at the same places because the formula has no chance in it.
        foreach (var peer in (Peer[])[server, .. this.clients])
            peer.Run(static () => PutBlocks());
        // One after another, as GiveTank lets 0.4 seconds pass for each: with three clients the
        // first tank has been there for 0.8 seconds when the last one spawns.
        for (int number = 1; number <= clients; number++)
            GiveTank(number);
        Advance(seconds: 2);
    }

    /// <summary>Adds a late joiner with a tank.</summary>
    public void JoinWithTank()
    {
        // Read before Join adds the client, so that clients[number - 1] in GiveTank is the new
        // one.
        int number = clients.Count + 1;
        Join($"{number:X} Player {number}");
        Advance(seconds: 0.5);
        // The half second may be too short with a long delay; GiveTank needs the player to exist
        // on the client.
        AwaitPlayers();
        GiveTank(number);
        Advance(seconds: 2);
    }

    private void GiveTank(int number)
    {
        // Repeats the list: with three tanks, players 1 and 4 get treads and player 3 gets legs.
        // With a single tank the index is 0 for everybody.
        var tank = _tanks[(number - 1) % _tanks.Length];
        server.Run(
            (number, tank),
            static owner =>
            {
                // The key is the player's id in hexadecimal, as in the join ticket: player 10 is
                // "A". The item is stored before the client chooses, so that it is there when the
                // backend is asked.
                backend.inventories[$"{owner.number:X}"] = [new InventoryItem { itemId = owner.tank, remainingUses = 1 }];
            }
        );
        clients[number - 1].Run(tank, ChooseTank);
        // The choice is made on the client but the spawn happens on the server, so the message
        // needs time to arrive in between.
        Advance(seconds: 0.4);
        server.Run(
            number,
            static number =>
            {
                // Places the tanks 3 apart on the horizontal axis: players 1, 2 and 3 at -3, 0 and
                // 3, and a fourth at 6.
                GetPlayer(number).SpawnTank(3 * number - 6, 0, force: true);
            }
        );
    }

    /// <summary>On the server.</summary>
    public static PlayerTank GetTank(int number) => GetTank("Player " + number);

    /// <summary>
    /// Goes from the player to its tank by id, on the peer it runs in. The result is not checked,
    /// so a tank that is not found comes back as null.
    /// </summary>
    public static PlayerTank GetTank(string player) => PlayerTank.GetTankForReference(GetPlayer(player).tank.tankId)!;

    private static void PutBlocks()
    {
        for (int i = 0; i < 12; i++)
        {
            var block = new SceneObject("Block") { layer = Layers.wall };
            // Twelve steps of 30 degrees, starting at the top because sine is used for x: block 0
            // is at (0, 7) and block 3 at (13, 0).
            var (sine, cosine) = MathF.SinCos(i * MathF.Tau / 12);
            // Even blocks form an inner ring of radius 7 and odd ones an outer ring of radius 13,
            // so each outer block stands before a gap of the inner ring.
            block.transform.position = new Vector3(sine, cosine, 0) * (i % 2 == 0 ? 7 : 13);
            block.transform.localEuler = new(0, 0, i * 25);
            block.AddComponent<BoxCollider>().size = new(3, 1.5f);
        }
    }
}
