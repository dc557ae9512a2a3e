using System.Numerics;
using System.Reflection;
using Game;
using Game.TankComponents;
using static Tests.OfPlayers.PlayerMatch;
using static Tests.OfTanks.TankMatch;

namespace Tests.OfTanks;

public class AbilityTests
{
    private const string able =
        TankMatch.controller
        + """

            asset LocalTank : Layer             number=9
            asset Area : Layer                  number=16  meets=[LocalTank]
            asset Slow : TankBuff               maxVelocity={type=Multiply buffValue=0.5}
            asset Charged : Strong              stats={abilityChargeMultiplier=1 levelChargeMultiplier=1}
            asset TwoCosts : Costs              levelCosts=[0 100]
            asset AbleLevels : LegsLevels       template=TwoCosts  levels=[{stats=Charged collections=[LegsGuns]} {stats=Charged collections=[LegsGuns]}]
            asset Tank_Able : Settings.Tank     levelProgression=AbleLevels  abilityTemplate=Power
            template Power                      layer=Area
              + TankAbility                     cost=100  duration=
            """;
    private const string items = """
        template Dart
          + Projectile                      fireVelocity=4
        """;
    private const string team = "+ TankAbilityPlayerProviderTeam";
    private const string near = "+ TankAbilityPlayerProviderCollider\n  + CircleCollider  isTrigger=true  radius=2.5";
    private const string nearAndOwn = near + "\n  + Body";

    /// <param name="parts">Components of the ability: its provider and its nodes.</param>
    private static TankMatch Begin(
        string parts = "+ TankAbilityPlayerProviderSolo",
        int clients = 2,
        double delay = 0.05,
        int seconds = 1
    ) => new(clients, delay, more: $"{able}{seconds}\n  {parts}", objects: items, tank: "Tank_Able");

    private static void Charge(TankMatch match, int resources = 100)
    {
        match.server.Run(resources, static resources => GetTank(1).GiveResources(resources));
        match.Advance(seconds: 0.5);
    }

    private static void Use(TankMatch match) => match.clients[0].Run(static () => GetTank(1).UseAbility());

    /// <summary>The user and the third player are one team, and the second stands between them. All have 60 of 100 health.</summary>
    [TestCase(team, "GiveHealth     healthAmount=20", "80 0 6", "60 0 6", "80 0 6")]
    [TestCase(team, "HealthOverTime totalHealth=25", "85 0 6", "60 0 6", "85 0 6")]
    [TestCase(team, "GiveShield     shieldAmount=30", "60 30 6", "60 0 6", "60 30 6")]
    [TestCase(team, "Damage         damageAmount=10", "60 0 6", "60 0 6", "60 0 6")]
    [TestCase(near, "Damage         damageAmount=10", "60 0 6", "50 0 6", "60 0 6")]
    [TestCase(near, "DamageOverTime totalDamage=25", "60 0 6", "35 0 6", "60 0 6")]
    [TestCase(nearAndOwn, "AbsorbHealthOverTime totalAbsorbAmount=10", "70 0 6", "50 0 6", "60 0 6")]
    [TestCase(nearAndOwn, "AbsorbHealthOverTime totalAbsorbAmount=10 healTeam=true", "70 0 6", "50 0 6", "70 0 6")]
    [TestCase(team, "BuffBurst      buff=Slow playerType=Teammates", "60 0 3", "60 0 6", "60 0 3")]
    [TestCase(nearAndOwn, "BuffBurst      buff=Slow playerType=Enemy", "60 0 6", "60 0 3", "60 0 6")]
    [TestCase(near, "BuffOverTime   buff=Slow playerType=Enemy", "60 0 6", "60 0 6", "60 0 6")]
    public void ANodeActsOnTheTanksOfItsProvider(string provider, string node, string own, string foe, string mate)
    {
        using var match = Begin($"{provider}\n  + TankAbilityNode{node}", clients: 3);
        match.server.Run(static () =>
        {
            Assert.That(GetPlayer(3).team == GetPlayer(1).team);
            for (int number = 1; number <= 3; number++)
                GetTank(number).Damage(default, 50, predicted: false);
        });
        Charge(match);
        Use(match);
        match.Advance(seconds: 2);
        foreach (var peer in (Peer[])[match.server, .. match.clients])
            Assert.That(
                peer.Run(static () => string.Join(", ", new[] { 1, 2, 3 }.Select(static number => Describe(GetTank(number))))),
                Is.EqualTo($"{own}, {foe}, {mate}"),
                peer.name
            );
    }

