/*
 * Draws a team's players in two ways. The menu holds one team, which SetTeam swaps, and redraws
 * its places on every update, so a change of members needs no event. Each place chooses between a
 * player card and an empty background by whether its reference is null. The list stands apart from
 * the menu: it builds its cards once, and its Refresh shows as many as the team has players.
 */
using Team = Game.TankPlayerTeam.TankPlayerTeamReference;

namespace Game.UI;

/// <summary>Shows a single team with its members, and a button that joins it.</summary>
public sealed class TeamInfoMenu : Component
{
    public SingleClickButton joinButton = null!;
    public TeamInfoMenuPlayer[] players = [];

    public Team team { get; private set; }

    private readonly LocalPlayerFollower _follower = new();
    private double _requestTime;

    protected override void OnCreate()
    {
        sceneObject.SetActive(false);
        _follower.Begin();
    }

    protected override void OnRemove() => _follower.End();

    /// <summary>The null reference closes the menu.</summary>
    public void SetTeam(Team shown)
    {
        if (team == shown)
            return;
        var player = _follower.controller?.player;
        // The old team has to be released before the field is overwritten, and the new one is
        // viewed only after that. The null reference is passed to neither call.
        if (!team.isNullReference)
            player?.StopViewingTeam(team);
        team = shown;
        sceneObject.SetActive(!team.isNullReference);
        if (!team.isNullReference)
            player?.StartViewingTeam(team);
        joinButton.hasBeenClicked = false;
        Refresh();
    }

    protected override void OnUpdate()
    {
        // Unlocks the button when longestRequest has passed since the click, because a refusal
        // brings no answer. With a limit of 3 seconds, a click at 10 can be repeated after 13.
        if (Time.unscaledTime > _requestTime + TeamSelectionList.longestRequest)
            joinButton.hasBeenClicked = false;
        Refresh();
    }

    public void Refresh()
    {
        var player = _follower.controller?.player;
        for (int i = 0; i < players.Length; i++)
            players[i].UpdatePlayer(team.players[i], player != null && team.players[i] == player);
        joinButton.sceneObject.SetActive(!team.isNullReference && !team.full && team != player?.team);
    }

    /// <summary>Called by the button.</summary>
    public void JoinTeam()
    {
        _requestTime = Time.unscaledTime;
        _follower.controller?.player.JoinTeam(team);
    }
}

/// <summary>A place in a team: a card for its player, or an empty background.</summary>
public sealed class TeamInfoMenuPlayer : Component
{
    public Image background = null!;
    public TankPlayer player = null!;
    public Sprite? backgroundNullSprite;
    public Sprite? backgroundPlayerSprite;

    public void UpdatePlayer(Game.TankPlayer.TankPlayerReference shown, bool localPlayer)
    {
        bool isFree = shown.isNullReference;
        player.sceneObject.SetActive(!isFree);
        if (!isFree)
            player.UpdatePlayer(shown, localPlayer);
        var sprite = isFree ? backgroundNullSprite : backgroundPlayerSprite;
        // The menu comes here on every update, so the sprite is assigned only when it differs.
        if (background.sprite != sprite)
            background.sprite = sprite;
    }
}

/// <summary>The players of a team, side by side.</summary>
public sealed class TeamInfoMenuPlayerList : Component
{
    public TankPlayer playerTemplate = null!;

    private TankPlayer[] _displayPlayers = [];

    /// <summary>
    /// Makes as many cards as a team can have players, so Refresh only switches them on or off.
    /// </summary>
    protected override void OnCreate() =>
        _displayPlayers = LayoutHelper.LayoutElementsInParentHorizontal(
            playerTemplate,
            (RectTransform)transform,
            TankPlayerTeam.maxTeamSize,
            useAnchoredPosition: false
        );

    public void Refresh(Game.TankPlayer.TankPlayerReference player, Team team)
    {
        for (int i = 0; i < _displayPlayers.Length; i++)
        {
            _displayPlayers[i].sceneObject.SetActive(i < team.playerCount);
            if (i < team.playerCount)
                _displayPlayers[i].UpdatePlayer(team.players[i], team.players[i] == player);
        }
    }
}
