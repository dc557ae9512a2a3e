using System.Globalization;
using UIDesigner;

namespace Game.UI.HUD;

/// <summary>The level of the player's tank, its progress to the next one, and the button that levels it up.</summary>
[CallOrder(late: 90)]
public sealed class TankLevelDisplay : Component, ILocalizedObject
{
    public Text level = null!;
    public Text progressText = null!;

    /// <summary>Hidden while the next level is paid for, and at the last one.</summary>
    public ProgressBar progressBar = null!;
    public SceneObject levelUpButton = null!;

    /// <summary>Played when the progress bar makes room for the button, and when it returns.</summary>
    public GlobalAudioSourceSettings? levelUpActivatedAudioSource;

    /// <summary>Of the first level; {0} is the number of stars.</summary>
    public LocalizedString starString = new();
    public LocalizedString starsString = new();

    private const int unknown = -1;

    private readonly LocalPlayerFollower _player = new();
    private int _level;
    private int _resources;

    protected override void OnCreate() => _player.ShowWithTank(sceneObject, OnTankAdded);

    protected override void OnRemove() => _player.End();

    private void OnTankAdded(PlayerTank tank) => _level = _resources = unknown;

    protected override void OnLateUpdate()
    {
        if (_player.tank is not { } tank)
            return;
        ShowLevel(tank.level);
        ShowResources(tank);
        ShowButton(tank.canLevelUp, tank.resourcesNeededForNextLevel);
    }

    private void ShowLevel(int newLevel)
    {
        if (newLevel == _level)
            return;
        _level = newLevel;
        _resources = unknown;
        level.text = TextFormat.Apply(newLevel <= 0 ? starString : starsString, newLevel + 1);
    }

    private void ShowResources(PlayerTank tank)
    {
        if (tank.resources == _resources)
            return;
        _resources = tank.resources;
        int collected = tank.currentLevelResources,
            needed = tank.netNextLevelResourceRequirement;
        progressText.text =
            collected < needed
                ? string.Create(CultureInfo.InvariantCulture, $"{collected}/{needed}")
                : tank.resources.ToString(CultureInfo.InvariantCulture);
        progressBar.SetProgress(tank.normalizedCurrentLevelResources);
    }

    private void ShowButton(bool canLevelUp, int missingResources)
    {
        levelUpButton.SetActive(canLevelUp);
        bool showsProgress = !canLevelUp && missingResources > 0;
        if (showsProgress == progressBar.sceneObject.activeSelf)
            return;
        progressBar.sceneObject.SetActive(showsProgress);
        levelUpActivatedAudioSource?.Play();
    }

    /// <summary>Called by the button.</summary>
    public void OnLevelUpButtonClicked() => _player.tank?.LevelUp();
}
