using System.Numerics;
using Engine;
using Game;
using Utilities.Networking;
using Component = Engine.Component;

namespace Bench;

/// <summary>Forty tanks of all kinds that drive in circles on open floor, with the host's tank in their middle.</summary>
internal sealed class Crowd : Component
{
    public const int size = 40;

    private const int inRow = 8;
    private const int hostsPlace = 19;
    private const float circle = 1.5f;
    private static readonly Vector2 _middle = new(-3, -7);
    private static readonly Vector2 _spacing = new(3, 2.6f);

    /// <summary>The number of tanks on the host's screen.</summary>
    public static int inView =>
        Enumerable
            .Range(0, size)
            .Count(static number =>
                TankOf(number) is { } tank && Camera.main!.ToViewport(tank.transform.position) is { X: > 0 and < 1, Y: > 0 and < 1 }
            );

    public static void Gather()
    {
        Host();
        for (int i = 0; i < size; i++)
            Spawn(i);
        HideSpawnMenu();
        new SceneObject("Crowd").AddComponent<Crowd>();
    }

    /// <summary>Hosts a match in the whole arena.</summary>
    public static void Host()
    {
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetHostConfiguration(port: 0);
        Scenes.Load("Map_02");
        while (TankPlayer.playerCount == 0)
            Frame.Run(0);
        Redzone.Deactivate();
        for (int i = 0; i < 60; i++)
            Frame.Run(1 / 60.0); // until the host is asked where to drop in
    }

    protected internal override void OnUpdate()
    {
        var (sine, cosine) = MathF.SinCos((float)Time.time * 3);
        for (int i = 0; i < size; i++)
        {
            if (TankOf(i) is not { } tank)
                continue;
            tank.AddMoveInput(Vector2.Normalize(SpotOf(i) + new Vector2(sine, cosine) * circle - tank.localPosition));
            if (tank.health < tank.stats.maxHealth / 2)
                tank.CollectHealthPickup(tank.stats.maxHealth); // NPC tanks may shoot at them
        }
    }

    private static PlayerTank? TankOf(int number) => PlayerTank.GetTankForReference(TankPlayer.GetPlayer(number).tank.tankId);

    private static void Spawn(int number)
    {
        if (number > 0)
            App.IdlePlayers.Add();
        var player = TankPlayer.GetPlayer(number);
        var kinds = Game.Settings.Tank.enabledTanks;
        player.tankSettings = kinds[number % kinds.Count];
        player.SpawnTank(SpotOf(number).X, SpotOf(number).Y, force: true);
    }

    private static Vector2 SpotOf(int number)
    {
        int place = (hostsPlace + number) % size;
        return _middle + new Vector2(place % inRow - hostsPlace % inRow, place / inRow - hostsPlace / inRow) * _spacing;
    }

    /// <summary>Hides the menu, which otherwise waits for a click.</summary>
    public static void HideSpawnMenu()
    {
        var menus = new List<SpawnMenu>();
        Scenes.FindAll(menus);
        foreach (var menu in menus)
            menu.Hide();
    }
}
