/*
 * Binds a button to the local player's tank. The follower's callbacks store the tank, attach to
 * its ability event and show or hide the button. While a tank is stored, OnUpdate reads its state
 * and hands it to ShowCharge, ShowUse and ShowIcon, which compare it with what is already shown.
 * Clicks only ask the tank to use its ability; the sound of use waits for the tank's event.
 */
namespace Game.UI.HUD;

/// <summary>Uses the ability of the player's tank, and shows its charge. Hidden for a tank without an ability.</summary>
public sealed class TankAbilityButton : Button
{
    public Image abilityIconImage = null!;

    /// <summary>Fills while the ability charges, and empties while it runs.</summary>
    public Image? chargeLevelImage;
    public Text chargeLevelText = null!;

    /// <summary>Played when the ability becomes ready, and when it no longer is.</summary>
    public GlobalAudioSourceSettings? readyAudioSource;
    public GlobalAudioSourceSettings? usedAudioSource;

    private const float unknown = -1;

    private readonly LocalPlayerFollower _player = new();
    private PlayerTank? _tank;
    private bool _abilityIconActivated;
    /// <summary>
    /// -1 is far from an empty charge of 0, so the first comparison fails and the text gets
    /// written.
    /// </summary>
    private float _normalizedAbilityResources = unknown;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Taken from the scene, so that the first ShowIcon compares with the icon's real state.
        _abilityIconActivated = abilityIconImage.sceneObject.activeSelf;
        sceneObject.SetActive(false);
        _player.onTankAdded = OnTankAdded;
        _player.onTankRemoved = OnTankRemoved;
        _player.Begin();
    }

    protected override void OnRemove() => _player.End();

    private void OnTankAdded(PlayerTank tank)
    {
        _tank = tank;
        tank.onAbilityUsed += OnAbilityUsed;
        // The icon decides whether the tank counts as having an ability.
        sceneObject.SetActive(tank.abilityIcon != null);
    }

    private void OnTankRemoved(PlayerTank tank)
    {
        _tank = null;
        // Without this, the former tank would still play the sound here.
        tank.onAbilityUsed -= OnAbilityUsed;
        sceneObject.SetActive(false);
    }

    public override void OnPointerClick(PointerEvent pointer)
    {
        base.OnPointerClick(pointer);
        _tank?.UseAbility();
    }

    /// <summary>By this button, or by a key.</summary>
    private void OnAbilityUsed() => usedAudioSource?.Play();

    protected override void OnUpdate()
    {
        if (_tank is not { } tank)
            return;
        abilityIconImage.sprite = tank.abilityIcon;
        ShowCharge(tank);
        ShowUse(tank.canUseAbility);
        ShowIcon(tank.usingAbility || tank.canUseAbility);
    }

    private void ShowCharge(PlayerTank tank)
    {
        if (chargeLevelImage == null)
            return;
        if (tank.usingAbility)
        {
            // The percentage is left alone, because ShowIcon puts the icon in its place during
            // use.
            chargeLevelImage.fill = tank.normalizedAbilityTimeRemaining;
            return;
        }
        float charge = tank.normalizedAbilityResources;
        if (Maths.Approximately(charge, _normalizedAbilityResources))
            return;
        _normalizedAbilityResources = chargeLevelImage.fill = charge;
        // Rounded down, so 0.999 shows 99% and 100% appears only at full charge.
        chargeLevelText.text = $"{MathF.Floor(charge * 100)}%";
    }

    private void ShowUse(bool canUse)
    {
        // The button's own interactable flag serves as the remembered state, so the code below
        // runs once per change.
        if (canUse == interactable)
            return;
        interactable = canUse;
        chargeLevelImage.OrNull()?.sceneObject.SetActive(!canUse);
        readyAudioSource?.Play();
    }

    private void ShowIcon(bool activated)
    {
        if (activated == _abilityIconActivated)
            return;
        _abilityIconActivated = activated;
        abilityIconImage.sceneObject.SetActive(activated);
        chargeLevelText.sceneObject.SetActive(!activated);
    }
}
