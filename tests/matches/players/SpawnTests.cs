/*
 * Checks where, when and with which tank the server lets a player spawn, and what becomes of
 * players who choose none. The tests ask for a tank through SpawnTank, on the server or as a
 * request from a client, or ask MaySpawn about a place alone. After a client's request the match
 * must advance before the result is read, since the request has to travel to the server and its
 * effect back. The server's backend is a test object: inventories sets what a user owns, and with
 * slow set the answers wait for AnswerAll.
 */
using System.Numerics;
using BackendPlatform;
using Game;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.OfPlayers;

/// <summary>
/// The view reaches 20 units to the side, the limit included: -20 is accepted and -20.01 is not.
/// NaN has its own case because comparisons with it are false, so a check for "too far" alone would
/// let it pass.
/// </summary>
public class SpawnTests
{
    /// <summary>The player looks at the centre of the arena. There is a block north of it.</summary>
    [TestCase(0, 0, true)]
    [TestCase(-20, 0, true)]
    [TestCase(-20.01f, 0, false)]
    [TestCase(0, 4.9f, true)]
    [TestCase(0, 5.1f, false)]
    [TestCase(float.NaN, 0, false)]
    [TestCase(0, float.PositiveInfinity, false)]
    public void PlayersSpawnOnlyNearTheirViewAndOutsideWalls(float x, float y, bool accepted)
    {
        using var match = new PlayerMatch(clients: 1);
        match.server.Run(
            (x, y),
            static place =>
            {
                // The cases give absolute places, so the view has to be at the spawn point with x
                // = 0. The player moves on from one random spawn point to another until it gets
                // there.
                while (GetPlayer(1).position.X != 0)
                    GetPlayer(1).SpectateRandomSpawnPoint();
                GetPlayer(1).SpawnTank(place.x, place.y);
            }
        );
        match.Advance(seconds: 1);
        Assert.That(match.clients[0].Run(static () => !localPlayer.tank.isNullReference), Is.EqualTo(accepted));
    }

    [TestCase(Layers.pit, TestName = "No tank appears in a pit")]
    [TestCase(Layers.block, TestName = "No tank appears in a block")]
    [TestCase(Layers.lowBlock, TestName = "No tank appears in a low block")]
    public void NoTankAppearsInAnObstacle(int layer)
    {
        using var match = new PlayerMatch(clients: 1);
        match.server.Run(
            layer,
            static layer =>
            {
                var place = GetPlayer(1).position - Vector2.UnitY * 5;
                // The place must be allowed while it is empty. Otherwise the refusal below would
                // prove nothing about the obstacle.
                Assert.That(GetPlayer(1).MaySpawn(place));
                var obstacle = new SceneObject("Obstacle") { layer = layer };
                obstacle.transform.position = new(place, 0);
                obstacle.AddComponent<CircleCollider>().radius = 1;
                Assert.That(GetPlayer(1).MaySpawn(place), Is.False);
            }
        );
    }

    [Test]
    public void RepeatedSpawnRequestsGiveOneTank()
    {
        using var match = new PlayerMatch(clients: 2);
        // The answers are held back, so all requests arrive while the first is still undecided.
        match.server.Run(static () => backend.slow = true);
        foreach (var client in match.clients)
        {
            client.Run(static () =>
            {
                // Five requests in one frame and a sixth half a second later make twelve from both
                // clients. One tank may come of them: the first client's, as the second client is
                // gone when the answers arrive.
                for (var i = 0; i < 5; i++)
                    localPlayer.SpawnTank(localPlayer.position.X, localPlayer.position.Y);
            });
            match.Advance(seconds: 0.5);
            client.Run(static () => localPlayer.SpawnTank(localPlayer.position.X, localPlayer.position.Y));
        }
        match.Advance(seconds: 0.5);
        match.clients[1].Run(static () => Frame.Reset()); // leaves before the backend answers
        match.clients.RemoveAt(1);
        match.Advance(seconds: 10);
        match.server.Run(static () => backend.AnswerAll());
        match.Advance(seconds: 1);
        Assert.That(match.server.Run(static () => CountTanks()), Is.EqualTo(1));
    }

