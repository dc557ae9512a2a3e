using System.Linq.Expressions;
using System.Reflection;
using LiteNetLib;

namespace Utilities.Networking;

/// <summary>
/// The library's sliding window of sent reliable packets that are not acknowledged yet, by sequence number. The library
/// has no method to retransmit a single packet, so this class sets its private fields by reflection. If a new library
/// version renames them, every test that connects fails.
/// </summary>
internal sealed class SendWindow
{
    public const int size = NetConstants.DefaultWindowSize;

    private static readonly FieldInfo _channels = typeof(NetPeer).GetField("_channels", BindingFlags.NonPublic | BindingFlags.Instance)!;
    private static readonly ParameterExpression _channelParameter = Expression.Parameter(typeof(object));
    private static readonly ParameterExpression _slotParameter = Expression.Parameter(typeof(int));
    private static readonly Func<object, int> _getOldest = CompileGetter("_localWindowStart");
    private static readonly Func<object, int> _getEnd = CompileGetter("_localSeqence");
    private static readonly Action<object, int> _markUnsent = CompileMarkUnsent();

    private readonly object _channel;

    private SendWindow(object channel) => _channel = channel;

    /// <summary>The first packet that is not acknowledged.</summary>
    public int oldest => _getOldest(_channel);

    /// <summary>The sequence number of the next packet.</summary>
    public int end => _getEnd(_channel);

    /// <summary>Null before the first reliable message.</summary>
    public static SendWindow? Find(NetPeer peer) =>
        ((object?[])_channels.GetValue(peer)!)[(int)DeliveryMethod.ReliableOrdered] is { } channel ? new(channel) : null;

    public static int GetNext(int packet) => (packet + 1) % NetConstants.MaxSequence;

    /// <summary>Retransmits the packet with the library's next update, unless it is acknowledged by then.</summary>
    public void SendAgain(int packet) => _markUnsent(_channel, packet % size);

    private static Func<object, int> CompileGetter(string field) =>
        Expression.Lambda<Func<object, int>>(GetField(field), _channelParameter).Compile();

    private static Action<object, int> CompileMarkUnsent()
    {
        var isSent = Expression.Field(Expression.ArrayAccess(GetField("_pendingPackets"), _slotParameter), "_isSent");
        return Expression
            .Lambda<Action<object, int>>(Expression.Assign(isSent, Expression.Constant(false)), _channelParameter, _slotParameter)
            .Compile();
    }

    private static MemberExpression GetField(string name) =>
        Expression.Field(
            Expression.Convert(_channelParameter, typeof(NetPeer).Assembly.GetType("LiteNetLib.ReliableChannel", throwOnError: true)!),
            name
        );
}
