namespace Game;

/// <summary>Lets all peers make the same random choices, by a seed that travels in the owner's state. The game does not use it.</summary>
public sealed class RandomObjectCollection
{
    private byte _randomSeed;

    /// <summary>Equal on all peers.</summary>
    public RandomGenerator random { get; private set; } = null!;

    public RandomObjectCollection() => Seed((byte)Random.Range(0, byte.MaxValue));

    public void SerializeNetworkState(BitWriter writer) => writer.Write(_randomSeed);

    public void DeserializeNetworkState(BitReader reader) => Seed(reader.ReadByte());

    private void Seed(byte seed)
    {
        _randomSeed = seed;
        random = new(seed);
    }
}

/// <summary>Marks an area that affects tanks. It does nothing by itself, and no arena has one.</summary>
public sealed class TankAffectorArea : Component;
