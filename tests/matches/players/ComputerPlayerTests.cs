/*
 * Runs computer players in a small match and checks how they spawn, move, fight, score and get
 * reused. Open builds the match from two texts, the arena with its spawn points and the sheet with
 * controllers and tanks. Server.Run then changes or reads the host's world, Advance lets time
 * pass, and clients[0].Run reads what has reached the guest. The lookups below go through statics,
 * so they belong inside such a Run, which decides whose objects they find.
 */
using System.Numerics;
using Game;
using Game.LeaderboardComponents;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.OfPlayers;

/// <summary>AI spawn points in a small arena.</summary>
public sealed class ComputerPlayerTests
{
    /// <summary>
    /// The places matter to the tests: Hunter begins 16 units from where the user usually spawns,
    /// and it is the one attacker, so FindAttackers()[0] is Hunter. Stroller names no team.
    /// </summary>
    private const string arena = """
          Wanderer                              position=(-20, -20)
            + AISpawnPointArea                  tankType=Tank_Crawler  team=Teammate  playerName="Wanderer"  spawnOnAwake=true  volume=(-4, -4, 8, 8)
          Hunter                                position=(12, -8)
            + AISpawnPointAttack                tankType=Tank_Crawler  team=Enemy  playerName="Hunter"  spawnOnAwake=true
          Stroller                              position=(30, -20)
            + AISpawnPoint                      tankType=Tank_Crawler  playerName="Stroller"  spawnOnAwake=true
          Standings
            + KillsPlayerLeaderboard

        """;
    /// <summary>
    /// Two distances return in the assertions: minPlayerDistance=5 is about where Hunter stops
    /// before the user, and maxDistanceFromTargetPlayer=9 is how far a leading player gets ahead
    /// before it waits.
    /// </summary>
    private const string controllers = """
        template TankPlayerControllerInput
          + TankPlayerController                cameraTemplate=Eye
        template TankPlayerControllerAI
          + TankPlayerControllerAI              cameraTemplate=Eye  minPointDistance=0.8  maxDistanceFromTargetPlayer=9
                                                minPlayerDistance=5  projectileSpeed=16
                                                moveDirectionUpdateInterval=1  aimDirectionUpdateInterval=1  firingInputUpdateInterval=1
        template Eye
          + TankPlayerControllerCamera          cameraFollow=CameraFollow  listener=TankPlayerControllerCameraPreCullListener  cameraShake=TransformShake
          + CameraFollow                        camera=Camera
          + Camera                              enabled=false
          + TankPlayerControllerCameraPreCullListener
          + TransformShake
        asset Quick : Settings.Acceleration     timeToMaxVelocity=0.5  timeToZeroVelocity=0.3  accelerationExponent=1.2
        asset Treads : Settings.Treads          turningVelocityRatioCurve=[(0, 1) (90, 0)]  maximumSlippageVelocityRatio=0.5  timeToZeroSlippageVelocity=0.3
        template Crawler
          + Avatar.Tank
          + TankMovementTreads                  treadSettings=Treads  accelerationSettings=Quick
        asset Claws : WeaponCollection          avatarTemplate=Crawler
        asset CrawlerLevels : LevelProgression  template=Costs  levels=[{stats=Weak collections=[Claws]}]
        asset Tank_Crawler : Settings.Tank      levelProgression=CrawlerLevels
        """;

    private static PlayerMatch Open(bool hosted, string arena = arena) =>
        new(clients: 1, delay: 0.05, hosted: hosted, arena: arena, more: ("controllers.sheet", controllers));

    /// <summary>
    /// On the host this is the player at its own screen; within a client's Run it would be that
    /// client's player.
    /// </summary>
    private static TankPlayer user => TankPlayerController.localPlayerController!.player;

    /// <summary>
    /// Goes from the name to the spawn point and from there to its controller. An unknown name
    /// throws in First, but a point without a controller yields null despite the exclamation mark.
    /// </summary>
    private static TankPlayerControllerAI GetController(string name)
    {
        var points = new List<AISpawnPoint>();
        Scenes.FindAll(points);
        return points.First(point => point.playerName == name).controller!;
    }

