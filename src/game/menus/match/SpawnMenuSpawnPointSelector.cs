/*
 * Lets a player without a tank move the view between teammates who can be spectated. The respawn
 * menu passes in the player and calls UpdateSelector on each of its updates, which recounts those
 * teammates and chooses between dots, arrows and the random spawn point button. A click disables
 * its buttons and asks the player for another target; the menu's target change handler then
 * enables them again. The small component at the end only colours one dot.
 */
using System.Numerics;

namespace Game;

/// <summary>Selects which living teammate to spectate, or another spawn point when there is none.</summary>
public sealed class SpawnMenuSpawnPointSelector : Component
{
    /// <summary>A dot for each living teammate.</summary>
    public SpawnMenuSpawnPointSelectorPlayer[] playerImages = [];
    public Button nextPlayerButton = null!;
    public Button previousPlayerButton = null!;
    public Text playerNameText = null!;

    /// <summary>Contains the name of the spectated teammate, and the dots.</summary>
    public SceneObject playerArea = null!;

    /// <summary>Contains the two arrow buttons.</summary>
    public SceneObject playerSelectionArea = null!;
    public Button randomSpawnPointButton = null!;

    /// <summary>The distance between two dots.</summary>
    public float playerSpacing;

    /// <summary>Seconds that the name takes to flip when it changes.</summary>
    public float flipDuration = 0.12f;

    /// <summary>
    /// The private helpers use this with "!", because their callers have already returned when it
    /// is null.
    /// </summary>
    private TankPlayer? _player;

    /// <summary>Null outside of a match.</summary>
    public void SetPlayer(TankPlayer? player) => _player = player;

    public void UpdateSelector()
    {
        if (_player is null)
            return;
        var members = _player.team.players;
        int count = 0;
        for (int i = 0; i < members.Count; i++)
            if (CanBeSelected(members[i]))
                count++;
        ShowArrows(count > 1);
        ShowRandomSpawnPointButton(count == 0);
        playerArea.SetActive(count > 0);
        if (count > 0)
            UpdateDots(members, count);
    }

    /// <summary>Enables all buttons again: the click that disabled them has taken effect.</summary>
    public void OnPlayerSpectateTargetChanged() =>
        nextPlayerButton.interactable = previousPlayerButton.interactable = randomSpawnPointButton.interactable = true;

    public void OnNextPlayerButtonClicked() => SelectPlayer(step: 1);

    public void OnPreviousPlayerButtonClicked() => SelectPlayer(step: -1);

    public void OnSpectateRandomSpawnPointButtonClicked()
    {
        randomSpawnPointButton.interactable = false;
        _player?.SpectateRandomSpawnPoint();
    }

    private bool CanBeSelected(TankPlayer.TankPlayerReference member) => member.canBeSpectated && member != _player;

    private void ShowArrows(bool shown)
    {
        // Acts only on a change. Without this, the next update would enable arrows that a click
        // has just disabled.
        if (playerSelectionArea.activeSelf == shown)
            return;
        playerSelectionArea.SetActive(shown);
        if (shown)
            nextPlayerButton.interactable = previousPlayerButton.interactable = true;
    }

    private void ShowRandomSpawnPointButton(bool shown)
    {
        // The same guard, which here also keeps SpectateBestTarget from being called on every
        // update while teammates are alive.
        if (randomSpawnPointButton.sceneObject.activeSelf == shown)
            return;
        randomSpawnPointButton.sceneObject.SetActive(shown);
        if (shown)
            randomSpawnPointButton.interactable = true;
        else
            _player!.SpectateBestTarget();
    }

    private void UpdateDots(TankPlayerTeam.TankPlayerTeamPlayersList members, int count)
    {
        int selected = GetSelectedPlayerIndex(members),
            dot = 0;
        for (int i = 0; i < members.Count; i++)
        {
            if (!CanBeSelected(members[i]))
                continue;
            if (i == selected)
                ShowName(members[i].name ?? "");
            // There may be more teammates than dots; stopping here keeps the index inside the
            // array.
            if (dot == playerImages.Length)
                break;
            var image = playerImages[dot];
            image.sceneObject.SetActive(true);
            // Centres the row on its parent: with a spacing of 20, three dots lie at -20, 0 and
            // 20, and two at -10 and 10.
            image.rectTransform.localPosition = new Vector3((dot - (count - 1) * 0.5f) * playerSpacing, 0, 0);
            image.UpdateSelected(i == selected);
            dot++;
        }
        for (; dot < playerImages.Length; dot++)
            playerImages[dot].sceneObject.SetActive(false);
    }

    private void ShowName(string name)
    {
        // Called on every update, so an unchanged name must not restart the flip.
        if (playerNameText.text == name)
            return;
        playerNameText.text = name;
        playerNameText.transform.localScale = new(1, 0.1f, 1);
        Tweening.ScaleTo(playerNameText.transform, flipDuration, Vector3.One, easeFunction: TweenEasing.Cubic.EaseOut);
    }

    /// <summary>-1 while no team member is spectated.</summary>
    private int GetSelectedPlayerIndex(TankPlayerTeam.TankPlayerTeamPlayersList players)
    {
        // The target can also be something other than a player, such as a spawn point.
        if (_player!.currentSpectateTarget is not TankPlayer watched)
            return -1;
        for (int i = 0; i < players.Count; i++)
            if (players[i] == watched)
                return i;
        return -1;
    }

    /// <summary>Disables both arrows until the spectate target has changed.</summary>
    private void SelectPlayer(int step)
    {
        nextPlayerButton.interactable = previousPlayerButton.interactable = false;
        if (_player is null)
            return;
        var members = _player.team.players;
        int count = members.Count,
            selected = GetSelectedPlayerIndex(members);
        if (count < 2)
            return;
        for (int i = 1; i <= count; i++)
        {
            // In C#, % keeps the sign of a negative number, hence the added count. In a team of
            // three, a step back from index 0 gives -1, then 2. The loop runs up to count, so the
            // search goes once round the team and skips members who can't be spectated.
            var member = members[((selected + step * i) % count + count) % count];
            if (!member.canBeSpectated)
                continue;
            _player.SpectatePlayer(member);
            return;
        }
    }
}

/// <summary>The dot of one teammate.</summary>
public sealed class SpawnMenuSpawnPointSelectorPlayer : Component
{
    public Color selectedColor;
    public Color unselectedColor;

    public RectTransform rectTransform => (RectTransform)transform;

    private Image _image = null!;

    protected override void OnCreate() => _image = GetComponent<Image>()!;

    public void UpdateSelected(bool selected) => _image.color = selected ? selectedColor : unselectedColor;
}
