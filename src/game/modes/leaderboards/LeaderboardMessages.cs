/*
 * Gives rank and score a message type each, so that a record can handle them separately.
 */
namespace Game.LeaderboardComponents;

[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class UpdateParticipantRank : ParticipantRankMessage<UpdateParticipantRank>;

[NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
public sealed class UpdateParticipantScore : ParticipantScoreMessage<UpdateParticipantScore>;
