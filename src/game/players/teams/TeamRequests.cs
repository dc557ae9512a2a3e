/*
 * Defines three reliable, sequenced transport messages, which pass their read callback to the base
 * class and add only their payload: a string for the first, nothing for the other two.
 */
namespace Utilities.Networking;

// These keep their ids on the wire but are never sent: team requests are messages of the player object.

[NetworkTransportMessage(ReliableSequenced)]
public sealed class CreateTeamRequest(Action<CreateTeamRequest, NetworkTransportConnection>? readCallback)
    : NetworkTransportMessageReceiveServerSingleton<CreateTeamRequest>(readCallback)
{
    /// <summary>
    /// Starts non-null, so WriteValues has a string to write even when none was set.
    /// </summary>
    public string teamName = "";

    /// <summary>
    /// ReadValues must read exactly what is written here, in the same order.
    /// </summary>
    protected override void WriteValues(BitWriter writer, NetworkTransportConnection connection) => writer.Write(teamName);

    protected override void ReadValues(BitReader reader, NetworkTransportConnection connection) => teamName = reader.ReadString();
}

[NetworkTransportMessage(ReliableSequenced)]
public sealed class StartViewingTeamsRequest(Action<StartViewingTeamsRequest, NetworkTransportConnection>? readCallback)
    : NetworkTransportMessageReceiveServerSingleton<StartViewingTeamsRequest>(readCallback)
{
    /// <summary>
    /// The arrival is the whole message, and the callback's connection tells whose it is. A value
    /// written here would also have to be read below.
    /// </summary>
    protected override void WriteValues(BitWriter writer, NetworkTransportConnection connection) { }

    protected override void ReadValues(BitReader reader, NetworkTransportConnection connection) { }
}

[NetworkTransportMessage(ReliableSequenced)]
public sealed class StopViewingTeamsRequest(Action<StopViewingTeamsRequest, NetworkTransportConnection>? readCallback)
    : NetworkTransportMessageReceiveServerSingleton<StopViewingTeamsRequest>(readCallback)
{
    /// <summary>
    /// Empty as well: nothing in the payload says which view ends, so only the connection
    /// identifies it.
    /// </summary>
    protected override void WriteValues(BitWriter writer, NetworkTransportConnection connection) { }

    protected override void ReadValues(BitReader reader, NetworkTransportConnection connection) { }
}
