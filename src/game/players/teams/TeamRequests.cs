namespace Utilities.Networking;

// They keep their numbers on the wire, though teams are asked for through the player's own messages.

[NetworkTransportMessage(ReliableSequenced)]
public sealed class CreateTeamRequest(Action<CreateTeamRequest, NetworkTransportConnection>? readCallback)
    : NetworkTransportMessageReceiveServerSingleton<CreateTeamRequest>(readCallback)
{
    public string teamName = "";

    protected override void WriteValues(BitWriter writer, NetworkTransportConnection connection) => writer.Write(teamName);

    protected override void ReadValues(BitReader reader, NetworkTransportConnection connection) => teamName = reader.ReadString();
}

[NetworkTransportMessage(ReliableSequenced)]
public sealed class StartViewingTeamsRequest(Action<StartViewingTeamsRequest, NetworkTransportConnection>? readCallback)
    : NetworkTransportMessageReceiveServerSingleton<StartViewingTeamsRequest>(readCallback)
{
    protected override void WriteValues(BitWriter writer, NetworkTransportConnection connection) { }

    protected override void ReadValues(BitReader reader, NetworkTransportConnection connection) { }
}

[NetworkTransportMessage(ReliableSequenced)]
public sealed class StopViewingTeamsRequest(Action<StopViewingTeamsRequest, NetworkTransportConnection>? readCallback)
    : NetworkTransportMessageReceiveServerSingleton<StopViewingTeamsRequest>(readCallback)
{
    protected override void WriteValues(BitWriter writer, NetworkTransportConnection connection) { }

    protected override void ReadValues(BitReader reader, NetworkTransportConnection connection) { }
}
