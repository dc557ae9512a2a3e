using UIDesigner;

namespace Game.UI;

/// <summary>A team in the team menu, with the button that joins it.</summary>
public sealed class TeamSelectionListElement : ScrollListElement<TankPlayerTeam.TankPlayerTeamReference>, ILocalizedObject
{
    public TeamInfo info = null!;
    public RectTransform joinButton = null!;

    /// <summary>Shown for the player's own team.</summary>
    public SceneObject? ownMark;

    /// <summary>Shown for other teams without room.</summary>
    public SceneObject? fullMark;
    public Text? memberCount;

    /// <summary>A format for the number of members and for how many a team can have.</summary>
    public LocalizedString memberCountFormat = new();

    private TeamSelectionList _teamSelectionList = null!;
    private int _members = -1;

    public override void Initialize(ScrollList<TankPlayerTeam.TankPlayerTeamReference> parent)
    {
        base.Initialize(parent);
        _teamSelectionList = (TeamSelectionList)parent;
    }

    public override void Refresh(int listIndex)
    {
        base.Refresh(listIndex);
        if (_teamSelectionList.controller is not { player: var player })
            return;
        info.UpdateTeam(player, item);
        bool isOwn = item == player.team;
        joinButton.sceneObject.SetActive(!isOwn && !item.full);
        if (joinButton.GetComponent<ButtonLook>() is { } look)
            look.isWaiting = _teamSelectionList.requestingJoinTeam;
        ownMark.OrNull()?.SetActive(isOwn);
        fullMark.OrNull()?.SetActive(!isOwn && item.full);
        if (memberCount != null && _members != item.playerCount)
        {
            _members = item.playerCount;
            memberCount.text = TextFormat.Apply(memberCountFormat, _members, TankPlayerTeam.maxTeamSize);
        }
    }

    /// <summary>Called by the button.</summary>
    public void JoinTeam() => _teamSelectionList.JoinTeam(item);
}
