/*
 * Queues the player's combat and collection events and shows them as single messages that grow,
 * stay and shrink. Handlers subscribed to the controller's player store a name, call ShowNext and
 * play a sound at once, even if the message has to wait. ShowNext does nothing while a message is
 * up; when that one has shrunk, OnShrunk calls it again, until nothing is left.
 */
using System.Numerics;

namespace Game.UI.HUD;

/// <summary>Shows, one after the other, whose tanks the player destroyed, who destroyed the player's tank, and what was won.</summary>
public sealed class KillMessage : Component, ILocalizedObject
{
    public Text messageText = null!;
    public Text nameText = null!;

    /// <summary>Takes one of the three colors.</summary>
    public Image mark = null!;
    public Image picture = null!;
    public Sprite? destroyedIcon;
    public Sprite? collectedIcon;
    public Color destroyedColor = Color.white;
    public Color destroyedByColor = Color.white;
    public Color collectedColor = Color.white;
    public LocalizedString destroyedText = new();
    public LocalizedString destroyedByText = new();

    /// <summary>For a chest or engram.</summary>
    public LocalizedString collectedText = new();

    /// <summary>The name of a destroyed tank without a player.</summary>
    public LocalizedString emptyTankText = new();

    /// <summary>The destroyer's name when it was the player, such as by self-destruction.</summary>
    public LocalizedString yourselfText = new();

    /// <summary>The same when it was the closed zone.</summary>
    public LocalizedString zoneText = new();

    /// <summary>The same when it was a guard or a hazard.</summary>
    public LocalizedString arenaText = new();
    public GlobalAudioSourceSettings? destroyedTankAudioSource;
    public GlobalAudioSourceSettings? tankDestroyedAudioSource;
    public GlobalAudioSourceSettings? collectedChestAudioSource;
    public GlobalAudioSourceSettings? collectedEngramAudioSource;

    private const float growDuration = 0.2f;
    private const float showDuration = 1.5f;

    /// <summary>
    /// Covers growing, waiting and shrinking, because Show and Shrink store their tweens in the
    /// same reference.
    /// </summary>
    public bool showingKillMessage => _tweenReference.active;

    private readonly LocalPlayerFollower _player = new();
    /// <summary>
    /// The numbers here and below are initial capacities, not limits; a queue grows when more names
    /// wait.
    /// </summary>
    private readonly Queue<string> _destroyedTankNames = new(10);
    private readonly Queue<string> _collectedItemNames = new(5);
    private string? _destroyerName; // only the latest is shown
    private Tweening.TweenReference _tweenReference;

    protected override void OnCreate()
    {
        sceneObject.SetActive(false);
        _player.onControllerAdded = OnControllerAdded;
        _player.onControllerRemoved = OnControllerRemoved;
        _player.Begin();
    }

    protected override void OnRemove() => _player.End();

    private void OnControllerAdded(TankPlayerController controller)
    {
        controller.player.onDestroyedPlayerTank += OnDestroyedPlayerTank;
        controller.player.onTankDestroyedByPlayer += OnTankDestroyedByPlayer;
        controller.player.onChestCollected += OnChestCollected;
        controller.player.onEngramCollected += OnEngramCollected;
    }

    /// <summary>
    /// Mirrors OnControllerAdded. A handler added there must be removed here, or the old player
    /// would go on raising messages.
    /// </summary>
    private void OnControllerRemoved(TankPlayerController controller)
    {
        controller.player.onDestroyedPlayerTank -= OnDestroyedPlayerTank;
        controller.player.onTankDestroyedByPlayer -= OnTankDestroyedByPlayer;
        controller.player.onChestCollected -= OnChestCollected;
        controller.player.onEngramCollected -= OnEngramCollected;
    }

    private void OnDestroyedPlayerTank(DestroyedPlayerTankInfo victim)
    {
        // The text is resolved now, so a waiting name no longer depends on the victim.
        _destroyedTankNames.Enqueue(victim.player.isNullReference ? emptyTankText.text : victim.name);
        ShowNext();
        destroyedTankAudioSource?.Play();
    }

    private void OnTankDestroyedByPlayer(DestroyedPlayerTankInfo destroyer)
    {
        // The order matters: the player himself is tested first, then any other player, and only a
        // destroyer without a player is put down to the zone or the arena.
        _destroyerName =
            destroyer.player == _player.controller!.player ? yourselfText.text
            : !destroyer.player.isNullReference ? destroyer.name
            : (Redzone.burnsLocalPlayer ? zoneText : arenaText).text;
        ShowNext();
        tankDestroyedAudioSource?.Play();
    }

    private void OnChestCollected(Drops.Chest chest) => OnCollected(chest.localizedDisplayName, collectedChestAudioSource);

    private void OnEngramCollected(Engram engram) => OnCollected(engram.localizedDisplayName, collectedEngramAudioSource);

    private void OnCollected(string name, GlobalAudioSourceSettings? sound)
    {
        _collectedItemNames.Enqueue(name);
        ShowNext();
        sound?.Play();
    }

    private void ShowNext()
    {
        if (showingKillMessage)
            return;
        // Destroyed tanks go first, then the destroyer, then items. If a chest is collected and
        // the player's tank is then destroyed while a message is up, the destroyer is shown before
        // the chest. A message already showing is not interrupted.
        if (_destroyedTankNames.TryDequeue(out var victim))
            Show(destroyedText.text, victim, destroyedColor, destroyedIcon);
        else if (!string.IsNullOrEmpty(_destroyerName))
        {
            Show(destroyedByText.text, _destroyerName, destroyedByColor, destroyedIcon);
            // Cleared once shown, or it would come up again after each message and keep the items
            // waiting.
            _destroyerName = null;
        }
        else if (_collectedItemNames.TryDequeue(out var item))
            Show(collectedText.text, item, collectedColor, collectedIcon);
    }

    private void Show(string message, string name, Color color, Sprite? icon)
    {
        picture.sprite = icon;
        messageText.text = message;
        nameText.text = name;
        mark.color = color;
        // Set before activation, so that the message does not appear at full size first.
        // Back.EaseOut then overshoots the full size slightly before settling.
        transform.localScale = Vector3.Zero;
        sceneObject.SetActive(true);
        _tweenReference = Tweening
            .ScaleTo(transform, growDuration, Vector3.One, easeFunction: TweenEasing.Back.EaseOut)
            .SetCompletionHandler(Shrink)
            .GetReference();
    }

    /// <summary>
    /// The waiting time is the delay of this tween, so a message takes 0.2 + 1.5 + 0.2 = 1.9 s in
    /// all.
    /// </summary>
    private void Shrink() =>
        _tweenReference = Tweening
            .ScaleTo(transform, growDuration, Vector3.Zero, showDuration, TweenEasing.Quadratic.EaseIn)
            .SetCompletionHandler(OnShrunk)
            .GetReference();

    /// <summary>
    /// Relies on the finished tween no longer being active at this point; otherwise ShowNext would
    /// return at once and the queues would wait for the next event.
    /// </summary>
    private void OnShrunk()
    {
        sceneObject.SetActive(false);
        ShowNext();
    }
}