    /// <summary>
    /// The player holds only a reference to its tank, so the id in it is resolved to the PlayerTank
    /// of the world that is running.
    /// </summary>
    private static PlayerTank GetTank(string name) => PlayerTank.GetTankForReference(GetPlayer(name).tank.tankId)!;

    [Test]
    public void EachSpawnPointOfAHostBringsItsPlayer()
    {
        using var match = Open(hosted: true);
        match.server.Run(static () => user.SpawnTank(-4, -8, force: true));
        match.Advance(seconds: 6);
        match.server.Run(static () =>
        {
            Assert.That(GetPlayer("Wanderer").team == user.team);
            Assert.That(GetPlayer("Hunter").team != user.team);
            Vector2 wanderer = GetTank("Wanderer").localPosition;
            Assert.That(wanderer, Is.Not.EqualTo(new Vector2(-20, -20)), "it moves");
            // The area reaches 4 units from the point along each axis, so its corners are about
            // 5.7 away; 7 leaves some room.
            Assert.That(Vector2.Distance(wanderer, new(-20, -20)), Is.LessThan(7), "in its area");
            float distance = Vector2.Distance(GetTank("Hunter").localPosition, user.position);
            // Hunter started 16 units away and should settle near its minPlayerDistance of 5.
            Assert.That(distance, Is.InRange(2.5f, 7), "it comes as close as it likes");
            Assert.That((GetController("Hunter").isFiringInput, GetController("Wanderer").isFiringInput), Is.EqualTo((true, false)));
            Assert.That(GetPlayer("Stroller").tank.isNull, Is.False);
        });
        Assert.That(match.clients[0].Run(static () => GetTank("Hunter").settings?.name), Is.EqualTo("Tank_Crawler"), "as a guest sees it");
    }

    /// <summary>In the training, a computer player shows the way.</summary>
    [Test]
    public void ALeadingComputerPlayerWaitsForItsPlayer()
    {
        using var match = Open(hosted: true);
        match.server.Run(static () =>
        {
            user.SpawnTank(-20, -14, force: true);
            // The goal is 40 units from the spawn point, much further than the 9 units it may get
            // ahead of the user, who stands still. So it has to stop on the way.
            GetController("Wanderer").MoveToPoint(new(20, -20));
        });
        match.Advance(seconds: 8);
        Assert.That(GetDistance(), Is.EqualTo(9).Within(1));
        // From (16, -14) the goal is about 7.2 units away, the root of 4² + 6², which is less than
        // 9. Now the computer player can go all the way, and it ends within 1 of the goal because
        // minPointDistance is 0.8.
        match.server.Run(static () => user.tank.transform!.position = new(16, -14, 0));
        match.Advance(seconds: 8);
        Assert.That(match.server.Run(static () => Vector2.Distance(GetTank("Wanderer").localPosition, new(20, -20))), Is.LessThan(1));

        float GetDistance() =>
            match.server.Run(static () => Vector2.Distance(GetTank("Wanderer").localPosition, user.tank.transform!.position.AsVector2()));
    }

    [Test]
    public void ComputerPlayersStandInTheStandings()
    {
        using var match = Open(hosted: true);
        match.server.Run(static () => user.SpawnTank(-4, -8, force: true));
        match.Advance(seconds: 2);
        match.server.Run(static () =>
        {
            // Hunter is credited with both kills, of a computer player and of the user, hence the
            // streak of 2 that the guest reads a second later.
            GetPlayer("Stroller").tank.Damage(new(GetPlayer("Hunter")), 1000);
            user.tank.Damage(new(GetPlayer("Hunter")), 1000);
        });
        match.Advance(seconds: 1);
        Assert.That(match.clients[0].Run(static () => GetStreak("Hunter")), Is.EqualTo(2));
        // Its own death takes Hunter's streak from 2 to 0, while Wanderer gets its first kill.
        match.server.Run(static () => GetPlayer("Hunter").tank.Damage(new(GetPlayer("Wanderer")), 1000));
        match.Advance(seconds: 1);
        Assert.That(match.clients[0].Run(static () => (GetStreak("Hunter"), GetStreak("Wanderer"))), Is.EqualTo((0, 1)));
    }

