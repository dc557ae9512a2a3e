using Game.TournamentComponents;

namespace Game.UI.HUD;

/// <summary>A player or team in the tournament panel.</summary>
public sealed class TournamentParticipant : RankedParticipantRow<ITournamentParticipant>
{
    /// <param name="shown">Null hides the row.</param>
    public void UpdateParticipant(ITournamentParticipant? shown, bool playerOwner) => Show(shown, playerOwner);
}
