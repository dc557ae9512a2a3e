using System.Numerics;

namespace Game.TankComponents;

/// <summary>
/// A player's tank gains a level: it flashes between its old size and a growing one, then has its new size. The sequence runs by
/// the clock, so that it ends at the same moment on all peers, even if a client hears of it late.
/// </summary>
internal sealed class TankLevelUpSequence(PlayerTank tank, TankLook look)
{
    private const float flashInterval = 0.2f;
    private const float restDuration = 0.2f;
    private const float largestScale = 1.1f; // relative to the new size

    public bool isOver => time >= growthEndTime + restDuration;

    private float time => (float)(Time.time - _beginTime);
    private float growthEndTime => Math.Max(tank.levelUpDuration - restDuration, flashInterval);

    private double _beginTime;
    private bool _announced; // the start was announced, but not the end yet

    /// <param name="lateness">Seconds since the level-up started.</param>
    public Steps Run(float lateness)
    {
        _beginTime = Time.time - lateness;
        _announced = true;
        tank.OnLevelUpStarted();
        var oldScale = look.scale;
        tank.ReachNextLevel(lateness);
        look.ShowScale(oldScale);
        while (time < flashInterval)
            yield return Wait.Frame;
        bool old = false;
        for (float nextFlash = 0; time < growthEndTime; )
        {
            if (time >= nextFlash)
            {
                look.ShowScale(old ? oldScale : GetGrowingScale(oldScale));
                old = !old;
                nextFlash = time + flashInterval;
            }
            yield return Wait.Frame;
        }
        AnnounceEnd();
        while (!isOver)
            yield return Wait.Frame;
        tank.EndLevelUp();
    }

    /// <summary>Called when the tank is removed, perhaps in the middle of its level-up.</summary>
    public void Clear()
    {
        if (_announced)
            AnnounceEnd();
    }

    private void AnnounceEnd()
    {
        _announced = false;
        tank.OnLevelUpEnded();
    }

    private Vector3 GetGrowingScale(Vector3 oldScale) =>
        Vector3.Lerp(look.scale * largestScale, oldScale, Math.Clamp((growthEndTime - time) / tank.levelUpDuration, 0, 1));
}
