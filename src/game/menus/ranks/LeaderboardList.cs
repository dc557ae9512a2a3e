using Social;

namespace Game.UI;

/// <summary>The leaderboards of the menu, side by side.</summary>
public sealed class LeaderboardList : ScrollList<Leaderboard>
{
    protected override void OnCreate()
    {
        items = Leaderboard.leaderboards;
        Leaderboard.onLeaderboardsRefreshed += Refresh;
        base.OnCreate();
    }

    protected override void OnRemove()
    {
        Leaderboard.onLeaderboardsRefreshed -= Refresh;
        base.OnRemove();
    }
}

/// <summary>One leaderboard, with a fixed number of rows.</summary>
public sealed class LeaderboardListLeaderboard : ScrollListElement<Leaderboard>
{
    public Text nameText = null!;
    public LeaderboardListUser[] users = [];

    /// <summary>Shown while the leaderboard has no users.</summary>
    public SceneObject? noUsers;

    public override void Refresh(int listIndex)
    {
        base.Refresh(listIndex);
        nameText.text = item.settings.displayName.text;
        for (int i = 0; i < users.Length; i++)
            users[i].UpdateUser(item[i]);
        noUsers.OrNull()?.SetActive(item[0] == null);
    }
}

/// <summary>A row of a leaderboard.</summary>
public class LeaderboardListUser : Component, ILocalizedObject
{
    public Text nameText = null!;
    public Text positionText = null!;
    public Text scoreText = null!;

    /// <summary>Stands in place of the player's own name.</summary>
    public LocalizedString you = new();
    public Color normalColor = Color.white;
    public Color youColor = Color.white;

    /// <summary>Shown below the player's own row.</summary>
    public SceneObject? youGround;

    /// <summary>Hides the row without a user.</summary>
    public void UpdateUser(SocialUserLeaderboard? user)
    {
        sceneObject.SetActive(user != null);
        if (user == null)
            return;
        bool isLocalUser = user.playerId == SocialUser.localUser.playerId;
        var color = isLocalUser ? youColor : normalColor;
        youGround.OrNull()?.SetActive(isLocalUser);
        nameText.text = isLocalUser ? you.text.ToUpperInvariant() : user.name;
        nameText.color = color;
        positionText.text = $"{user.position + 1}.";
        positionText.color = color;
        scoreText.text = user.score.ToString();
        scoreText.color = color;
    }

    public virtual void LogTerms(IDictionary<string, string> terms) => you.LogTerms(terms);
}