    /// <summary>Asks for a player at each of the attackers' spawn points.</summary>
    [CallOrder(start: -30)]
    public sealed class EarlyRequest : Component
    {
        /// <summary>
        /// The start order of -30 makes the requests early, before the user's player is there to be
        /// attacked.
        /// </summary>
        protected internal override void OnStart()
        {
            // FindAttackers returns a list of its own, so whatever the requests add to the scene
            // can't disturb this loop.
            foreach (var point in FindAttackers())
                point.RequestController();
        }
    }

    [Test]
    public void SpawnPointsThatAskBeforeTheUserIsThereAllGetTheirPlayer()
    {
        // Unlike those in the arena, these points don't set spawnOnAwake, which leaves the asking
        // to EarlyRequest. There are three of them so that a request that replaced the one before
        // it would show.
        const string early = """
              Early
                + EarlyRequest
              First                               position=(10, 8)
                + AISpawnPointAttack              tankType=Tank_Crawler  team=Enemy  playerName="First"
              Second                              position=(20, 8)
                + AISpawnPointAttack              tankType=Tank_Crawler  team=Enemy  playerName="Second"
              Third                               position=(30, 8)
                + AISpawnPointAttack              tankType=Tank_Crawler  team=Enemy  playerName="Third"

            """;
        using var match = Open(hosted: true, early);
        Assert.That(match.server.Run(static () => FindAttackers().Count(static point => point.controller == null)), Is.Zero);
    }

    /// <summary>
    /// Reads the leaderboard with index 0, the one that Standings brings into the arena. It throws
    /// if the player isn't a participant there.
    /// </summary>
    private static int GetStreak(string name) => Leaderboard.GetLeaderboard(0)!.GetParticipantForPlayer(GetPlayer(name))!.score;

    /// <summary>There, the first player without a connection would pass for the user.</summary>
    [Test]
    public void ADedicatedServerHasNoComputerPlayers()
    {
        using var match = Open(hosted: false);
        // The one player is the connected client: the arena's three points ask on awake, but none
        // gets a player.
        Assert.That(match.server.Run(static () => TankPlayer.playerCount), Is.EqualTo(1));
    }

    /// <summary>After its death, a computer player serves the next request.</summary>
    [Test]
    public void AComputerPlayerIsUsedAgain()
    {
        using var match = Open(hosted: true);
        int players = match.server.Run(static () => TankPlayer.playerCount);
        // The default damage source names no attacker, so this death is nobody's kill.
        match.server.Run(static () => GetPlayer("Hunter").tank.Damage(default, 1000));
        match.Advance(seconds: 1);
        match.server.Run(static () =>
        {
            var point = FindAttackers()[0];
            // The point must have let go of its dead player before it asks again.
            Assert.That(point.controller, Is.Null);
            point.RequestController();
            Assert.That(point.controller!.player.name, Is.EqualTo("Hunter"));
        });
        // The same count as before the death shows that the request took the idle player and
        // didn't add another; the name alone wouldn't tell.
        Assert.That(match.server.Run(static () => TankPlayer.playerCount), Is.EqualTo(players));
    }

    [Test]
    public void ASpawnPointThatAsksAgainFollowsOnlyItsNewPlayer()
    {
        using var match = Open(hosted: true);
        match.server.Run(static () =>
        {
            var point = FindAttackers()[0];
            var first = point.controller!.player;
            // Asks while the first player is still alive, so it can't be reused and the point gets
            // a second one.
            point.RequestController();
            var second = point.controller!.player;
            Assert.That(second, Is.Not.EqualTo(first));
            // The point followed the first player as well. If it still did, this death would clear
            // the controller that now belongs to the second.
            first.tank.Damage(new(user), 1000);
            Assert.That(point.controller.OrNull()?.player, Is.EqualTo(second));
        });
    }

    private static List<AISpawnPointAttack> FindAttackers()
    {
        var points = new List<AISpawnPointAttack>();
        Scenes.FindAll(points);
        return points;
    }
}
