/*
 * Supplies small networked objects for tests of the different kinds of visibility, along with a
 * loader and a visibility rule. Each network object writes its state in SerializeNetworkState and
 * reads it back in DeserializeNetworkState, and the two must agree in type and order. Sign is the
 * richest: it also sends letters as messages through two handlers with different delays, and can
 * be made to fail on purpose. Sign and Mark keep static lists of their active objects, which
 * Rover.Forget empties.
 */
namespace Tests.OfNetwork;

// One small object of each other kind.

/// <summary>Loads the world scene on top of the level, as arenas do.</summary>
public sealed class LevelLoader : Component
{
    /// <summary>
    /// Additive loading keeps the level in place; without it the world would replace the scene this
    /// component is in.
    /// </summary>
    protected internal override void OnCreate() => Scenes.Load("World", additive: true);
}

/// <summary>A static network object of the level, with a counter.</summary>
public sealed class Gate : NetworkWorldStaticBehaviour
{
    /// <summary>
    /// Sent only as part of the full state, as no message carries a change of it.
    /// </summary>
    public int openings;
    public bool inView;

    protected override void OnActivated()
    {
        base.OnActivated();
        // Follows activation on this peer, so a test can ask whether the gate is active here
        // without any message.
        inView = true;
    }

    protected override void OnDeactivated()
    {
        base.OnDeactivated();
        inView = false;
    }

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection) => writer.Write(openings);

    public override void DeserializeNetworkState(BitReader reader, float messageDelay) => openings = reader.ReadInt();
}

/// <summary>A network object that is visible to everybody.</summary>
public sealed class Sky : NetworkWorldAlwaysVisibleBehaviour
{
    public int rain;

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection) => writer.Write(rain);

    public override void DeserializeNetworkState(BitReader reader, float messageDelay) => rain = reader.ReadInt();
}

/// <summary>A dynamic network object with a text, long enough to fill messages quickly.</summary>
public sealed class Sign : NetworkWorldDynamicBehaviour
{
    public static readonly List<Sign> all = [];

    /// <summary>
    /// May be null until the first letter; appending to null gives just that letter.
    /// </summary>
    public string? text;

    /// <summary>Destroyed together with this one.</summary>
    public Sign? shadow;

    /// <summary>Throws when it is serialised. Appending a space throws, too.</summary>
    public bool broken;

    /// <summary>
    /// Null until OnCreate, like the handlers of Rover, because they need the id.
    /// </summary>
    private NetworkWorldIdMessageHandlerDelayed<Addition> _additions = null!;
    private NetworkWorldIdMessageHandlerDelayed<HastyAddition> _hastyAdditions = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Both handlers append to the same text, each after its own delay. A hasty letter can
        // therefore overtake one that was queued shortly before it.
        _additions = new(id, (addition, _) => text += addition.letter);
        _hastyAdditions = new(id, (addition, _) => text += addition.letter);
    }

    public override void OnActivate()
    {
        base.OnActivate();
        all.Add(this);
    }

    public override void OnDeactivate()
    {
        base.OnDeactivate();
        all.Remove(this);
        // The shadow is not part of the sent state, so a copy on another peer has none unless it
        // is set there. Clearing the field afterwards keeps a later deactivation from destroying
        // it again.
        if (shadow != null)
            DestroyNetworkObjectServer(shadow);
        shadow = null;
    }

    /// <summary>
    /// Only queues the letter and leaves the text of this object alone; the handler extends it when
    /// the message is played.
    /// </summary>
    public void Append(char letter) => _additions.QueueMessage().letter = letter;

    /// <summary>With a shorter playback delay.</summary>
    public void AppendHastily(char letter) => _hastyAdditions.QueueMessage().letter = letter;

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection)
    {
        // The text is written before the exception, so a broken sign fails with part of its state
        // already in the writer.
        NetworkWorldStringRegistry.WriteString(writer, connection, id.index, text);
        if (broken)
            throw new InvalidOperationException("Broken Sign");
    }

    /// <summary>
    /// Has to use the same id.index as WriteString, and nothing else is read, since the text is the
    /// whole state.
    /// </summary>
    public override void DeserializeNetworkState(BitReader reader, float messageDelay) =>
        text = NetworkWorldStringRegistry.ReadString(reader, id.index);

    [NetworkWorldObjectMessage(NetworkWorldObjectMessageRecipientType.RemoteAuthority_All, NetworkDeliveryType.ReliableSequenced)]
    private sealed class Addition : AdditionMessage<Addition>;

    [NetworkWorldObjectMessage(NetworkWorldObjectMessageRecipientType.RemoteAuthority_All, NetworkDeliveryType.ReliableSequenced)]
    private sealed class HastyAddition : AdditionMessage<HastyAddition>
    {
        /// <summary>
        /// Replaces the usual playback delay for this kind of message only; Addition keeps the
        /// inherited one.
        /// </summary>
        protected override float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) => 0.15f;
    }

    /// <summary>
    /// Contains what both kinds of letter message share, so they differ only in their delay.
    /// </summary>
    private abstract class AdditionMessage<T> : NetworkWorldIdMessage<T>
        where T : AdditionMessage<T>
    {
        public char letter;

        /// <summary>
        /// The check runs when the message is written, not when Append is called, and it throws
        /// before this method has written anything.
        /// </summary>
        protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
            writer.Write(letter != ' ' ? letter : throw new InvalidOperationException("No Space"));

        protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
            letter = reader.ReadChar();
    }
}

/// <summary>A network object that only its owner and chosen players see.</summary>
public sealed class Secret : NetworkWorldConnectionVisibleObject<Secret>
{
    /// <summary>
    /// Travels only with the full state, like the counter of Gate.
    /// </summary>
    public int number;

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection) => writer.Write(number);

    public override void DeserializeNetworkState(BitReader reader, float messageDelay) => number = reader.ReadInt();
}

/// <summary>A network component that only chosen players see.</summary>
public sealed class Mark : NetworkWorldConnectionVisibleBehaviour
{
    /// <summary>
    /// Lists the marks active on this peer, which is how a test can tell who sees one.
    /// </summary>
    public static readonly List<Mark> all = [];

    public override void OnActivate()
    {
        base.OnActivate();
        all.Add(this);
    }

    public override void OnDeactivate()
    {
        base.OnDeactivate();
        all.Remove(this);
    }

    /// <summary>
    /// A mark has no state, only its presence counts. If something is written here,
    /// DeserializeNetworkState must read it.
    /// </summary>
    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection) { }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay) { }
}

/// <summary>Makes an object visible to one player.</summary>
public sealed class OnePlayer(string userId) : INetworkWorldConnectionVisibilityProvider
{
    /// <summary>
    /// Compares exactly, including case, so an id "A" does not match "a".
    /// </summary>
    public bool IsConnectionVisible(NetworkTransportConnection connection) => connection.userId == userId;
}
