using System.Numerics;

namespace Game.TankComponents;

/// <summary>How a tank comes into the match: a capsule falls, rests and opens, and the tank grows out of it.</summary>
internal sealed class TankSpawnSequence(Tank tank)
{
    private const int stepsPerSecond = 60;      // in which the time travels

    /// <summary>Seconds since it began.</summary>
    public float time;

    private float duration => tank.spawnFallDuration + tank.spawnOpenDelay + tank.spawnOpenDuration;
    private int timeBits => BitUtilities.GetBitsForValue(Maths.RoundToInt(duration * stepsPerSecond));

    public void WriteTime(BitWriter writer) => writer.Write(time, duration, timeBits, writeSign: false);
    public void ReadTime(BitReader reader, float messageDelay) => time = reader.ReadFloat(duration, timeBits, readSign: false) + messageDelay;

    public void Clear() { }

    /// <summary>Each peer goes on from the time that has passed already.</summary>
    public Steps Run()
    {
        ShowAvatar(false);
        while (time < tank.spawnFallDuration + tank.spawnOpenDelay)
        {
            yield return Wait.Frame;
            time += Time.deltaTime;
        }
        ShowAvatar(true);
        var scale = tank.avatar?.transform.localScale ?? Vector3.One;
        while (time < duration)
        {
            yield return Wait.Frame;
            time += Time.deltaTime;
        }
        if (tank.avatar != null) tank.avatar.transform.localScale = scale;
        tank.OnSpawnSequenceEnded();
    }

    private void ShowAvatar(bool visible)
    {
        if (tank.avatar != null) tank.avatar.invisible = !visible || tank.invisible;
    }
}
