/*
 * Lists players in rows that are laid out once, on creation, and then reused. OnPlayerAddTank and
 * OnPlayerRemoveTank merely show and hide the board, whichever player is passed; Fill writes the
 * rows in the order it is given and does not sort. Each row passes its player to a card, then
 * copies the name back from the card's object into its own texts.
 */
using System.Globalization;

namespace Game.UI;

/// <summary>The older standings of a match. Whoever shows them also fills them.</summary>
public sealed class Scoreboard : Component
{
    public ScoreboardPlayer scoreboardPlayerTemplate = null!;

    private const int maxRows = 8;

    private readonly LocalPlayerFollower _follower = new();
    private ScoreboardPlayer[] _scoreboardPlayers = [];

    private Game.TankPlayer? localPlayer => _follower.controller?.player;

    protected override void OnCreate()
    {
        _follower.Begin();
        _scoreboardPlayers = LayoutHelper.LayoutElementsInParentVertical(
            scoreboardPlayerTemplate,
            (RectTransform)transform,
            maxRows,
            useAnchoredPosition: false
        );
    }

    protected override void OnStart() => sceneObject.SetActive(false);

    protected override void OnRemove() => _follower.End();

    public void OnPlayerAddTank(Game.TankPlayer player) => sceneObject.SetActive(true);

    public void OnPlayerRemoveTank(Game.TankPlayer player) => sceneObject.SetActive(false);

    /// <param name="players">The best first. Those without a row are left out.</param>
    public void Fill(IReadOnlyList<Game.TankPlayer> players)
    {
        // Visits every row, so that rows left from a longer list are hidden. With 8 rows, 3
        // players fill ranks 1 to 3 and hide five rows; of 10 players the last two are dropped.
        for (int i = 0; i < _scoreboardPlayers.Length; i++)
        {
            var row = _scoreboardPlayers[i];
            row.sceneObject.SetActive(i < players.Count);
            if (i < players.Count)
                row.Show(players[i], rank: i + 1, score: players[i].stars, players[i] == localPlayer);
        }
    }
}

/// <summary>A row of the <see cref="Scoreboard"/>.</summary>
public sealed class ScoreboardPlayer : Component
{
    public Text rankText = null!;
    public Text nameText = null!;
    public Text scoreText = null!;

    /// <summary>The player's card, whose object is named after the player.</summary>
    public TankPlayer card = null!;
    public Color defaultColor = Color.white;
    public Color localPlayerColor = Color.white;

    /// <summary>
    /// Here TankPlayer is the card's type in this namespace, while Game.TankPlayer is the player in
    /// the match.
    /// </summary>
    private TankPlayer? _player;
    private string _playerRank = "";
    private string? _playerName;
    private string _playerScore = "";

    public void Show(Game.TankPlayer player, int rank, int score, bool isLocalPlayer)
    {
        // Has to come before UpdatePlayer below, which takes the displayed name from this object.
        card.sceneObject.name = player.name ?? "";
        card.UpdatePlayer(new(player), isLocalPlayer);
        _playerRank = rank.ToString(CultureInfo.InvariantCulture);
        _playerScore = score.ToString(CultureInfo.InvariantCulture);
        _player = null; // or an old score would stay
        UpdatePlayer(card, isLocalPlayer);
    }

    public void UpdatePlayer(TankPlayer player, bool isLocalPlayer)
    {
        // Compares only card and name, not rank, score or colour. A direct call with the same card
        // and an unchanged name therefore leaves the row as it is; Show gets past this by clearing
        // _player.
        if (player == _player && player.sceneObject.name == _playerName)
            return;
        _player = player;
        _playerName = player.sceneObject.name;
        rankText.text = _playerRank;
        nameText.text = _playerName;
        scoreText.text = _playerScore;
        rankText.color = nameText.color = scoreText.color = isLocalPlayer ? localPlayerColor : defaultColor;
    }
}
