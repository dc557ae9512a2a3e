/*
 * Writes strings and user IDs through the string registry and reads them back from the same
 * buffer, so one registry plays both sender and receiver. Each case starts with a fresh registry,
 * because what was sent before changes the number of bits.
 */
namespace Tests.OfNetwork;

public class RegistryTests
{
    private const string longName = "Thirty-one letters and no more.";

    private readonly NetworkTransportConnection _connection = new(peer: null!, userId: null, displayName: null);
    private readonly BitWriter _writer = new(256);

    [SetUp]
    public void Open()
    {
        NetworkWorldStringRegistry.OnNetworkWorldCreated();
        _writer.Clear();
    }

    [TearDown]
    public void Close() => NetworkWorldStringRegistry.OnNetworkWorldDestroyed();

    /// <summary>
    /// At most 32 characters arrive. The turtle takes two, so after 31 letters it is left out
    /// whole.
    /// </summary>
    [TestCase(null, null, 0), TestCase("", "", 1), TestCase("Żółw", "Żółw", 5), TestCase("Ann\0gate", "Ann", 4)]
    [TestCase(longName + "ab", longName + "a", 33), TestCase(longName + "🐢", longName, 32, TestName = "no half characters")]
    public void ANameIsSentOnceAndTruncated(string? name, string? arrives, int characters)
    {
        for (var time = 0; time < 2; time++)
            NetworkWorldStringRegistry.WriteString(_writer, _connection, valueId: 7, name);
        // First a flag bit and 16 bits per character including the terminator, then a single bit
        // for the repetition: "Żółw" takes 1 + 5 * 16 + 1 = 82.
        Assert.That(_writer.bitIndex, Is.EqualTo(1 + characters * 16 + 1));
        var reader = new BitReader(_writer.buffer);
        for (var time = 0; time < 2; time++)
            Assert.That(NetworkWorldStringRegistry.ReadString(reader, valueId: 7), Is.EqualTo(arrives));
    }

    /// <summary>
    /// One bit, and 64 more if there is an ID. It travels as a hexadecimal number, so leading zeros
    /// are lost.
    /// </summary>
    [TestCase(null, "0", 1), TestCase("", "0", 1), TestCase("00A1", "A1", 65), TestCase("FEDCBA9876543210", "FEDCBA9876543210", 65)]
    public void AUserIdIsSentAsANumber(string? userId, string arrives, int bits)
    {
        NetworkWorldStringRegistry.WriteUserId(_writer, _connection, valueId: 7, userId);
        Assert.That(_writer.bitIndex, Is.EqualTo(bits));
        Assert.That(NetworkWorldStringRegistry.ReadUserId(new BitReader(_writer.buffer), valueId: 7), Is.EqualTo(arrives));
    }
}
