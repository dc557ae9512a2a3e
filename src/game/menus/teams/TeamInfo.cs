namespace Game.UI;

/// <summary>A team: its name, its icon and a card for each member.</summary>
public class TeamInfo : Component
{
    public TankPlayer[] teammates = [];
    public Text teamName = null!;
    public Image teamIcon = null!;

    /// <summary>What a free place shows, for each member.</summary>
    public SceneObject[] freePlaces = [];

    private TankPlayerTeam.TankPlayerTeamReference _team;

    /// <summary>A team that no longer exists has no members, and keeps its name and icon.</summary>
    public void UpdateTeam(Game.TankPlayer localPlayer, TankPlayerTeam.TankPlayerTeamReference team)
    {
        if (_team != team && !team.isNull)
        {
            _team = team;
            teamName.text = team.name;
            teamIcon.sprite = team.icon;
        }
        var members = team.players;
        for (int i = 0; i < teammates.Length; i++)
        {
            teammates[i].sceneObject.SetActive(i < members.Count);
            if (i < members.Count)
                teammates[i].UpdatePlayer(members[i], members[i] == localPlayer);
        }
        for (int i = 0; i < freePlaces.Length; i++)
            freePlaces[i].SetActive(i >= members.Count);
    }
}
