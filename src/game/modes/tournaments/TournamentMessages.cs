namespace Game.TournamentComponents;

[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class UpdateParticipantRank : ParticipantRankMessage<UpdateParticipantRank>;

[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class UpdateParticipantScore : ParticipantScoreMessage<UpdateParticipantScore>;

/// <summary>A phase has begun now. Which one depends on the message's handler. It has no playback delay.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class SetStateStartTime : EmptyMessage<SetStateStartTime>
{
    protected override float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) => 0;
}

/// <summary>The tournament that will start next. It has no playback delay.</summary>
[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class SetNextTournamentIndex : NetworkWorldIdMessage<SetNextTournamentIndex>
{
    /// <summary>Set by the message handler, because it depends on the number of tournaments.</summary>
    internal int nextTournamentIndexBits;
    public int nextTournamentIndex;

    protected override float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) => 0;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        writer.Write(nextTournamentIndex, nextTournamentIndexBits, writeSign: false);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        nextTournamentIndex = reader.ReadInt(nextTournamentIndexBits, readSign: false);
}
