using System.Globalization;

namespace Game.UI;

/// <summary>Introduces tanks that the player has just got for the first time, one after the other.</summary>
public sealed class NewTankPopup : Component, ILocalizedObject
{
    public TweenVisibleBase tweenVisible = null!;
    public Text tankName = null!;
    public Text tankDescription = null!;
    public Image abilityImage = null!;
    public Text abilityName = null!;

    /// <summary>A format for the name of the ability.</summary>
    public LocalizedString abilityString = new();
    public Text abilityDescription = null!;
    public TankStatIndicator healthIndicator = null!;
    public TankStatIndicator speedIndicator = null!;

    private List<Settings.Tank> _tanks = [];
    private Action? _closeCallback;
    private bool _isPresenting;

    /// <summary>The first Show may have activated the popup just now.</summary>
    protected override void OnStart()
    {
        if (!_isPresenting)
            sceneObject.SetActive(false);
    }

    /// <param name="tanks">The last one comes first. The list is emptied meanwhile.</param>
    /// <param name="onClosed">Called when the player has seen them all.</param>
    public void Show(List<Settings.Tank> tanks, Action? onClosed)
    {
        _tanks = tanks;
        _closeCallback = onClosed;
        sceneObject.SetActive(true);
        ShowNextTank();
    }

    public void OnNextClicked()
    {
        if (!_isPresenting)
            return;
        _isPresenting = false;
        tweenVisible.Hide(OnHidden);
    }

    public void LogTerms(IDictionary<string, string> terms) => abilityString.LogKey(terms);

    private void ShowNextTank()
    {
        var tank = _tanks[^1];
        _tanks.RemoveAt(_tanks.Count - 1);
        _isPresenting = true;
        Refresh(tank);
        tweenVisible.Show();
    }

    private void Refresh(Settings.Tank tank)
    {
        tankName.text = tank.displayName;
        tankDescription.text = tank.localizedDescription;
        if (tank.abilityTemplate is { } ability)
        {
            abilityImage.sprite = ability.icon;
            abilityName.text = string.Format(
                CultureInfo.InvariantCulture,
                abilityString.text,
                TermKeys.Translate(ability.displayName, ability.displayName)
            );
            abilityDescription.text = ability.localizedDescription;
        }
        var stats = tank.levelProgression.levels[0].stats;
        healthIndicator.UpdateStat(stats.healthBars);
        speedIndicator.UpdateStat(stats.speedBars);
    }

    private void OnHidden()
    {
        if (_tanks.Count > 0)
        {
            ShowNextTank();
            return;
        }
        if (_closeCallback is not { } callback)
            return;
        _closeCallback = null;
        sceneObject.SetActive(false);
        callback();
    }
}
