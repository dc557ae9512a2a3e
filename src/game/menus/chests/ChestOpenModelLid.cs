using System.Numerics;

namespace Game;

/// <summary>How a chest opens.</summary>
public abstract class ChestOpenModelLid : Component
{
    public virtual void Open() { }
}

/// <summary>The lid turns about its hinge.</summary>
public sealed class ChestOpenModelLidRotate : ChestOpenModelLid
{
    public Transform lid = null!;

    /// <summary>Degrees about x, y and z.</summary>
    public Vector3 openRotation;
    public float openDuration;

    public override void Open() => Tweening.LocalRotationTo(lid, openDuration, openRotation, easeFunction: TweenEasing.Bounce.EaseOut);
}

/// <summary>The parts of the lid slide away.</summary>
public sealed class ChestOpenModelLidSlide : ChestOpenModelLid
{
    public SlideLidSettings[] lids = [];
    public float openDuration;

    public override void Open()
    {
        foreach (var part in lids)
            Tweening.LocalPositionTo(part.lid, openDuration, part.openPosition, easeFunction: TweenEasing.Bounce.EaseOut);
    }

    public sealed class SlideLidSettings
    {
        public Transform lid = null!;
        public Vector3 openPosition;
    }
}
