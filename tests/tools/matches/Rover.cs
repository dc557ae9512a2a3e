/*
 * Gives network tests one small object that covers movement, state changes, requests and full
 * snapshots. The peer with authority moves the rover by its velocity in each update and queues a
 * Drive, which the other peers play back by interpolation. SetColor applies a colour and queues a
 * Paint where there is authority, and otherwise queues a PaintRequest, whose handler calls
 * SetColor again on the receiving side. The static lists and counters follow activation and
 * deactivation, and Forget resets them.
 */
using System.Numerics;

namespace Tests.OfNetwork;

/// <summary>A minimal network object: it moves, and has a colour that its owner may change.</summary>
public sealed class Rover : NetworkWorldDynamicBehaviour
{
    public static readonly List<Rover> all = [];

    /// <summary>Counts the rovers that appeared and vanished on this peer.</summary>
    public static int appeared;
    public static int vanished;

    /// <summary>The message delay of each request that the server received.</summary>
    public static readonly List<float> requestAges = [];

    public static void Forget()
    {
        // Only the records are emptied, the objects live on. A rover still active now finds
        // nothing to remove later, but still raises vanished when it is deactivated.
        all.Clear();
        Sign.all.Clear();
        Mark.all.Clear();
        requestAges.Clear();
        appeared = 0;
        vanished = 0;
    }

    public int color;
    public Vector2 velocity;
    public Vector2 position => transform.position.AsVector2();

    /// <summary>
    /// These handlers need the object's id, so they are null until OnCreate; no message can be
    /// queued before that.
    /// </summary>
    private NetworkWorldIdMessageHandlerInterpolated<Drive> _drives = null!;
    private NetworkWorldIdMessageHandlerDelayed<Paint> _paints = null!;
    private NetworkWorldIdMessageHandlerDelayed<PaintRequest> _paintRequests = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Without a later position the rover stays at the earlier one. Otherwise it goes between
        // them: from (0, 0) to (4, 0) with a share of 0.25 gives (1, 0).
        _drives = new(id, (from, to, share) => MoveTo(to == null ? from.position : Vector2.Lerp(from.position, to.position, share)));
        // A negative colour throws before the assignment, so the receiver keeps its old one.
        // SetColor does not check, so the exception arises only where the message is played.
        _paints = new(id, (paint, _) => color = paint.color >= 0 ? paint.color : throw new InvalidDataException("No Such Colour"));
        _paintRequests = new(
            id,
            (request, age) =>
            {
                // Recorded before the colour is applied. SetColor then finds authority here and
                // sends the Paint that finally reaches the client that asked.
                requestAges.Add(age);
                SetColor(request.color);
            }
        );
    }

    public override void OnActivate()
    {
        base.OnActivate();
        all.Add(this);
        // Counts activations, so a rover that goes and comes back counts twice.
        appeared++;
    }

    public override void OnDeactivate()
    {
        base.OnDeactivate();
        all.Remove(this);
        vanished++;
    }

    public void MoveTo(Vector2 place) => transform.position = new(place, 0);

    /// <summary>Stops at whole coordinates, which are sent without rounding.</summary>
    public void Park()
    {
        // With no velocity the next update adds nothing and queues just the rounded place. Halves
        // go to the even number: 2.5 becomes 2 and 3.5 becomes 4.
        velocity = Vector2.Zero;
        MoveTo(new(MathF.Round(position.X), MathF.Round(position.Y)));
    }

    /// <summary>Changes the colour on the server, or requests that from a client.</summary>
    public void SetColor(int value)
    {
        if (!localAuthority)
        {
            // The colour is left alone here; it changes once the answering Paint is played.
            _paintRequests.QueueMessage().color = value;
            return;
        }
        color = value;
        _paints.QueueMessage().color = value;
    }

    protected internal override void OnUpdate()
    {
        if (!localAuthority)
            return;
        MoveTo(position + velocity * Time.deltaTime);
        // Queued even when standing still, so a later Drive makes up for a lost unreliable one.
        _drives.QueueMessage().position = position;
    }

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection)
    {
        // DeserializeNetworkState has to read in this same order, position before colour.
        WritePosition(writer, connection, position);
        writer.Write(color);
    }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        MoveTo(ReadPosition(reader));
        color = reader.ReadInt();
    }

    [NetworkWorldObjectMessage(NetworkWorldObjectMessageRecipientType.RemoteAuthority_All, NetworkDeliveryType.Unreliable)]
    private sealed class Drive : NetworkWorldIdMessage<Drive>
    {
        public Vector2 position;

        protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
            WritePosition(writer, connection, position);

        protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
            position = ReadPosition(reader);
    }

    [NetworkWorldObjectMessage(NetworkWorldObjectMessageRecipientType.RemoteAuthority_All, NetworkDeliveryType.ReliableSequenced)]
    private sealed class Paint : ColorMessage<Paint>;

    [NetworkWorldObjectMessage(NetworkWorldObjectMessageRecipientType.LocalAuthority, NetworkDeliveryType.ReliableSequenced)]
    private sealed class PaintRequest : ColorMessage<PaintRequest>;

    /// <summary>
    /// Holds the shared payload; the two kinds differ only in their attribute, which decides who
    /// receives them.
    /// </summary>
    private abstract class ColorMessage<T> : NetworkWorldIdMessage<T>
        where T : ColorMessage<T>
    {
        public int color;

        protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) => writer.Write(color);

        protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
            color = reader.ReadInt();
    }
}
