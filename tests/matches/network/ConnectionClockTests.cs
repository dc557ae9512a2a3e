/*
 * Tests how a clock derives the age of messages from their stamps and from ping replies. The clock
 * under test reads _now, which the tests move by hand in milliseconds, and reports corrections in
 * seconds to a callback that sums them in _behind. Some tests use a second clock, three hours
 * ahead, as the server.
 */
namespace Tests.OfNetwork;

public class ConnectionClockTests
{
    private const long hours = 3 * 60 * 60 * 1000;

    /// <summary>
    /// Begin does not reset this, so tests must reckon from its current value.
    /// </summary>
    private long _now = 1000;
    private double _behind;
    private ConnectionClock _clock = null!;

    [SetUp]
    public void Begin()
    {
        _behind = 0;
        _clock = new(() => _now, seconds => _behind += seconds);
    }

    [Test]
    public void MessageAgeIsIndependentOfTheClockOffset()
    {
        var server = new ConnectionClock(() => _now + hours);
        _clock.OnPingAnswered(roundTrip: 100, difference: hours + 5);
        var stamp = server.stamp;
        // The 60 ms that pass and the 5 ms beyond the three hours make 65; the hours themselves
        // cancel out.
        _now += 60;
        Assert.That(_clock.GetAge(stamp), Is.EqualTo(65));
    }

    /// <summary>What a client derives from their age, such as the end of a tournament, would stay wrong.</summary>
    [Test]
    public void EarlierMessagesAreSetRightWhenTheyProveToBeOlder()
    {
        var server = new ConnectionClock(() => _now + hours);
        int first = server.stamp;
        _now += 1000;
        int second = server.stamp;
        _now += 500;
        Assert.That((_clock.GetAge(first), _behind), Is.EqualTo((0, 0)), "nothing is known yet");
        Assert.That((_clock.GetAge(second), _behind), Is.EqualTo((0, 1)), "sent a second later");
        Assert.That(_clock.GetAge(first), Is.EqualTo(1000));
        _clock.OnPingAnswered(roundTrip: 300, difference: hours + 100);
        // 500 ms have passed since the second message and the reply adds 100. The correction grows
        // by the same 0.6 seconds.
        Assert.That((_clock.GetAge(second), _behind), Is.EqualTo((600, 1.6)));
        _clock.OnPingAnswered(roundTrip: 20, difference: hours);
        Assert.That(
            (_clock.GetAge(second), _behind),
            Is.EqualTo((500, 1.6)),
            "later replies are for later messages, so that nothing leaps"
        );
    }

    [Test]
    public void AFalsePingReplyMovesTheClockBackByHalfItsRoundTripAtMost()
    {
        _clock.GetAge((int)_now);
        // Half of 20 ms is the 0.01 seconds expected below.
        _clock.OnPingAnswered(roundTrip: 20, difference: -hours);
        Assert.That(_behind, Is.EqualTo(-0.01));
    }

    [Test]
    public void TheFastestPingSetsTheClockOffset()
    {
        _clock.OnPingAnswered(roundTrip: 20, difference: 1000);
        _clock.OnPingAnswered(roundTrip: 200, difference: 1080);
        Assert.That(_clock.GetAge((int)_now), Is.EqualTo(1000), "the slow answer may be wrong by 100 ms");
        // Half the round trip is the possible error: 1080 may be 980 and so agrees with 1000, but
        // 9000 is at least 8900.
        _clock.OnPingAnswered(roundTrip: 200, difference: 9000);
        Assert.That(_clock.GetAge((int)_now), Is.EqualTo(9000), "no delay explains this");
    }

    [Test]
    public void ReliableMessagesNeverCountAsOlderThanTheOneBefore()
    {
        var last = double.NegativeInfinity;
        foreach (
            var (now, age) in new[]
            {
                (10.1, 0.1f),
                (10.1, 0.3f),
                (10.116, 0.117f),
                (10.133, 0.02f),
                (10.15, 0.5f),
                (86400.1, 0.1f),
                (86400.1, 0.2f),
            }
        )
        {
            // The second entry claims to be from 9.8, before the first at 10.0, so its age must be
            // cut to 0.1 or less.
            var created = now - _clock.KeepOrder(age, now);
            Assert.That(created, Is.GreaterThanOrEqualTo(last).And.LessThanOrEqualTo(now));
            last = created;
        }
    }
}
