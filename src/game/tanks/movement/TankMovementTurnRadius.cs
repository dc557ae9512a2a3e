using System.Numerics;

namespace Game;

/// <summary>Drives along circles like a car, and so it cannot turn while it stands.</summary>
public sealed class TankMovementTurnRadius : TankMovementWithSlippage
{
    public Settings.TurnRadius turnRadiusSettings = null!;

    /// <summary>Where the axles are, along the tank.</summary>
    public float backWheelPosition = -0.5f;
    public float frontWheelPosition = 0.5f;

    private protected override Settings.Slippage slippage => turnRadiusSettings;

    private protected override Vector2 RollOut(float deltaTime)
    {
        var way = velocity * deltaTime;
        SetVelocity(Decelerate(forwardVelocity, deltaTime), deltaTime);
        return way;
    }

    private protected override Vector2 Drive(Vector2 direction, float deltaTime)
    {
        float drift = GetDrift(deltaTime),
            forward = Accelerate(forwardVelocity, 1, deltaTime);
        velocity = right * drift + heading * forward;

        float angle = GetAngle(direction),
            steering = turnRadiusSettings.turnAngleMappingCurve.Evaluate(angle);
        if (Maths.Approximately(steering, 0))
            return velocity * deltaTime;
        float radius = (frontWheelPosition - backWheelPosition) / MathF.Tan(steering * (MathF.PI / 180));
        float fullTurn = deltaTime * forward / (2 * MathF.PI * radius) * 360,
            turn = MathF.Min(fullTurn, angle);
        if (Maths.Approximately(turn, 0))
            return velocity * deltaTime;
        var curve = TurnAround(radius, turn, GetSide(direction));
        // A long step goes straight on once it faces its way. Cut short, it would be much shorter than one that needs no turn at
        // all, and rounding would choose between the two, differently on owner and server.
        return curve + (heading * forward * (1 - turn / fullTurn) + right * drift) * deltaTime;
    }

    /// <summary>
    /// Returns the way that the tank's middle makes when the tank turns about a point beside its rear axle. On a way that is
    /// almost straight that point is farther away than numbers are exact, so it is not asked where it lies.
    /// </summary>
    private Vector2 TurnAround(float radius, float degrees, float side)
    {
        var before = heading;
        Turn(side * degrees);
        float chord = 2 * radius * MathF.Sin(degrees / 2 * (MathF.PI / 180));
        return Maths.Normalize(before + heading) * chord + (before - heading) * backWheelPosition;
    }

    protected override void OnEditorDraw()
    {
        EditorView.space = sceneObject.transform.worldMatrix;
        EditorView.color = new(0, 0, 1);
        EditorView.DrawSphere(new(0, frontWheelPosition, 0), 0.1f);
        EditorView.color = new(0, 1, 0);
        EditorView.DrawSphere(new(0, backWheelPosition, 0), 0.1f);
    }
}