    private static string Describe(PlayerTank tank) => $"{tank.health} {tank.overshield} {tank.stats.maxVelocity}";

    [Test]
    public void EverybodySeesAnAbilityBeginAndEnd()
    {
        using var match = Begin();
        Charge(match);
        Use(match);
        match.Advance(seconds: 0.5);
        foreach (var peer in (Peer[])[match.server, .. match.clients])
            Assert.That(peer.Run(static () => GetTank(1).usingAbility), peer.name);
        match.Advance(seconds: 1);
        foreach (var peer in (Peer[])[match.server, .. match.clients])
            Assert.That(peer.Run(static () => (GetTank(1).usingAbility, GetTank(1).normalizedAbilityResources)), Is.EqualTo((false, 0f)));
    }

    [Test]
    public void ARunningAbilityIsNotCharged()
    {
        using var match = Begin(delay: 0);
        Charge(match);
        Use(match);
        Charge(match, 60);
        Assert.That(match.clients[0].Run(static () => GetTank(1).normalizedAbilityResources), Is.EqualTo(0));
        match.Advance(seconds: 1);
        Charge(match, 60);
        Assert.That(match.clients[0].Run(static () => GetTank(1).normalizedAbilityResources), Is.EqualTo(0.6f));
        Charge(match, 60);
        Assert.That(match.clients[0].Run(static () => GetTank(1).normalizedAbilityResources), Is.EqualTo(1));
    }

    /// <summary>The owner has begun to use it when the server's refusal arrives.</summary>
    [Test]
    public void ARefusedUseCostsNothing()
    {
        using var match = Begin();
        Charge(match);
        match.server.Run(static () => GetTank(1).LevelUp());
        Use(match);
        match.Advance(seconds: 1.5);
        Assert.That(match.clients[0].Run(static () => GetTank(1).canUseAbility));
    }

    [Test]
    public void AChangedClientUsesOnlyWhatItHasPaidFor()
    {
        using var match = Begin(delay: 0);
        int uses = 0;
        bool wasInUse = false;
        for (int frame = 0; frame < 200; frame++)
        {
            if (frame == 50)
                match.server.Run(static () => GetTank(1).GiveResources(100));
            match.clients[0].Run(static () => RequestAbility(Driver.tank!));
            match.Advance(frames: 1);
            bool isInUse = match.server.Run(static () => GetTank(1).usingAbility);
            uses += isInUse && !wasInUse ? 1 : 0;
            wasInUse = isInUse;
        }
        Assert.That(uses, Is.EqualTo(1));
    }

    private static void RequestAbility(PlayerTank tank) =>
        (
            (NetworkWorldIdMessageHandlerDelayed<EmptyRequest>)
                typeof(PlayerTank).GetField("_useAbilityRequestHandler", BindingFlags.NonPublic | BindingFlags.Instance)!.GetValue(tank)!
        ).QueueMessage();

    [Test]
    public void AnInvisibleTankIsSeenAgainWhenTheAbilityEnds()
    {
        using var match = Begin("+ TankAbilityPlayerProviderSolo\n  + TankAbilityNodeInvisibility");
        Charge(match);
        Use(match);
        match.Advance(seconds: 0.6);
        Assert.That(match.clients[1].Run(static () => GetTank(1).invisible));
        match.Advance(seconds: 1);
        Assert.That(match.clients[1].Run(static () => GetTank(1).invisible), Is.False);
    }

