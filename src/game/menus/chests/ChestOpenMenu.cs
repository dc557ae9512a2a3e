using System.Numerics;
using BackendPlatform.ClientModels;

namespace Game;

/// <summary>
/// Covers the screen while any chest is opened: waits for the answer, lets the chest drop and open, shows a card for each reward, and
/// then the tanks that are new.
/// </summary>
public sealed class ChestOpenMenu : Component
{
    /// <summary>Seconds between the purchase of a starter pack and its chest.</summary>
    private const float starterPackDelay = 0.5f;

    /// <summary>How far the cards are fanned out when they appear.</summary>
    private const float leastFan = 0.01f;

    public static event Action? onBeginOpenChest;

    /// <summary>The player has seen what was in the chest. Not raised after a failure.</summary>
    public static event Action? onFinishOpenChest;

    /// <summary>From the request until the screen has faded out.</summary>
    public static bool openingChest => _step != Step.Hidden;

    public TweenVisibleBase background = null!;
    public ChestOpenSequence chestOpenSequence = null!;

    /// <summary>Renders the chest. The cards lie in front of it.</summary>
    public Camera sequenceCamera = null!;
    public Transform cardsParent = null!;
    public UI.NewTankPopup newTankPopup = null!;
    public Button continueButton = null!;
    public SceneObject tapToContinueText = null!;
    public SceneObject waitingIndicator = null!;

    /// <summary>Shines behind an open chest.</summary>
    public SceneObject openedLight = null!;

    public ChestOpenTankCard commonTankCardTemplate = null!;
    public ChestOpenTankCard uncommonTankCardTemplate = null!;
    public ChestOpenTankCard rareTankCardTemplate = null!;
    public ChestOpenTankCard vipTankCardTemplate = null!;
    public ChestOpenCoinCard coinCardTemplate = null!;
    public ChestOpenCoinCard gemsCardTemplate = null!;

    public float cardFanDuration;
    public float cardScaleDuration;

    /// <summary>How far the fan reaches, as a share of half the view's width.</summary>
    public float cardsScreenWidth;

    /// <summary>Degrees between the first and the last card.</summary>
    public float cardsAngle;

    /// <summary>The middle of the fan, from 0 at the lower edge of the view to 1.</summary>
    public float cardsScreenHeight = 0.5f;

    /// <summary>Units from the camera.</summary>
    public float cardsScreenDistance;

    /// <summary>Units by which each card lies behind the one before.</summary>
    public float cardsDepthSpacing;

    /// <summary>With fewer cards than this, they are no farther apart.</summary>
    public int minCardSpacingSubdivisions = 2;

    private static Step _step;

    private readonly List<Matrix4x4> _cardTransformMatrices = [];
    private readonly RewardCards _cards = new();

    /// <summary>Chests that were opened while the cards of another one are shown.</summary>
    private readonly Queue<(Drops.Chest? chest, OpenChestResultChestContents contents)> _nextChests = [];

    /// <summary>Those that the backend has not answered.</summary>
    private int _requests;
    private bool _hasShownContents;

    private enum Step
    {
        Hidden,
        Waiting, // for the backend
        Showing, // a chest, its cards, and then the tanks that are new
        Leaving,
    }

    /// <summary>Answers that come at other times belong to a match or menu that the player has left.</summary>
    private static bool expectsAnswers => _step is Step.Waiting or Step.Showing;

    protected override void OnCreate()
    {
        Hub.chestInventory.onBeginOpenChest += OnBeginOpenChest;
        Hub.chestInventory.onOpenChestFailed += OnOpenChestFailed;
        Hub.chestInventory.onOpenChest += OnOpenChest;
        Hub.dailyChests.onBeginOpenChest += OnBeginOpenChest;
        Hub.dailyChests.onOpenChestFailed += OnOpenChestFailed;
        Hub.dailyChests.onOpenChest += OnOpenChest;
        Hub.store.onBeginPurchaseStoreItemStarterPack += OnBeginOpenChest;
        Hub.store.onPurchaseStoreItemStarterPackFailed += OnOpenChestFailed;
        Hub.store.onPurchaseStoreItemStarterPack += OnPurchaseStarterPack;
        continueButton.interactable = false;
        tapToContinueText.SetActive(false);
        sceneObject.SetActive(false);
    }

