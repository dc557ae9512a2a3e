using System.Numerics;

namespace Game;

/// <summary>Wheeled movement: drives in arcs like a car, and cannot turn while standing.</summary>
public sealed class TankMovementTurnRadius : TankMovementWithSlippage
{
    public Settings.TurnRadius turnRadiusSettings = null!;

    /// <summary>Position of the rear axle along the tank.</summary>
    public float backWheelPosition = -0.5f;

    /// <summary>Position of the front axle along the tank.</summary>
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
        float radius = (frontWheelPosition - backWheelPosition) / MathF.Tan(float.DegreesToRadians(steering));
        float fullTurn = deltaTime * forward / (2 * MathF.PI * radius) * 360,
            turn = MathF.Min(fullTurn, angle);
        if (Maths.Approximately(turn, 0))
            return velocity * deltaTime;
        var curve = TurnAround(radius, turn, GetSide(direction));
        // After the turn, the rest of the step goes straight on. Without it, rounding could make the owner's prediction and the
        // server end at different positions.
        return curve + (heading * forward * (1 - turn / fullTurn) + right * drift) * deltaTime;
    }

    /// <summary>
    /// Rotates the tank around a point beside its rear axle, and returns how far its centre moves. It avoids calculating that
    /// point, which is too far away for float precision when the tank drives almost straight.
    /// </summary>
    private Vector2 TurnAround(float radius, float degrees, float side)
    {
        var before = heading;
        Turn(side * degrees);
        float chord = 2 * radius * MathF.Sin(float.DegreesToRadians(degrees / 2));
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
