/*
 * Keeps a fixed array of team slots and shows slot i in row i, ranked for the local player. A
 * change of the teams list refills the array, and each frame Refresh sorts it again and hands the
 * slots to the rows. The selection is stored as an index into that array, so code that refills or
 * reorders the slots must look the selected team up again. Rows write selectedTeam when clicked,
 * and onSelectedTeamChanged passes the choice on.
 */
using Game.UI;
using Team = Game.TankPlayerTeam.TankPlayerTeamReference;

namespace Game.Deprecated;

/// <summary>A row for each team that a match can have: the own one, those with room, full ones, then empty rows.</summary>
public sealed class TeamSelectionList : Component
{
    public event Action<Team>? onSelectedTeamChanged;

    public TeamSelectionListElement elementTemplate = null!;
    public RectTransform teamsListArea = null!;

    /// <summary>Visible while the player has a team.</summary>
    public SceneObject yourTeamIndicator = null!;

    private readonly Team[] _teams = new Team[TankPlayerTeam.maxTeams];
    private readonly LocalPlayerFollower _follower = new();
    private TeamSelectionListElement[] _elements = [];
    private int _selectedIndex = -1;

    /// <summary>The null reference for none. Selecting a team that is not in the list does nothing.</summary>
    public Team selectedTeam
    {
        get => _selectedIndex < 0 ? default : _teams[_selectedIndex];
        set
        {
            int index = Array.IndexOf(_teams, value);
            if (index >= 0 && index != _selectedIndex)
                SetSelectedIndex(index);
        }
    }

    protected override void OnCreate()
    {
        _follower.Begin();
        TankPlayerTeam.onTeamsListChanged += OnTeamsListChanged;
        _elements = LayoutHelper.LayoutElementsInParentVertical(elementTemplate, teamsListArea, _teams.Length, useAnchoredPosition: false);
        // Rows need their list before OnTeamsListChanged below, whose Refresh makes them ask for
        // the selected team.
        foreach (var element in _elements)
            element.Initialize(this);
        yourTeamIndicator.SetActive(false);
        OnTeamsListChanged();
    }

    protected override void OnRemove()
    {
        _follower.End();
        TankPlayerTeam.onTeamsListChanged -= OnTeamsListChanged;
    }

    /// <summary>
    /// Polled, because the list event is the only one this class listens to, while ranks also
    /// depend on the player's team and on which teams are full.
    /// </summary>
    protected override void OnUpdate() => Refresh(selectedTeamChanged: false);

    public bool TeamIsInList(Team team) => Array.IndexOf(_teams, team) >= 0;

    public void ClearSelectedTeam() => SetSelectedIndex(-1);

    /// <summary>
    /// Rows are refreshed before listeners hear of it. An index of -1 reports the null reference,
    /// and the event is raised even if the index was the same before.
    /// </summary>
    private void SetSelectedIndex(int index)
    {
        _selectedIndex = index;
        Refresh(selectedTeamChanged: true);
        Events.Raise(onSelectedTeamChanged, selectedTeam);
    }

    private void OnTeamsListChanged()
    {
        // Read before the slots are overwritten, as the old index may point at another team
        // afterwards.
        var selected = selectedTeam;
        int count = TankPlayerTeam.teamsListCount;
        for (int i = 0; i < _teams.Length; i++)
            _teams[i] = i < count ? TankPlayerTeam.GetTeamsListItem(i) : default;
        if (!selected.isNullReference)
        {
            _selectedIndex = Array.IndexOf(_teams, selected);
            // The index is already -1 here; the call is for its side effects, telling rows and
            // listeners that the selected team is gone.
            if (_selectedIndex < 0)
                SetSelectedIndex(-1);
        }
        Refresh(selectedTeamChanged: false);
    }

    public void Refresh(bool selectedTeamChanged)
    {
        if (_follower.controller is not { player: var player })
            return;
        // Taken before Sort, which moves teams but not the index.
        var selected = selectedTeam;
        if (Sort(player.team) && !selected.isNullReference)
        {
            _selectedIndex = Array.IndexOf(_teams, selected);
            selectedTeamChanged = true; // another row shows it now
        }
        // The null test matters for a player without a team: his null reference would equal that
        // of the empty slots and make them look like his own.
        for (int i = 0; i < _elements.Length; i++)
            _elements[i].RefreshTeam(_teams[i], !_teams[i].isNullReference && _teams[i] == player.team, selectedTeamChanged);
        yourTeamIndicator.SetActive(!player.team.isNullReference);
    }

    /// <summary>Equal teams keep their order, or rows would change places under the pointer.</summary>
    /// <returns>Whether anything moved.</returns>
    private bool Sort(Team own)
    {
        // An insertion sort that shifts higher ranks one slot to the right. Ranks 1, 2, 0 stay put
        // at i = 1; at i = 2 both move right, place ends at 0, and the result is 0, 1, 2.
        bool moved = false;
        for (int i = 1; i < _teams.Length; i++)
        {
            var team = _teams[i];
            int place = i;
            for (; place > 0 && Compare(_teams[place - 1], team, own) > 0; place--)
                _teams[place] = _teams[place - 1];
            _teams[place] = team;
            moved |= place != i;
        }
        return moved;
    }

    private static int Compare(Team left, Team right, Team own) => GetRank(left, own) - GetRank(right, own);

    /// <summary>
    /// The order of the tests counts. Empty slots come first, since they would equal the null
    /// reference of a player without a team, and the own team comes before the test for full, so it
    /// stays on top even when full.
    /// </summary>
    private static int GetRank(Team team, Team own) =>
        team.isNullReference ? 3
        : team == own ? 0
        : team.full ? 2
        : 1;
}