    protected override void OnRemove()
    {
        Hub.chestInventory.onBeginOpenChest -= OnBeginOpenChest;
        Hub.chestInventory.onOpenChestFailed -= OnOpenChestFailed;
        Hub.chestInventory.onOpenChest -= OnOpenChest;
        Hub.dailyChests.onBeginOpenChest -= OnBeginOpenChest;
        Hub.dailyChests.onOpenChestFailed -= OnOpenChestFailed;
        Hub.dailyChests.onOpenChest -= OnOpenChest;
        Hub.store.onBeginPurchaseStoreItemStarterPack -= OnBeginOpenChest;
        Hub.store.onPurchaseStoreItemStarterPackFailed -= OnOpenChestFailed;
        Hub.store.onPurchaseStoreItemStarterPack -= OnPurchaseStarterPack;
        _step = Step.Hidden;
    }

    private void OnBeginOpenChest()
    {
        _requests++;
        sceneObject.SetActive(true);
        chestOpenSequence.sceneObject.SetActive(true);
        background.Show();
        bool begins = !openingChest;
        if (_step != Step.Showing)
            WaitForAnswer();
        if (begins)
            Events.Raise(onBeginOpenChest);
    }

    private void WaitForAnswer()
    {
        _step = Step.Waiting;
        waitingIndicator.SetActive(true);
    }

    /// <summary>Of two requests for the same chest the second fails, which must not take away the contents.</summary>
    private void OnOpenChestFailed()
    {
        if (!expectsAnswers)
            return;
        _requests--;
        if (_requests <= 0 && _step == Step.Waiting)
            Leave();
    }

    private void OnPurchaseStarterPack(StoreItemStarterPack pack)
    {
        if (expectsAnswers)
            StartRoutine(ShowStarterPack(pack));
    }

    private Steps ShowStarterPack(StoreItemStarterPack pack)
    {
        var contents = new OpenChestResultChestContents { coins = pack.coins, gems = pack.gems };
        foreach (var tank in Settings.Tank.tiers[(int)pack.tier].tankList)
            if (pack[tank.rarity] > 0)
                contents.tanks.Add(new() { tank = tank, amount = pack[tank.rarity] });
        yield return Wait.Seconds(starterPackDelay);
        OnOpenChest(pack.settings.chest, contents);
    }

    private void OnOpenChest(Drops.Chest? chest, OpenChestResultChestContents contents)
    {
        if (!expectsAnswers)
            return;
        _requests--;
        if (_step == Step.Showing)
            _nextChests.Enqueue((chest, contents));
        else
            ShowContents(chest, contents);
    }

    private void ShowContents(Drops.Chest? chest, OpenChestResultChestContents contents)
    {
        _step = Step.Showing;
        _hasShownContents = true;
        waitingIndicator.SetActive(false);
        MakeCards(contents);
        ReadPicturesAhead();
        cardsParent.position = sequenceCamera.ToWorld(new(0.5f, cardsScreenHeight, cardsScreenDistance));
        UpdateCardPositions(cardsParent, leastFan);
        cardsParent.localScale = new(0, 0, 1);
        cardsParent.sceneObject.SetActive(false);
        chestOpenSequence.Show(chest, OnChestOpened);
    }

