using System.Numerics;
using Game;
using Tests.OfPlayers;

namespace Tests.OfTanks;

/// <summary>Drives this peer's own tank, as the test says or at random.</summary>
[CallOrder(update: -90)]
public sealed class Driver : Component
{
    public static Driver instance => _instance != null ? _instance : _instance = new SceneObject("Driver").AddComponent<Driver>();

    private static Driver? _instance;

    public Vector2 move;
    public Vector2 aim;
    public bool fires;

    /// <summary>Drives at random within this distance of the centre; 0 uses <see cref="move"/> as the test sets it.</summary>
    public float roams;

    public static PlayerTank? tank => PlayerTank.GetTankForReference(PlayerMatch.localPlayer.tank.tankId);

    private readonly RandomGenerator _random = new(7);
    private double _nextTurn;

    protected internal override void OnUpdate()
    {
        if (tank is not { } driven)
            return;
        if (roams > 0)
            Roam(driven.localPosition);
        if (move != default)
            driven.AddMoveInput(move);
        if (aim != default)
            driven.AddAimInput(aim);
        driven.SetFiringInput(fires);
    }

    private void Roam(Vector2 place)
    {
        if (_nextTurn > Time.time)
            return;
        _nextTurn = Time.time + _random.Range(0.1f, 0.9f);
        float angle = _random.Range(0, MathF.Tau);
        move =
            _random.Value() < 0.15f ? default
            : place.Length() > roams ? -Vector2.Normalize(place)
            : new(MathF.Sin(angle), MathF.Cos(angle));
    }
}
