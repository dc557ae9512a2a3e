/*
 * Checks small services of the engine one by one: events, a clock, random numbers, stored settings
 * and animation curves. StoredSettings, UtcClock and Random hold static state that outlives a
 * single call. The settings tests therefore open a temporary folder, set values and call Reset,
 * which empties the memory, so that a second Open shows what has reached the file.
 */
namespace Tests.OfEngine;

public sealed class ServiceTests : CallbackLogTest
{
    /// <summary>
    /// Two listeners, so that a raise has a list to go through.
    /// </summary>
    private static readonly Action<int> _silent = (Action<int>)(static _ => { }) + (static _ => { });

    private event Action<int>? onShot;

    [Test]
    public void AnEventReachesTheListenersItHadWhenRaised()
    {
        onShot += FailAndBringAnother;
        onShot += Second;
        // A listener is added while this raise runs. The delegate passed in is immutable, so the
        // newcomer is reached only by the next raise. The exception does not cost Second its turn.
        Events.Raise(onShot, 1);
        Assert.That(TakeLog(), Is.EqualTo("second 1"));
        ExpectError("Listener ServiceTests.FailAndBringAnother Failed: System.InvalidOperationException");

        onShot -= FailAndBringAnother;
        Events.Raise(onShot, 2);
        Assert.That(TakeLog(), Is.EqualTo("second 2 late 2"));

        // One raise before measuring, so that anything allocated only at first use does not count.
        Events.Raise(_silent, 3);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++)
            Events.Raise(_silent, i);
        Assert.That(GC.GetAllocatedBytesForCurrentThread() - before, Is.Zero);
    }

    private void FailAndBringAnother(int shot)
    {
        onShot += static shot => LogEvent("late " + shot);
        throw new InvalidOperationException();
    }

    private void Second(int shot) => LogEvent("second " + shot);

    [Test]
    public void AFollowedClockIsRightAfterTheComputerHasSlept()
    {
        var clocks = new ManualTime(); // its timestamps do not advance with its time
        UtcClock.system = clocks;
        var time = new DateTime(2026, 2, 1, 8, 0, 0, DateTimeKind.Utc);
        UtcClock.Follow(time);
        // Only the system time moves, so the clock has to take the 30 hours from there and not
        // from timestamps.
        clocks.Advance(TimeSpan.FromHours(30));
        Assert.That(UtcClock.now, Is.EqualTo(time.AddHours(30)));
        // 30 - 40 = -10 hours puts the system time before the followed moment. The clock must not
        // go back with it, but answer close to the time it was given.
        clocks.Advance(TimeSpan.FromHours(-40));
        Assert.That(UtcClock.now, Is.EqualTo(time).Within(1).Minutes, "somebody has set the computer's time back");
    }

    [Test]
    public void RandomNumbersAreTheSameOnEveryPeer()
    {
        var generator = new RandomGenerator(12345);
        // Fixed numbers pin down the algorithm itself; comparing two generators would still pass
        // after a change to it.
        Assert.That(
            new[] { generator.Range(0, 1000), generator.Range(0, 1000), generator.Range(0, 1000) },
            Is.EqualTo(new[] { 438, 357, 441 })
        );
        ulong state = generator.state;
        float value = generator.Value();
        generator.state = state;
        Assert.That(generator.Value(), Is.EqualTo(value));
    }

    [Test]
    public void SmallSeedsBeginWithDifferentNumbers()
    {
        var tenths = Enumerable.Range(0, 256).GroupBy(seed => (int)(new RandomGenerator((ulong)seed).Value() * 10));
        // 256 seeds in ten groups make 25.6 each on average. GroupBy leaves out empty groups, so
        // the number of groups is checked too.
        Assert.That(tenths.Select(seeds => seeds.Count()).ToList(), Has.Count.EqualTo(10).And.All.InRange(15, 35));
    }

    [Test]
    public void RandomIntegerRangesExcludeTheirMaximum()
    {
        var drawn = Enumerable.Range(0, 200).Select(_ => Random.Range(-1, 2)).ToHashSet();
        Assert.That(drawn, Is.EquivalentTo(new[] { -1, 0, 1 }));
        // Equal bounds give the bound itself, although a maximum is otherwise excluded.
        Assert.That(Random.Range(5, 5), Is.EqualTo(5));
    }

    [Test]
    public void StoredSettingsPersistAndADamagedFileIsKept()
    {
        var folder = Directory.CreateTempSubdirectory("skirmora").FullName;
        try
        {
            StoredSettings.Open(folder);
            StoredSettings.Set("Sound", 0.1f);
            StoredSettings.Set("Tank", 3);
            StoredSettings.Set("Name", "Zoë \"Z\"");
            StoredSettings.Delete("Tank");
            StoredSettings.Save();
            // Reset forgets the values in memory, so those compared below can only come from the
            // file.
            StoredSettings.Reset();
            Assert.That(StoredSettings.Has("Name"), Is.False);

            StoredSettings.Open(folder);
            Assert.That(
                (StoredSettings.GetFloat("Sound"), StoredSettings.GetInt("Tank", 7), StoredSettings.GetString("Name")),
                Is.EqualTo((0.1f, 7, "Zoë \"Z\""))
            );

            // The text breaks off, so it cannot be parsed. Opening must then start without
            // settings and move the file aside under another name.
            File.WriteAllText(Path.Combine(folder, "settings.json"), "{ \"Name\": ");
            StoredSettings.Reset();
            StoredSettings.Open(folder);
            Assert.That(StoredSettings.Has("Name"), Is.False);
            Assert.That(
                Directory.GetFiles(folder, "settings.json*").Select(Path.GetFileName),
                Is.EqualTo(new[] { "settings.json.damaged" })
            );
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>Whoever starts the game twice at its first start has one account all the same.</summary>
    [Test]
    public void TwoGamesOfOneProfileKeepEachOthersSettings()
    {
        var folder = Directory.CreateTempSubdirectory("skirmora").FullName;
        StoredSettings.Open(folder);
        StoredSettings.Set("Tank", 3);
        // The other game writes after this one has opened the folder, so this one has not yet seen
        // the secret, Sound or the other value of Tank.
        File.WriteAllText(Path.Combine(folder, "settings.json"), """{ "DeviceSecret": "the other game's", "Sound": "0.5", "Tank": "1" }""");
        // GetId must take up the secret now in the file instead of making one of its own.
        Assert.That(Device.GetId("backend"), Is.EqualTo(DerivedSecret.Make("the other game's", "backend")));
        StoredSettings.Reset();

        StoredSettings.Open(folder);
        // Sound comes from the other game, while Tank, set by both, keeps this game's 3. The test
        // never calls Save, so the merged values must be in the file by the end of Reset.
        Assert.That((StoredSettings.GetFloat("Sound"), StoredSettings.GetInt("Tank")), Is.EqualTo((0.5f, 3)));
        StoredSettings.Reset();
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>On Windows a virus scanner can have the file for a moment.</summary>
    [Test]
    public void SettingsThatCouldNotBeSavedAreSavedLater()
    {
        var folder = Directory.CreateTempSubdirectory("skirmora").FullName;
        // A folder of this name takes the place of a file that saving needs, so Save fails until
        // it is deleted.
        var obstacle = Directory.CreateDirectory(Path.Combine(folder, "settings.json.new"));
        StoredSettings.Open(folder);
        StoredSettings.Set("Tank", 3);
        StoredSettings.Save();
        obstacle.Delete();
        // The save is tried again while frames run, so each poll runs some. Polls come every 20 ms
        // for up to 10 seconds.
        Assert.That(
            () =>
            {
                RunFrames();
                return File.Exists(Path.Combine(folder, "settings.json"));
            },
            Is.True.After(10_000, 20)
        );
        StoredSettings.Reset();
        Directory.Delete(folder, recursive: true);
    }

    [TestCase(-1, 0), TestCase(0.5f, 5), TestCase(1, 10), TestCase(1.5f, 3.75f), TestCase(2, 8), TestCase(2.5f, 8), TestCase(9, 8)]
    public void ACurveRunsThroughItsKeysAndHoldsItsEnds(float time, float value)
    {
        // At 1.5 the cubic goes from 10 to 0 with slopes 0 and 10, which gives 5 + (0 - 10) / 8 =
        // 3.75. At 0.5 the result 5 needs a slope of 10 at the first key, so a slope left out
        // follows the line to the next key and is not zero. The two keys at time 2 make a jump,
        // where the later one wins.
        var curve = new AnimationCurve(new(0, 0), new(1, 10, slopeIn: 10, slopeOut: 0), new(2, 0, slopeIn: 10), new(2, 8));
        Assert.That(curve.Evaluate(time), Is.EqualTo(value).Within(1e-5f));
    }
}
