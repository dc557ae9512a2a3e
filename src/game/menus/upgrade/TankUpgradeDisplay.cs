using System.Numerics;
using Social;
using UIDesigner;

namespace Game;

/// <summary>
/// The stage on which each upgrade bought in the menu is shown, one step after the other: the tank drops in, its price is counted off,
/// and the experience fills. The stage sends an event at the end of each step; a step with nothing to show is skipped.
/// </summary>
public sealed class TankUpgradeDisplay : Component
{
    private const string entryState = "Entry";

    /// <summary>Active during an upgrade.</summary>
    public SceneObject stage = null!;

    [Authored]
    private Transform _avatarParent = null!;

    [Authored]
    private Vector3 _avatarStartingPosition;

    [Authored]
    private IntVariableReference _upgradingTankIndex = new();

    /// <summary>The balance to count to.</summary>
    [Authored]
    private IntVariableReference _coins = new();

    /// <summary>Counts to it, beginning with the old balance.</summary>
    [Authored]
    private IntProviderReference _coinsCounter = new();

    /// <summary>What the upgrade costs.</summary>
    [Authored]
    private IntVariableReference _price = new();

    [Authored]
    private StringVariableReference _tankName = new();

    /// <summary>Empty until the backend has answered.</summary>
    [Authored]
    private StringVariableReference _upgradeName = new();

    /// <summary>The experience that the upgrade brought; 0 while none is shown.</summary>
    [Authored]
    private IntVariableReference _earnedXP = new();

    [Authored]
    private EventReference _tankUpgradedEvent = new();

    [Authored]
    private EventReference _tankDroppedEvent = new();

    [Authored]
    private EventReference _coinCountFinishedEvent = new();

    [Authored]
    private EventReference _tierUpdateFinished = new();

    // Hidden at first; the stage's animations bring them back.

    [Authored]
    private Transform _upgradeText = null!;

    [Authored]
    private Transform _continueButton = null!;

    [Authored]
    private float _tierUpdateDelay;

    [Authored]
    private Animator _cameraAnimator = null!;

    private static TankUpgradeDisplay? _instance;

    private Avatar.Tank? _avatar;
    private int _initialXP;

    /// <summary>False after a start into a match, which loads no garage.</summary>
    public static bool exists => _instance != null;

    private Settings.Tank? upgradingTank => Settings.Tank.enabledTanks.ElementAtOrDefault(_upgradingTankIndex.value);

    protected override void OnCreate()
    {
        _instance = this;
        TankVariableUpdater.onTankUpgraded += OnTankUpgraded;
        SocialUser.localUser.onReset += OnSocialUserReset;
        _tankDroppedEvent.AddListener(OnTankDropped);
        _coinCountFinishedEvent.AddListener(OnCoinCountFinished);
        _earnedXP.AddValueChangeListener(OnEarnedXPChanged, execute: true);
        _upgradingTankIndex.AddValueChangeListener(OnUpgradingTankIndexChanged, execute: true);
        Scenes.Keep(sceneObject);
    }

    protected override void OnRemove()
    {
        TankVariableUpdater.onTankUpgraded -= OnTankUpgraded;
        SocialUser.localUser.onReset -= OnSocialUserReset;
        _tankDroppedEvent.RemoveListener(OnTankDropped);
        _coinCountFinishedEvent.RemoveListener(OnCoinCountFinished);
        _earnedXP.RemoveValueChangeListener(OnEarnedXPChanged);
        _upgradingTankIndex.RemoveValueChangeListener(OnUpgradingTankIndexChanged);
        _upgradingTankIndex.SetValue(TankVariableUpdater.noTank);
    }

    // The steps, in their order.

    private void OnUpgradingTankIndexChanged()
    {
        StopRoutines();
        SceneObject.Destroy(_avatar.OrNull()?.sceneObject);
        _avatar = null;
        stage.SetActive(upgradingTank != null);
        if (upgradingTank is not { } tank)
            return;
        _upgradeText.localScale = _continueButton.localScale = default;
        CreateTank(tank);
        _tankName.SetValue(tank.displayName);
        _upgradeName.SetValue("");
        _price.SetValue(Hub.upgradeCostCollection[Hub.progressionCollection[tank]]?.coins ?? 0);
        _initialXP = Hub.playerProgress.tierXP;
        _coinsCounter.SetValue(Hub.progressionCollection.coins);
        _cameraAnimator.PlayState(entryState);
    }

    /// <summary>The backend has confirmed the upgrade.</summary>
    private void OnTankUpgraded()
    {
        if (upgradingTank is not { } tank)
            return;
        int bought = Hub.progressionCollection[tank].upgradeLevel - 1;
        _upgradeName.SetValue(tank.upgradeProgression?.upgrades.ElementAtOrDefault(bought)?.localizedDescription ?? "");
        _tankUpgradedEvent.Send();
    }

    private void OnTankDropped()
    {
        int coins = Hub.progressionCollection.coins;
        _coins.SetValue(coins);
        if (_coinsCounter.value == coins)
            StartRoutine(SkipCount());
    }

    /// <summary>The counter itself sends the event only after it has counted. The other listeners of the last one come first.</summary>
    private Steps SkipCount()
    {
        yield return Wait.Frame;
        _coinCountFinishedEvent.Send();
    }

    private void OnCoinCountFinished()
    {
        StopRoutines();
        StartRoutine(DelayedShowTier());
    }

    private Steps DelayedShowTier()
    {
        yield return Wait.Seconds(_tierUpdateDelay);
        int earned = Hub.playerProgress.tierXP - _initialXP;
        if (earned > 0)
            _earnedXP.SetValue(earned);
        else
            _tierUpdateFinished.Send();
    }

    private void OnEarnedXPChanged()
    {
        if (_earnedXP.value <= 0)
            _tierUpdateFinished.Send();
    }

    private void OnSocialUserReset() => SceneObject.Destroy(sceneObject);

    private void CreateTank(Settings.Tank tank)
    {
        _avatar = DisplayedTank.Create(tank, _avatarParent);
        foreach (var renderer in DisplayedTank.FindBelow<MeshRenderer>(_avatar))
            renderer.castsShadow = false;
        _avatarParent.localPosition = _avatarStartingPosition;
    }
}