    [TestCase("TankOwner", "Player 1")]
    [TestCase("[TankEnemy, TankTeammate]", "Player 2 Player 3")]
    public void AnAbilityLaunchesItemsAtTheChosenTanks(string flags, string tanks)
    {
        using var match = Begin(
            $"{nearAndOwn.Replace("2.5", "9")}\n  + TankAbilityNodeCreateTankSpawnedItem  tankSpawnedItemTemplate=Dart  teamFlags={flags}",
            clients: 3
        );
        Charge(match);
        match.server.Run(static () =>
        {
            for (int number = 1; number <= 3; number++)
                GetTank(number).transform.rotation = Euler.AboutZ(90);
        });
        Use(match);
        string found = "";
        for (int frame = 0; frame < 10 && found == ""; frame++)
        {
            match.Advance(frames: 1);
            found = match.server.Run(static () =>
                string.Join(" ", GunMatch.GetShots().Where(static shot => shot.isActive).Select(FindTank).Order())
            );
        }
        Assert.That(found, Is.EqualTo(tanks));
    }

    /// <summary>The tank from which the shot of the first player flies to the left, along the hull.</summary>
    private static string FindTank(Projectile shot)
    {
        Assert.That((shot.player == GetPlayer(1), shot.velocity.X), Is.EqualTo((true, -4f)));
        return Enumerable
            .Range(1, 3)
            .Select(static number => "Player " + number)
            .MinBy(name => Vector2.Distance(GetTank(name).localPosition, shot.transform.position.AsVector2()))!;
    }

    [Test]
    public void WhoComesWhileAnAbilityRunsSeesItAndWhoseItIs()
    {
        using var match = Begin(
            """
            + TankAbilityPlayerProviderSolo
              + TankAbilityNodeSetTeamObjectsActive  teammateObjects=[Sheet]  enemyObjects=[Motes]
              Sheet
              Motes
            """,
            clients: 1,
            seconds: 6
        );
        Charge(match);
        Use(match);
        match.JoinWithTank();
        Assert.That(match.clients[1].Run(static () => (GetTank(1).usingAbility, GetShownObjects())), Is.EqualTo((true, "Motes")));
        Assert.That(match.clients[0].Run(static () => GetShownObjects()), Is.EqualTo("Sheet"));
        match.Advance(seconds: 4);
        Assert.That(match.clients[1].Run(static () => GetTank(1).usingAbility), Is.False);
    }

    /// <summary>As this peer's camera draws the ability.</summary>
    private static string GetShownObjects()
    {
        var abilities = new List<TankAbilityNodeSetTeamObjectsActive>();
        Scenes.FindAll(abilities);
        abilities[0].OnPlayerControllerBeginRender(TankPlayerController.localPlayerController!);
        return string.Join(
            " ",
            abilities[0]
                .teammateObjects.Concat(abilities[0].enemyObjects)
                .Where(static part => part.activeInHierarchy)
                .Select(static part => part.name)
        );
    }

    [Test]
    public void AnAbilityEndsWhenItsUserLeavesTheMatch()
    {
        using var match = Begin(seconds: 10);
        Charge(match);
        Use(match);
        match.Advance(seconds: 0.5);
        foreach (var peer in (Peer[])[match.server, match.clients[1]])
            peer.Run(static () =>
            {
                _left = GetTank(1);
            });
        match.server.Run(static () => NetworkTransportManager.instance.Disconnect(GetPlayer(1).id.owner!, "Test"));
        match.Advance(seconds: 1);
        foreach (var peer in (Peer[])[match.server, match.clients[1]])
            Assert.That(peer.Run(static () => _left!.usingAbility), Is.False, peer.name);
    }

    private static PlayerTank? _left;

    [Test]
    public void WhoeverChangesTheTeamLosesTheBuff()
    {
        using var match = Begin(nearAndOwn + "\n  + TankAbilityNodeBuffOverTime  buff=Slow  playerType=Enemy");
        Charge(match);
        Use(match);
        match.Advance(seconds: 0.6);
        match.server.Run(static () =>
        {
            Assert.That(GetTank(2).activeBuffs, Is.EqualTo(1));
            Assert.That(GetPlayer(2).JoinTeam(GetPlayer(1).team));
        });
        match.Advance(seconds: 1);
        Assert.That(match.server.Run(static () => GetTank(2).activeBuffs), Is.Zero);
    }
}