    private void MakeCards(OpenChestResultChestContents contents)
    {
        if (contents.coins > 0)
            _cards.Add(coinCardTemplate, cardsParent).SetCoinAmount(contents.coins);
        if (contents.gems > 0)
            _cards.Add(gemsCardTemplate, cardsParent).SetCoinAmount(contents.gems);
        foreach (var won in contents.tanks)
            _cards.CountCopies(won.tank, won.amount);
        foreach (var won in contents.tanks)
            if (GetCardTemplate(won.tank.rarity) is { } template)
                _cards.Add(template, cardsParent).SetTank(won.tank, won.amount, _cards.ClaimNew(won.tank));
    }

    /// <summary>While the chest is still closed, so that no card appears without its picture.</summary>
    private void ReadPicturesAhead()
    {
        var images = new List<Image>();
        cardsParent.GetComponentsBelow(images);
        foreach (var image in images)
            if (image.sprite is { texture: not null } sprite)
                Platform.graphics?.ReadAhead(sprite);
    }

    /// <summary>Null for a rarity that has no card.</summary>
    private ChestOpenTankCard? GetCardTemplate(TankRarity rarity) =>
        rarity switch
        {
            TankRarity.Common => commonTankCardTemplate,
            TankRarity.Uncommon => uncommonTankCardTemplate,
            TankRarity.Rare => rareTankCardTemplate,
            TankRarity.VIP => vipTankCardTemplate,
            _ => null,
        };

    private void OnChestOpened()
    {
        openedLight.SetActive(true);
        cardsParent.sceneObject.SetActive(true);
        Tweening.ScaleTo(cardsParent, cardScaleDuration, Vector3.One, easeFunction: TweenEasing.Quadratic.EaseOut);
        Tweening
            .CustomAction(cardsParent, cardFanDuration, UpdateCardPositions, easeFunction: TweenEasing.Back.EaseOut)
            .SetCompletionHandler(OnCardsFanned);
    }

    private void OnCardsFanned()
    {
        continueButton.interactable = true;
        tapToContinueText.SetActive(true);
    }

    /// <summary>Lays the cards on an arc, with its middle at the parent.</summary>
    /// <param name="progress">How far they are fanned out; may exceed 1.</param>
    private void UpdateCardPositions(Transform parent, float progress)
    {
        CardFan.Arrange(
            _cardTransformMatrices,
            _cards.shown.Count,
            angle: float.DegreesToRadians(cardsAngle) * progress,
            halfWidth: GetHalfFanWidth() * progress,
            cardsDepthSpacing,
            minCardSpacingSubdivisions
        );
        for (int i = 0; i < _cards.shown.Count; i++)
        {
            _cards.shown[i].transform.localPosition = _cardTransformMatrices[i].Translation;
            _cards.shown[i].transform.localRotation = Quaternion.CreateFromRotationMatrix(_cardTransformMatrices[i]);
        }
    }

    private float GetHalfFanWidth() =>
        MathF.Tan(float.DegreesToRadians(sequenceCamera.fieldOfView / 2)) * sequenceCamera.aspect * cardsScreenDistance * cardsScreenWidth;

    /// <summary>Called by the continue button.</summary>
    public void OnContinueClicked()
    {
        if (!continueButton.interactable)
            return;
        continueButton.interactable = false;
        tapToContinueText.SetActive(false);
        _cards.PresentNewTanks(newTankPopup, OnClosed);
    }

    private void OnClosed()
    {
        _cards.Clear();
        chestOpenSequence.Hide();
        openedLight.SetActive(false);
        if (_nextChests.TryDequeue(out var next))
            ShowContents(next.chest, next.contents);
        else if (_requests > 0)
            WaitForAnswer();
        else
            Leave();
    }

    private void Leave()
    {
        _step = Step.Leaving;
        _requests = 0;
        waitingIndicator.SetActive(false);
        background.Hide(OnBackgroundHidden);
    }

    private void OnBackgroundHidden()
    {
        chestOpenSequence.sceneObject.SetActive(false);
        sceneObject.SetActive(false);
        _step = Step.Hidden;
        if (!_hasShownContents)
            return;
        _hasShownContents = false;
        Events.Raise(onFinishOpenChest);
    }
}
