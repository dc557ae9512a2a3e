using System.Numerics;
using Team = Game.TankPlayerTeam.TankPlayerTeamReference;

namespace Game.UI;

/// <summary>
/// The teams of the match: the own one, those with room, then full ones. A client only knows the members of teams that it views, so the
/// list asks the server for those on the screen.
/// </summary>
public sealed class TeamSelectionList : ScrollList<Team>
{
    /// <summary>Comes after the last team.</summary>
    public RectTransform addTeamButton = null!;

    /// <summary>How far beyond the list, on each side, a team still counts as visible.</summary>
    public Vector2 visibilityPadding = new(750, 0);

    /// <summary>True until the server has answered, or should have.</summary>
    public bool requestingJoinTeam { get; private set; }

    /// <summary>The server refuses without an answer, for example when a team has just filled up.</summary>
    internal const float longestRequest = 3;

    private readonly List<Team> _teams = new(TankPlayerTeam.maxTeams);
    private readonly HashSet<int> _visibleTeamIds = [];
    private readonly LocalPlayerFollower _follower = new();
    private Comparison<Team> _compare = null!;
    private bool _requestingAddTeam;
    private double _requestTime;

    public TankPlayerController? controller => _follower.controller;

    protected override void OnCreate()
    {
        _compare = Compare;
        base.OnCreate();
        _follower.onControllerAdded = OnControllerAdded;
        _follower.onControllerRemoved = OnControllerRemoved;
        _follower.Begin();
        TankPlayerTeam.onTeamsListChanged += OnTeamsListChanged;
        OnTeamsListChanged();
        items = _teams;
    }

    protected override void OnRemove()
    {
        _follower.End();
        TankPlayerTeam.onTeamsListChanged -= OnTeamsListChanged;
    }

    private void OnControllerAdded(TankPlayerController added) => added.player.onTeamChanged += OnPlayerTeamChanged;

    private void OnControllerRemoved(TankPlayerController removed) => removed.player.onTeamChanged -= OnPlayerTeamChanged;

    private void OnTeamsListChanged()
    {
        _teams.Clear();
        for (int i = 0; i < TankPlayerTeam.teamsListCount; i++)
            _teams.Add(TankPlayerTeam.GetTeamsListItem(i));
    }

    private void OnPlayerTeamChanged()
    {
        if (controller!.player.ownsTeam)
            _requestingAddTeam = false;
        requestingJoinTeam = false;
    }

    public void Show()
    {
        requestingJoinTeam = _requestingAddTeam = false;
        controller?.player.StartViewingTeamsList();
    }

    public void Hide()
    {
        if (controller is not { player: var player })
            return;
        player.StopViewingTeamsList();
        foreach (var team in _teams)
            if (_visibleTeamIds.Contains(team.teamId))
                player.StopViewingTeam(team);
        _visibleTeamIds.Clear();
    }

    /// <summary>Called by the button for a new team.</summary>
    public void CreateTeam()
    {
        if (_requestingAddTeam || controller is not { player: var player })
            return;
        _requestTime = Time.unscaledTime;
        _requestingAddTeam = true; // before the call, in which a host already gets the team
        if (!player.CreateTeam())
            _requestingAddTeam = false;
    }

    public void JoinTeam(Team team)
    {
        if (requestingJoinTeam || controller is not { player: var player })
            return;
        _requestTime = Time.unscaledTime;
        requestingJoinTeam = true; // before the call, in which a host already joins
        if (!player.JoinTeam(team))
            requestingJoinTeam = false;
    }

    protected override void OnUpdate()
    {
        if (Time.unscaledTime > _requestTime + longestRequest)
            requestingJoinTeam = _requestingAddTeam = false;
        if (controller != null)
            Refresh();
    }

    protected override void OnLateUpdate()
    {
        if (controller is { player: var player })
            UpdateVisibleTeams(player);
    }

    public override void Refresh()
    {
        for (int i = 1; i < _teams.Count; i++)
            if (Compare(_teams[i - 1], _teams[i]) > 0)
            {
                _teams.Sort(_compare);
                break;
            }
        base.Refresh();
    }

    private int Compare(Team left, Team right) => GetRank(left).CompareTo(GetRank(right));

    private int GetRank(Team team)
    {
        if (team.isNullReference)
            return 3;
        if (team == controller?.player.team)
            return 0;
        return team.full ? 2 : 1;
    }

    protected override void UpdateElementPositions()
    {
        base.UpdateElementPositions();
        bool mayAdd = !_requestingAddTeam && controller is { player.ownsTeam: false };
        addTeamButton.sceneObject.SetActive(mayAdd);
        if (mayAdd)
            PlaceAddTeamButton();
    }

    private void PlaceAddTeamButton()
    {
        var area = GetComponent<ScrollView>()!;
        var size = area.content.sizeDelta;
        var step = area.vertical ? new Vector2(0, addTeamButton.rect.size.Y) : new Vector2(addTeamButton.rect.size.X, 0);
        addTeamButton.anchoredPosition = area.vertical ? new(0, -size.Y - step.Y / 2) : new(size.X + step.X / 2, 0);
        area.content.sizeDelta = size + step;
    }

    private void UpdateVisibleTeams(Game.TankPlayer player)
    {
        var own = (RectTransform)transform;
        for (var row = firstRow; row is not null; row = row.Next)
        {
            var team = row.Value.item;
            var place = own.ToLocal(row.Value.transform.position).AsVector2() - (own.rect.min + own.rect.max) / 2;
            var reach = own.rect.size / 2 + visibilityPadding;
            bool isVisible = MathF.Abs(place.X) <= reach.X && MathF.Abs(place.Y) <= reach.Y;
            if (isVisible && _visibleTeamIds.Add(team.teamId))
                player.StartViewingTeam(team);
            else if (!isVisible && _visibleTeamIds.Remove(team.teamId))
                player.StopViewingTeam(team);
        }
    }
}
