/*
 * Drives a tank whose heading turns towards the input while it accelerates. Each step sets the
 * velocity from forward speed and fading drift, and returns velocity times step length as the
 * distance to move.
 */
using System.Numerics;

namespace Game;

/// <summary>Tracked movement: turns on the spot, and accelerates less while turning.</summary>
public sealed class TankMovementTreads : TankMovementWithSlippage
{
    public Settings.Treads treadSettings = null!;

    /// <summary>Distance between the treads.</summary>
    public float treadWidth = 1.3f;

    private protected override Settings.Slippage slippage => treadSettings;

    private protected override Vector2 RollOut(float deltaTime)
    {
        SetVelocity(Decelerate(forwardVelocity, deltaTime), deltaTime);
        return velocity * deltaTime;
    }

    private protected override Vector2 Drive(Vector2 direction, float deltaTime)
    {
        float force = treadSettings.turningVelocityRatioCurve.Evaluate(GetAngle(direction));
        SetVelocity(Accelerate(forwardVelocity, force, deltaTime), deltaTime);
        // A tread's path around the tank's centre is treadWidth * pi long. With force 0, speed 5,
        // 0.02 s and width 1.3 this turns about 8.8 degrees; force 1 turns none. Turning comes
        // last, so this step still moves along the old heading.
        Turn(GetSide(direction) * (1 - force) * deltaTime * maxVelocity / (treadWidth * MathF.PI) * 360);
        return velocity * deltaTime;
    }

    protected override void OnEditorDraw()
    {
        EditorView.space = sceneObject.transform.worldMatrix;
        EditorView.color = new(0, 0, 1);
        EditorView.DrawSphere(new(-treadWidth / 2, 0, 0), 0.1f);
        EditorView.color = new(0, 1, 0);
        EditorView.DrawSphere(new(treadWidth / 2, 0, 0), 0.1f);
    }
}
