using UIDesigner;

namespace Game.UI;

/// <summary>Introduces tanks that the player has just got for the first time, one after the other.</summary>
public sealed class NewTankPopup : Component, ILocalizedObject
{
    public TweenVisibleBase tweenVisible = null!;

    // The card of the tank's rarity is shown.
    public ChestOpenTankCard commonCard = null!;
    public ChestOpenTankCard uncommonCard = null!;
    public ChestOpenTankCard rareCard = null!;
    public ChestOpenTankCard vipCard = null!;
    public RarityLook? rarityLook;
    public Text tankName = null!;
    public Text tankDescription = null!;
    public Image abilityImage = null!;
    public Text abilityName = null!;

    /// <summary>A format for the name of the ability.</summary>
    public LocalizedString abilityString = new();
    public Text abilityDescription = null!;
    public TankStatIndicator healthIndicator = null!;
    public TankStatIndicator speedIndicator = null!;
    public AudioSource? sound;

    /// <summary>Seconds in which the card turns once.</summary>
    public float turnTime = 0.45f;

    /// <summary>Seconds until the next bar of a stat is filled.</summary>
    public float barTime = 0.03f;

    private readonly Tweening.TweenFlow _entrance = new();
    private readonly Tweening.TweenQueue _stats = new();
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

    private void ShowNextTank()
    {
        var tank = _tanks[^1];
        _tanks.RemoveAt(_tanks.Count - 1);
        _isPresenting = true;
        var card = Refresh(tank);
        tweenVisible.Show();
        Play(card, tank.levelProgression.levels[0].stats);
    }

    private ChestOpenTankCard Refresh(Settings.Tank tank)
    {
        var card = ShowCard(tank);
        rarityLook.OrNull()?.Show(tank.rarity);
        tankName.text = tank.displayName;
        tankDescription.text = tank.localizedDescription;
        if (tank.abilityTemplate is { } ability)
        {
            abilityImage.sprite = ability.icon;
            abilityName.text = TextFormat.Apply(abilityString, TermKeys.Translate(ability.displayName, ability.displayName));
            abilityDescription.text = ability.localizedDescription;
        }
        return card;
    }

    private ChestOpenTankCard ShowCard(Settings.Tank tank)
    {
        var shown = tank.rarity switch
        {
            TankRarity.Common => commonCard,
            TankRarity.Uncommon => uncommonCard,
            TankRarity.VIP => vipCard,
            _ => rareCard,
        };
        shown.SetTank(tank, count: 0, tankIsNew: true);
        foreach (var card in (ReadOnlySpan<ChestOpenTankCard>)[commonCard, uncommonCard, rareCard, vipCard])
            card.sceneObject.SetActive(ReferenceEquals(card, shown));
        return shown;
    }

    // The card turns, and then the bars of both stats fill one after the other.

    private void Play(ChestOpenTankCard card, Settings.Stats stats)
    {
        StopRoutines();
        _entrance.Stop(bringCurrentlyRunningTweenToCompletion: true);
        _stats.Stop(bringCurrentlyRunningTweenToCompletion: true);
        sound.OrNull()?.Play();
        healthIndicator.UpdateStat(0);
        speedIndicator.UpdateStat(0);
        _stats.Add(() => Fill(healthIndicator, stats.healthBars)).Add(() => Fill(speedIndicator, stats.speedBars));
        _entrance
            .Add(0, () => Tweening.CustomAction(card.transform, turnTime, Turn, easeFunction: TweenEasing.Cubic.EaseOut))
            .SetCompletionHandler(_stats.Start);
        StartRoutine(_entrance.Start());
    }

    /// <summary>Once about the upright axis. Both sides are its front.</summary>
    private static void Turn(Transform card, float progress) =>
        card.localScale = card.localScale with { X = card.localScale.Y * MathF.Abs(MathF.Cos(progress * MathF.Tau)) };

    private Tweening.Tween Fill(TankStatIndicator indicator, int bars) =>
        Tweening.CustomAction(
            indicator.transform,
            bars * barTime,
            (_, progress) => indicator.UpdateStat((int)MathF.Round(bars * progress)),
            easeFunction: TweenEasing.Linear.EaseNone
        );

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
