/*
 * Creates a fixed set of rows once, then refills them every frame from leaderboard 0. The size in
 * use only decides which rows get a participant; the others get null, which hides them. Without a
 * local player or a board the rows stay as they were.
 */
using Game.LeaderboardComponents;

namespace Game.UI.HUD;

/// <summary>The standings of the match. The last row is the local player's, unless the player is in one of the others.</summary>
public sealed class Leaderboard : Component
{
    public LeaderboardParticipant participantTemplate = null!;
    public RectTransform participantsArea = null!;

    /// <summary>The opacity of the first row.</summary>
    public float maxAlpha = 1;

    /// <summary>The opacity of the last row.</summary>
    public float minAlpha = 0.5f;

    /// <summary>How many rows are in use.</summary>
    public int maxLeaderboardSize
    {
        get => _maxLeaderboardSize;
        // At least one row stays in use, so the index of the last one is never negative.
        set => _maxLeaderboardSize = Math.Clamp(value, 1, rows);
    }

    private const int rows = LeaderboardComponents.Leaderboard.maxLeaderboardSize;
    /// <summary>
    /// Spreads the fade over all rows that exist, not those in use, so a shorter list keeps the
    /// same steps until its last row, which takes minAlpha directly.
    /// </summary>
    private const float alphaIncrement = 1f / (rows - 1);

    private readonly LocalPlayerFollower _player = new();
    private LeaderboardParticipant[] _participants = [];
    private int _maxLeaderboardSize = rows;

    protected override void OnCreate()
    {
        _participants = LayoutHelper.LayoutElementsInParentVertical(
            participantTemplate,
            participantsArea,
            rows,
            useAnchoredPosition: false
        );
        _player.Begin();
    }

    protected override void OnRemove() => _player.End();

    public void ResetMaxLeaderboardSize() => maxLeaderboardSize = rows;

    protected override void OnUpdate()
    {
        if (_player.controller is not { player: var player } || LeaderboardComponents.Leaderboard.GetLeaderboard(0) is not { } board)
            return;
        var own = board.GetParticipantForPlayer(player);
        int last = maxLeaderboardSize - 1;
        for (int i = 0; i < _participants.Length; i++)
        {
            ILeaderboardParticipant? shown = i <= last ? board.topParticipants[i] : null;
            // Ranks count from zero. With 5 rows in use, last is 4: a player of rank 4 is left in
            // place, while one of rank 7 takes over row 4, which then reads "8.".
            if (i == last && own != null && own.rank > last)
                shown = own;
            float alpha = i == last ? minAlpha : float.Lerp(maxAlpha, minAlpha, i * alphaIncrement);
            _participants[i].UpdateParticipant(shown, alpha, playerOwner: shown != null && shown == own);
        }
    }
}
