using Game.LeaderboardComponents;

namespace Game.UI.HUD;

/// <summary>A player in the standings of the match.</summary>
public sealed class LeaderboardParticipant : RankedParticipantRow<ILeaderboardParticipant>
{
    /// <summary>The icon of the player's team.</summary>
    public Image participantIcon = null!;

    /// <summary>As many of them are shown as the player has stars.</summary>
    public SceneObject[] stars = [];

    /// <summary>What the name gains in width for each star that is not shown.</summary>
    public float starWidth = 11;
    public CanvasGroup alphaGroup = null!;

    private int _stars = -1;
    private float _leastNameWidth;

    protected override void OnCreate()
    {
        base.OnCreate();
        _leastNameWidth = ((RectTransform)participantName.transform).sizeDelta.X;
    }

    /// <param name="shown">Null hides the row.</param>
    /// <param name="alpha">The opacity of the row. The local player's own row is opaque.</param>
    public void UpdateParticipant(ILeaderboardParticipant? shown, float alpha, bool playerOwner)
    {
        Show(shown, playerOwner);
        if (shown == null)
            return;
        alphaGroup.alpha = playerOwner ? 1 : alpha;
        if (participantIcon.sprite != shown.icon)
            participantIcon.sprite = shown.icon;
        if (_stars != shown.stars)
            ShowStars(shown.stars);
    }

    private void ShowStars(int count)
    {
        _stars = count;
        for (int i = 0; i < stars.Length; i++)
            stars[i].SetActive(i < count);
        var name = (RectTransform)participantName.transform;
        name.sizeDelta = name.sizeDelta with { X = _leastNameWidth + (stars.Length - count) * starWidth };
    }
}
