namespace Game;

/// <summary>The player's team: its name, its icon and a card for each member.</summary>
public sealed class SpawnMenuTeamArea : Component
{
    public UI.TankPlayer[] teammates = [];
    public Text teamName = null!;
    public Image teamIcon = null!;

    private TankPlayerTeam.TankPlayerTeamReference _team;

    public void UpdateTeam(TankPlayer player)
    {
        var team = player.team;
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
                teammates[i].UpdatePlayer(members[i], members[i] == player);
        }
    }
}