    /// <summary>
    /// Searches the scenes for tanks instead of asking the players for theirs, so that a surplus
    /// tank to which no player refers is counted too.
    /// </summary>
    private static int CountTanks()
    {
        var tanks = new List<PlayerTank>();
        Scenes.FindAll(tanks);
        return tanks.Count;
    }

    [TestCase("Tank_Rare", false, false)]
    [TestCase("Tank_Rare", true, true)]
    [TestCase("Tank_StandardHeal", false, true)]
    public void PlayersMaySpawnOwnedAndStandardTanks(string tank, bool owned, bool given)
    {
        using var match = new PlayerMatch(clients: 1);
        match.server.Run(
            (tank, owned),
            static chosen =>
            {
                // The inventory belongs to the user with the id "1", the first client. A standard
                // tank is given without an entry here.
                if (chosen.owned)
                    backend.inventories["1"] = [new InventoryItem { itemId = chosen.tank, remainingUses = 1 }];
            }
        );
        match.clients[0].Run(tank, ChooseTank);
        match.Advance(seconds: 0.5);
        match.clients[0].Run(static () => localPlayer.SpawnTank(localPlayer.position.X, localPlayer.position.Y));
        match.Advance(seconds: 0.5);
        // A player can be spectated once it has a tank, so this shows on the client whether the
        // spawn succeeded.
        Assert.That(match.clients[0].Run(static () => localPlayer.canBeSpectated), Is.EqualTo(given));
    }

    /// <summary>Respawning takes 30 seconds and is refused beside the killer. The third player is a teammate.</summary>
    [TestCase(2, 31, false)]
    [TestCase(3, 29, false)]
    [TestCase(3, 31, true)]
    public void RespawningNeedsTheDelayAndATeammateNearby(int watched, int seconds, bool accepted)
    {
        using var match = new PlayerMatch(clients: 3);
        match.Spawn(1, 2, 3);
        match.Destroy(1, killer: 2);
        // The two waits add up to the given number of seconds. The target is set half a second
        // before the end, so that the player's view is there when the tank is requested.
        match.Advance(seconds - 0.5);
        match.server.Run(watched, static watched => GetPlayer(1).SpectatePlayer(new(GetPlayer(watched))));
        match.Advance(seconds: 0.5);
        var given = match.server.Run(
            watched,
            static watched =>
            {
                var place = GetPlayer(watched).tank.transform!.position;
                // The place is three units from the watched tank, well within the view. A refusal
                // must then come from the delay or from the player who is watched.
                return GetPlayer(1).SpawnTank(place.X, place.Y - 3);
            }
        );
        Assert.That(given, Is.EqualTo(accepted));
    }

    [Test]
    public void TheTankCanBeChangedOnlyBetweenLives()
    {
        using var match = new PlayerMatch(clients: 1);
        match.Spawn(1);
        match.server.Run(static () =>
        {
            // This must differ from the tank that the player has spawned with, or the first check
            // fails.
            var other = Game.Settings.Tank.sortedTanks["Tank_StandardHeal"];
            // With a living tank the assignment is ignored without an exception. After the
            // self-destruction the same assignment takes effect at once, in the same frame.
            GetPlayer(1).tankSettings = other;
            Assert.That(GetPlayer(1).tankSettings, Is.Not.EqualTo(other));
            GetPlayer(1).tank.SelfDestruct();
            GetPlayer(1).tankSettings = other;
            Assert.That(GetPlayer(1).tankSettings, Is.EqualTo(other));
        });
    }

    [Test]
    public void PlayersWhoChooseNoTankAreDisconnected()
    {
        using var match = new PlayerMatch(clients: 1);
        // Neither this player nor the server's local one chooses a tank. With the first client
        // there are three players, all still present after 14 seconds. After 17 seconds the two
        // without a choice are gone.
        match.Join("F Ghost");
        match.server.Run(static () => TankPlayer.CreateLocalPlayer());
        match.Advance(seconds: 14);
        Assert.That(match.server.Run(static () => TankPlayer.playerCount), Is.EqualTo(3));
        match.Advance(seconds: 3);
        Assert.That(
            match.server.Run(static () => string.Join(", ", GetPlayers().Select(static player => player.name))),
            Is.EqualTo("Player 1")
        );
    }
}
