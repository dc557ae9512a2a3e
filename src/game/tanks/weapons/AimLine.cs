using System.Numerics;

namespace Game;

/// <summary>The dots ahead of a muzzle. Those behind a wall that stops the shots are hidden.</summary>
[CallOrder(late: 70)] // after the tank and its turret
public sealed class AimLine : Component
{
    private static readonly Hit[] _hits = new Hit[8];

    /// <summary>The template of what the muzzle fires.</summary>
    internal TankSpawnedItem? shot;

    protected override void OnLateUpdate()
    {
        float reach = FindWall(length: transform.GetChild(transform.childCount - 1).localPosition.Y);
        for (int i = 0; i < transform.childCount; i++)
        {
            var dot = transform.GetChild(i);
            dot.sceneObject.SetActive(dot.localPosition.Y < reach);
        }
    }

    private float FindWall(float length)
    {
        var muzzle = transform.position;
        int count = Physics.RayCast(muzzle.AsVector2(), transform.up.AsVector2(), length, ProjectileSweep.wallCollisionMask, _hits);
        for (int i = 0; i < count; i++)
            if (shot?.IsStoppedBy(_hits[i].collider, muzzle.Z) == true)
                return _hits[i].distance;
        return float.PositiveInfinity;
    }
}
