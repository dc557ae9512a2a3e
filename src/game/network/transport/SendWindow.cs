using System.Linq.Expressions;
using System.Reflection;
using LiteNetLib;

namespace Utilities.Networking;

/// <summary>
/// The library's sliding window of sent reliable packets that are not acknowledged yet, by sequence number. The library
/// has no method to retransmit a single packet or to hold back an acknowledgement, so this class sets its private fields by
/// reflection. If a new library version renames them, every test that connects fails.
/// </summary>
internal sealed class SendWindow
{
    public const int size = NetConstants.DefaultWindowSize;

    private static readonly FieldInfo _channels = typeof(NetPeer).GetField("_channels", BindingFlags.NonPublic | BindingFlags.Instance)!;
    private static readonly ParameterExpression _channelParameter = Expression.Parameter(typeof(object));
    private static readonly ParameterExpression _slotParameter = Expression.Parameter(typeof(int));
    private static readonly Func<object, int> _getOldest = CompileGetter<int>("_localWindowStart");
    private static readonly Func<object, int> _getEnd = CompileGetter<int>("_localSeqence");
    private static readonly Action<object, int> _markUnsent = CompileMarkUnsent();
    private static readonly Func<object, int, bool> _isWaiting = CompileIsWaiting();
    private static readonly Func<object, bool> _getMustAcknowledge = CompileGetter<bool>("_mustSendAcks");
    private static readonly Action<object, bool> _setMustAcknowledge = CompileSetter<bool>("_mustSendAcks");

    private readonly object _channel;

    private SendWindow(object channel) => _channel = channel;

    /// <summary>The first packet that is not acknowledged.</summary>
    public int oldest => _getOldest(_channel);

    /// <summary>The sequence number of the next packet.</summary>
    public int end => _getEnd(_channel);

    /// <summary>Packets have arrived, and their acknowledgement goes out with the library's next update.</summary>
    public bool mustAcknowledge
    {
        get => _getMustAcknowledge(_channel);
        set => _setMustAcknowledge(_channel, value);
    }

    /// <summary>Null before the first reliable message.</summary>
    public static SendWindow? Find(NetPeer peer) =>
        ((object?[])_channels.GetValue(peer)!)[(int)DeliveryMethod.ReliableOrdered] is { } channel ? new(channel) : null;

    public static int GetNext(int packet) => (packet + 1) % NetConstants.MaxSequence;

    /// <summary>False for a packet that is acknowledged, while an older one is not.</summary>
    public bool IsWaiting(int packet) => _isWaiting(_channel, packet % size);

    /// <summary>Retransmits the packet with the library's next update, unless it is acknowledged by then.</summary>
    public void SendAgain(int packet) => _markUnsent(_channel, packet % size);

    private static Func<object, T> CompileGetter<T>(string field) =>
        Expression.Lambda<Func<object, T>>(GetField(field), _channelParameter).Compile();

    private static Action<object, T> CompileSetter<T>(string field)
    {
        var value = Expression.Parameter(typeof(T));
        return Expression.Lambda<Action<object, T>>(Expression.Assign(GetField(field), value), _channelParameter, value).Compile();
    }

    private static Action<object, int> CompileMarkUnsent()
    {
        var isSent = GetPacketField("_isSent");
        return Expression
            .Lambda<Action<object, int>>(Expression.Assign(isSent, Expression.Constant(false)), _channelParameter, _slotParameter)
            .Compile();
    }

    private static Func<object, int, bool> CompileIsWaiting()
    {
        var isWaiting = Expression.ReferenceNotEqual(GetPacketField("_packet"), Expression.Constant(null));
        return Expression.Lambda<Func<object, int, bool>>(isWaiting, _channelParameter, _slotParameter).Compile();
    }

    private static MemberExpression GetPacketField(string name) =>
        Expression.Field(Expression.ArrayAccess(GetField("_pendingPackets"), _slotParameter), name);

    private static MemberExpression GetField(string name) =>
        Expression.Field(
            Expression.Convert(_channelParameter, typeof(NetPeer).Assembly.GetType("LiteNetLib.ReliableChannel", throwOnError: true)!),
            name
        );
}
