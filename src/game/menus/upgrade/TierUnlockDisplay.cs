using System.Numerics;
using UIDesigner;

namespace Game;

/// <summary>
/// Shows the experience that an upgrade brought: the way to the next tier fills, and a notice tells of a tier that was reached. Of several
/// tiers at once, only the last one is shown.
/// </summary>
public sealed class TierUnlockDisplay : Component
{
    /// <summary>Set to begin, and back to 0 at the end.</summary>
    [Authored]
    private IntVariableReference _earnedXP = new();

    [Authored]
    private BoolVariableReference _xpBarVisible = new();

    [Authored]
    private BoolVariableReference _tierUnlockVisible = new();

    /// <summary>How full the bar gets, from 0 to 1.</summary>
    [Authored]
    private FloatVariableReference _progress = new();

    /// <summary>Fills the bar, beginning with the old experience.</summary>
    [Authored]
    private FloatProviderReference _xpBarProgress = new();

    /// <summary>The number of the tier that the bar leads to.</summary>
    [Authored]
    private IntVariableReference _currentTier = new();

    [Authored]
    private IntVariableReference _unlockedTier = new();

    /// <summary>How many tanks the new tier has.</summary>
    [Authored]
    private IntVariableReference _unlockedTanks = new();

    [Authored]
    private EventReference _xpBarShownEvent = new();

    [Authored]
    private EventReference _xpCountedEvent = new();

    [Authored]
    private EventReference _tierUnlockAnimationFinishedEvent = new();

    /// <summary>Templates, one for each tier from the second on.</summary>
    [Authored]
    private Transform[] _tierUnlockIcons = [];

    [Authored]
    private Transform _tierUnlockParent = null!;

    /// <summary>In degrees.</summary>
    [Authored]
    private Vector3 _initialTierUnlockRotation;

    private Transform? _tierUnlockIcon;

    private static TierCostCollection costs => Hub.tierCostCollection;
    private static int experience => Hub.playerProgress.tierXP;
    private int experienceBefore => experience - _earnedXP.value;
    private bool hasReachedTier => costs.GetCurrentTier(experienceBefore) != costs.GetCurrentTier(experience);

    protected override void OnCreate()
    {
        _xpBarShownEvent.AddListener(OnXPBarShown);
        _xpCountedEvent.AddListener(OnXPCounted);
        _tierUnlockAnimationFinishedEvent.AddListener(OnTierUnlockAnimationFinished);
        _earnedXP.AddValueChangeListener(OnEarnedXPChanged, execute: true);
    }

    protected override void OnRemove()
    {
        _xpBarShownEvent.RemoveListener(OnXPBarShown);
        _xpCountedEvent.RemoveListener(OnXPCounted);
        _tierUnlockAnimationFinishedEvent.RemoveListener(OnTierUnlockAnimationFinished);
        _earnedXP.RemoveValueChangeListener(OnEarnedXPChanged);
        _xpBarVisible.SetValue(false);
        _tierUnlockVisible.SetValue(false);
        _earnedXP.SetValue(0);
    }

    private void OnEarnedXPChanged()
    {
        if (_earnedXP.value <= 0)
            return;
        if (!costs.GetNextTier(experienceBefore, out var next))
        {
            _earnedXP.SetValue(0); // no bar leads on from the last tier
            return;
        }
        _currentTier.SetValue((int)next + 1);
        _xpBarProgress.SetValue(costs.GetCurrentTierPercent(experienceBefore));
        _xpBarVisible.SetValue(true);
    }

    private void OnXPBarShown()
    {
        float target = hasReachedTier ? 1 : costs.GetCurrentTierPercent(experience);
        _progress.SetValue(target);
        if (Maths.Approximately(_xpBarProgress.value, target))
            _xpCountedEvent.Send(); // a bar sends it only after it has moved
    }

    private void OnXPCounted()
    {
        _xpBarVisible.SetValue(false);
        if (hasReachedTier)
            ShowTier(costs.GetCurrentTier(experience));
        else
            _earnedXP.SetValue(0);
    }

    private void ShowTier(TankTier tier)
    {
        _unlockedTier.SetValue((int)tier + 1);
        _unlockedTanks.SetValue(Settings.Tank.tiers[(int)tier].tanks);
        if (_tierUnlockIcons.Length > 0)
        {
            var icon = _tierUnlockIcons[Math.Clamp((int)tier - 1, 0, _tierUnlockIcons.Length - 1)];
            _tierUnlockIcon = SceneObject.Copy(icon, _tierUnlockParent);
            _tierUnlockIcon.localPosition = default;
            _tierUnlockIcon.localRotation = Quaternion.Identity;
            _tierUnlockIcon.localScale = Vector3.One;
        }
        _tierUnlockParent.localEuler = _initialTierUnlockRotation;
        _tierUnlockVisible.SetValue(true);
    }

    private void OnTierUnlockAnimationFinished()
    {
        _tierUnlockVisible.SetValue(false);
        SceneObject.Destroy(_tierUnlockIcon.OrNull()?.sceneObject);
        _tierUnlockIcon = null;
        _earnedXP.SetValue(0);
    }
}
