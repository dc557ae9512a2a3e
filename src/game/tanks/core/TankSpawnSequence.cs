/*
 * Runs a tank's spawn animation as a coroutine that takes its phase from the time since
 * _beginTime, not from counted frames. Run lets the capsule fall until spawnFallDuration, keeps it
 * closed until openTime, and moves the tank with the capsule's placeholder until duration. Then it
 * puts the tank on the floor and tells it that the sequence is over. WriteTime and ReadTime carry
 * the time between peers, and Clear removes the capsule if the sequence is cut short.
 */
using System.Numerics;

namespace Game.TankComponents;

/// <summary>Spawns a tank: a capsule falls, lands and opens, and the tank scales up out of it.</summary>
internal sealed class TankSpawnSequence(Tank tank, TankLook look)
{
    private const int stepsPerSecond = 60; // resolution of the time on the network

    /// <summary>Seconds since the sequence started.</summary>
    public float time
    {
        get => NetworkTime.now - _beginTime;
        // Stores the start, so the time goes on by itself with the network clock. Setting 1.5 puts
        // the start 1.5 seconds before now.
        set => _beginTime = NetworkTime.now - value;
    }

    private NetworkTime _beginTime;
    private TankSpawnCapsuleEffect? _capsuleEffect;

    public bool isOver => time >= duration;

    private float openTime => tank.spawnFallDuration + tank.spawnOpenDelay;
    private float duration => openTime + tank.spawnOpenDuration;
    /// <summary>
    /// Enough bits for the number of steps in the whole sequence: 2 seconds are 120 steps, which
    /// need 7 bits. Writer and reader both derive it from the tank's durations, so these must agree
    /// on both peers.
    /// </summary>
    private int timeBits => BitUtilities.GetBitsForValue(Maths.RoundToInt(duration * stepsPerSecond));

    public void WriteTime(BitWriter writer) => writer.Write(time, duration, timeBits, writeSign: false);

    /// <summary>
    /// The delay of the message is added, so that the receiver does not lag behind the sender. If
    /// the sum passes the end, Run skips its loops and finishes at once.
    /// </summary>
    public void ReadTime(BitReader reader, float messageDelay) =>
        time = reader.ReadFloat(duration, timeBits, readSign: false) + messageDelay;

    /// <summary>Starts at the current time, as a client may join in the middle.</summary>
    public Steps Run()
    {
        CreateCapsule();
        look.isInClosedCapsule = true;
        // From h = a * t * t / 2, so that a fall from rest takes exactly spawnFallDuration. A
        // height of 10 in 0.5 seconds gives 80, and after 0.25 seconds the capsule has fallen 2.5
        // and is at 7.5.
        float acceleration = 2 * tank.spawnHeight / (tank.spawnFallDuration * tank.spawnFallDuration);
        while (time < tank.spawnFallDuration)
        {
            PlaceCapsule(tank.spawnHeight - acceleration * time * time / 2);
            yield return Wait.Frame;
        }
        // The last frame of the loop was still above the floor. This also places the capsule if
        // the fall was already over at the start.
        PlaceCapsule(height: 0);
        _capsuleEffect?.Open();
        while (time < openTime)
            yield return Wait.Frame;
        look.isInClosedCapsule = false;
        while (time < duration)
        {
            PlaceInCapsule();
            yield return Wait.Frame;
        }
        PlaceOnFloor();
        // Only lets go of the effect, so that a later Clear does not deactivate it.
        _capsuleEffect = null;
        tank.OnSpawnSequenceEnded();
    }

    /// <summary>Called when the tank is removed before it has spawned.</summary>
    public void Clear()
    {
        _capsuleEffect?.recycler.DeactivateObject(_capsuleEffect);
        _capsuleEffect = null;
    }

    private void CreateCapsule()
    {
        var effects = EffectsManager.instance;
        // Without an effect the field stays null, and the sequence keeps its timing but shows no
        // capsule.
        _capsuleEffect = (TankSpawnCapsuleEffect?)effects.CreateEffect(effects.GetEffectId(tank.capsuleEffect), tank.transform.position);
        if (_capsuleEffect != null)
            _capsuleEffect.player = tank.GetSpawnBallPlayer();
    }

    private void PlaceCapsule(float height)
    {
        // Up is towards negative Z, so a positive height lifts the capsule above the tank.
        if (_capsuleEffect != null)
            _capsuleEffect.transform.position = tank.transform.position - Vector3.UnitZ * height;
    }

    /// <summary>Places the tank in the opening capsule.</summary>
    public void PlaceInCapsule()
    {
        if (_capsuleEffect?.tankPlaceholder is not { } placeholder || look.avatar == null)
            return;
        var avatar = look.avatar.transform;
        avatar.position = placeholder.position;
        avatar.rotation = placeholder.rotation;
        // Multiplied by the tank's own scale, so that it reaches its normal size when the
        // placeholder's scale is 1.
        avatar.localScale = look.scale * placeholder.localScale;
    }

    private void PlaceOnFloor()
    {
        if (look.avatar == null)
            return;
        var avatar = look.avatar.transform;
        avatar.localPosition = default;
        avatar.localRotation = Quaternion.Identity;
        avatar.localScale = look.scale;
    }
}
