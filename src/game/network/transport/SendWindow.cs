using System.Linq.Expressions;
using System.Reflection;
using LiteNetLib;

namespace Utilities.Networking;

/// <summary>
/// The reliable packets that the library has sent to a peer and keeps until they are confirmed, by their numbers. The library
/// offers no way to send a single one again, so this class, and no other, reaches into it. With a version that names these
/// fields differently, every test that connects fails.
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

    /// <summary>The first packet that is not confirmed.</summary>
    public int oldest => _getOldest(_channel);

    /// <summary>The number that the next packet will get.</summary>
    public int end => _getEnd(_channel);

    /// <summary>None before the first reliable message.</summary>
    public static SendWindow? Find(NetPeer peer) =>
        ((object?[])_channels.GetValue(peer)!)[(int)DeliveryMethod.ReliableOrdered] is { } channel ? new(channel) : null;

    public static int GetNext(int packet) => (packet + 1) % NetConstants.MaxSequence;

    /// <summary>It leaves with the library's next update, unless it is confirmed by then.</summary>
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
