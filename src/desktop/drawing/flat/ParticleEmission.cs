namespace Desktop;

/// <summary>A particle's time of emission, and the number that seeds its random values.</summary>
internal readonly record struct EmittedParticle(double time, int number);

/// <summary>Computes which particles a system emitted in a span of time. It keeps no state.</summary>
internal static class ParticleEmission
{
    private const int numbersInCycle = 10000;

    public static void List(ParticleSystem system, double after, double until, List<EmittedParticle> into)
    {
        double begin = system.startTime + system.delay;
        until = Math.Min(until, system.stopTime);
        if (until < begin || double.IsInfinity(begin))
            return;
        float length = MathF.Max(0.001f, system.duration);
        int first = Math.Max(0, (int)((after - begin) / length)),
            last = system.loop ? (int)((until - begin) / length) : 0;
        for (int cycle = Math.Min(first, last); cycle <= last; cycle++)
        {
            double start = begin + cycle * (double)length;
            int number = cycle * numbersInCycle;
            if (start > after && start <= until)
                for (int i = 0; i < system.burst; i++)
                    into.Add(new(start, number + i));
            AddFlow(system, start, Math.Min(until, start + length), after, number + system.burst, into);
        }
    }

    private static void AddFlow(ParticleSystem system, double start, double end, double after, int number, List<EmittedParticle> into)
    {
        if (system.rate <= 0)
            return;
        for (int i = Math.Max(0, (int)((after - start) * system.rate) - 1); ; i++)
        {
            double time = start + (i + 0.5) / system.rate;
            if (time > end)
                return;
            if (time > after)
                into.Add(new(time, number + i));
        }
    }
}

/// <summary>The random numbers of one particle. The same seed always gives the same values.</summary>
internal struct ParticleRandom(int number)
{
    private uint _state = (uint)number * 747796405 + 2891336453;

    /// <summary>At least 0, less than 1.</summary>
    public float Next()
    {
        _state = _state * 747796405 + 2891336453;
        uint mixed = ((_state >> (int)((_state >> 28) + 4)) ^ _state) * 277803737;
        return ((mixed >> 22 ^ mixed) >> 8) * (1f / (1 << 24));
    }

    public float Between(FloatRange range) => range.min + (range.max - range.min) * Next();
}
