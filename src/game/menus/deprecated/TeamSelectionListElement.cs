/*
 * Shows one slot of the team list and remembers what it last showed, so that the list can call
 * RefreshTeam every frame without setting the same texts and sprites again. Another team goes
 * through SetTeam, which resets those memories, and ShowTeam then fills in name, player count and
 * side. Initialize has to come first, because it supplies the list and the normal size. A click
 * only writes the list's selectedTeam; the look of a selected row comes back through RefreshTeam.
 */
using System.Globalization;
using System.Numerics;
using Team = Game.TankPlayerTeam.TankPlayerTeamReference;

namespace Game.Deprecated;

/// <summary>A row of the older team menu. A click selects its team.</summary>
public sealed class TeamSelectionListElement : Button
{
    public Text teamName = null!;
    public Text teamPlayers = null!;
    public Sprite? selectedSprite;
    public Sprite? nullSprite;
    public Sprite? friendlyTeamSprite;
    public Sprite? friendlyTeamSpritePressed;
    public Sprite? enemyTeamSprite;
    public Sprite? enemyTeamSpritePressed;

    private const float selectedExtraWidth = 80;

    private RectTransform _rectTransform = null!;
    private TeamSelectionList _list = null!;
    private Vector2 _defaultSizeDelta;
    private Team _team;

    // As last shown.
    private string? _teamName;
    /// <summary>
    /// No team has -1 players, so the first count is written even if it is 0.
    /// </summary>
    private int _teamPlayers = -1;
    private bool _friendlyTeam;

    protected override void OnCreate()
    {
        base.OnCreate();
        _rectTransform = (RectTransform)transform;
    }

    public void Initialize(TeamSelectionList list)
    {
        _list = list;
        // The size of an unselected row. Taken while the row is wide, it would make the extra
        // width permanent.
        _defaultSizeDelta = _rectTransform.sizeDelta;
        SetTeam(default);
    }

    private void SetTeam(Team team)
    {
        _team = team;
        // Forgetting the old values makes ShowTeam write those of the new team. False for the side
        // agrees with the enemy sprites set below.
        _teamName = null;
        _teamPlayers = -1;
        _friendlyTeam = false;
        bool isTeam = !team.isNullReference;
        // The disabled sprite doubles as a state: a row with a team is disabled only while
        // selected, and a row without one is disabled throughout.
        ShowSprites(enemyTeamSprite, enemyTeamSpritePressed, isTeam ? selectedSprite : nullSprite);
        interactable = isTeam && team != _list.selectedTeam;
        teamName.sceneObject.SetActive(isTeam);
        teamPlayers.sceneObject.SetActive(isTeam);
    }

    public void RefreshTeam(Team team, bool friendlyTeam, bool selectedTeamChanged)
    {
        if (team != _team)
            SetTeam(team);
        // Without the null test, empty rows would count as selected whenever nothing is, since
        // both sides are then the null reference.
        bool isSelected = !team.isNullReference && team == _list.selectedTeam;
        if (selectedTeamChanged)
        {
            interactable = !team.isNullReference && !isSelected;
            // Built from the default and not from the current size, so repeated refreshes do not
            // add up: the extra width is either 0 or 80.
            _rectTransform.sizeDelta = _defaultSizeDelta + new Vector2(isSelected ? selectedExtraWidth : 0, 0);
        }
        if (!team.isNullReference)
            ShowTeam(friendlyTeam);
    }

    private void ShowTeam(bool friendlyTeam)
    {
        if (_team.name != _teamName)
            teamName.text = _teamName = _team.name;
        if (_team.playerCount != _teamPlayers)
        {
            _teamPlayers = _team.playerCount;
            teamPlayers.text = string.Create(CultureInfo.InvariantCulture, $"{_teamPlayers}/{TankPlayerTeam.maxTeamSize}");
        }
        if (friendlyTeam == _friendlyTeam)
            return;
        _friendlyTeam = friendlyTeam;
        if (friendlyTeam)
            ShowSprites(friendlyTeamSprite, friendlyTeamSpritePressed, selectedSprite);
        else
            ShowSprites(enemyTeamSprite, enemyTeamSpritePressed, selectedSprite);
    }

    private void ShowSprites(Sprite? normal, Sprite? pressed, Sprite? disabled)
    {
        image!.sprite = normal;
        spriteState = new()
        {
            highlighted = pressed,
            pressed = pressed,
            disabled = disabled,
        };
    }

    public override void OnPointerClick(PointerEvent pointer)
    {
        base.OnPointerClick(pointer);
        // Clicking the selected team again has no effect, as the setter ignores an unchanged
        // index.
        if (!_team.isNullReference)
            _list.selectedTeam = _team;
    }
}
