using System.Numerics;
using Game;
using static Tests.OfPlayers.PlayerMatch;

namespace Tests.OfTanks;

/// <summary>Drives the local player's tank round its nearest enemy, and uses all that it has.</summary>
[CallOrder(update: -89)] // after the player's controller, which would overwrite the input
internal sealed class Brawler : Component
{
    private const float distance = 4;

    public static Brawler instance { get; private set; } = null!;

    private readonly List<PlayerTank> _tanks = [];
    private bool _rests;

    protected internal override void OnCreate() => instance = this;

    public void Begin(int tank)
    {
        _rests = false;
        localPlayer.tankSettings = Game.Settings.Tank.enabledTanks[tank];
    }

    public void Rest() => _rests = true;

    protected internal override void OnUpdate()
    {
        if (_rests || PlayerTank.GetTankForReference(localPlayer.tank.tankId) is not { } own)
            return;
        _tanks.Clear();
        Scenes.FindAll(_tanks);
        own.LevelUp();
        if (_tanks.Where(tank => tank != own).MinBy(tank => Vector2.Distance(tank.localPosition, own.localPosition)) is not { } enemy)
            return;
        var way = enemy.localPosition - own.localPosition;
        own.AddMoveInput(Maths.Normalize(way.Perpendicular() + way * (way.Length() - distance)));
        own.AddAimInput(way);
        own.SetFiringInput(Time.time % 1.5 > 0.2); // some guns fire when the trigger is released
        own.UseAbility();
    }
}
