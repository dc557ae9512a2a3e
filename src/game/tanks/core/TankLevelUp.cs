using System.Numerics;

namespace Game.TankComponents;

/// <summary>
/// Levels a player's tank up: it flashes between its old size and a growing one, then has its new size. The sequence depends on the
/// clock only, so that it ends at the same moment on all peers, even if a client hears of it late.
/// </summary>
internal sealed class TankLevelUp(
    PlayerTank tank,
    TankLook look,
    NetworkWorldIdMessageHandlerDelayed<EmptyRequest> requestHandler,
    NetworkWorldIdMessageHandlerDelayed<LevelUpMessage> messageHandler
)
{
    private const float flashInterval = 0.2f;
    private const float restDuration = 0.2f;
    private const float largestScale = 1.1f; // relative to the new size

    /// <summary>Seconds, beside its ping, after which the owner takes its request for refused.</summary>
    private const float refusalDelay = 1;

    /// <summary>
    /// The clients that see the tank know that it is about to level up. Others that start to see it now will not hear of it.
    /// </summary>
    public bool isAnnounced => isPreparing && !messageHandler.hasQueuedMessages;

    /// <summary>What the owner sends now will arrive after the level-up has begun on the authority.</summary>
    public bool isTooLateForInput => isPreparing && NetworkTime.now - _requestTime >= PlayerTank.levelUpDelay;

    private bool isPreparing => tank.specialState == Tank.TankSpecialState.PreparingToLevel;
    private bool isOver => time >= growthEndTime + restDuration;
    private float time => NetworkTime.now - _beginTime;
    private float growthEndTime => Math.Max(tank.levelUpDuration - restDuration, flashInterval);

    private NetworkTime _requestTime;
    private NetworkTime _beginTime;
    private bool _started; // the start was reported, but not the end yet

    /// <summary>Called when the tank is added on this peer.</summary>
    public void Reset()
    {
        tank.levelUpParticle.OrNull()?.Stop();
        if (tank.levelUpIndicator != null)
            tank.levelUpIndicator.visible = false;
    }

    /// <summary>Called when the tank is removed, perhaps in the middle of its level-up.</summary>
    public void Clear()
    {
        if (_started)
            ReportEnd();
    }

    /// <summary>On the owner's client, which asks the authority, and on the authority. The caller has checked the cost.</summary>
    public void Prepare()
    {
        tank.specialState = Tank.TankSpecialState.PreparingToLevel;
        _requestTime = NetworkTime.now;
        if (tank.localAuthority)
        {
            messageHandler.QueueMessage();
            tank.StartRoutine(BeginLater());
        }
        else
            requestHandler.QueueMessage();
    }

    /// <summary>Called each frame on the owner's client. The authority does not reply to a request that it refuses.</summary>
    public void ForgetRefusedRequest()
    {
        float patience = refusalDelay + (tank.id.owner?.ping ?? 0) * 0.001f;
        if (isPreparing && !tank.localAuthority && NetworkTime.now - _requestTime > patience)
            tank.specialState = Tank.TankSpecialState.None;
    }

    private Steps BeginLater()
    {
        var beginTime = _requestTime + PlayerTank.levelUpDelay;
        while (NetworkTime.now < beginTime)
            yield return Wait.Frame;
        Begin(lateness: NetworkTime.now - beginTime);
    }

    /// <param name="lateness">Seconds since the level-up began on the authority.</param>
    public void Begin(float lateness)
    {
        if (tank.isActive) // the message may come when the tank is already gone
            tank.StartRoutine(Run(lateness));
    }

    private Steps Run(float lateness)
    {
        _beginTime = NetworkTime.now - lateness;
        _started = true;
        tank.OnLevelUpStarted();
        tank.levelUpIndicator.OrNull()?.Show();
        tank.levelUpParticle.OrNull()?.Play();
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
        ReportEnd();
        while (!isOver)
            yield return Wait.Frame;
        EndWhenDue();
    }

    private Vector3 GetGrowingScale(Vector3 oldScale) =>
        Vector3.Lerp(look.scale * largestScale, oldScale, Math.Clamp((growthEndTime - time) / tank.levelUpDuration, 0, 1));

    private void ReportEnd()
    {
        _started = false;
        tank.OnLevelUpEnded();
    }

    /// <summary>
    /// The routine ends late in the frame, but inputs that arrive earlier in the frame need a tank that can drive. So the authority
    /// calls this before it processes them, too.
    /// </summary>
    public void EndWhenDue()
    {
        if (!tank.leveling || !isOver)
            return;
        tank.specialState = Tank.TankSpecialState.None;
        look.ShowScale(look.scale);
        tank.levelUpParticle.OrNull()?.Stop();
        tank.levelUpIndicator.OrNull()?.Hide();
    }
}
