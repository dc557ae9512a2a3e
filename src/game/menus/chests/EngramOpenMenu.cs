using System.Numerics;
using BackendPlatform.ClientModels;
using Game.Ads;
using UIDesigner;

namespace Game;

/// <summary>
/// Opens the capsules that were won in a match: drops them into a grid, offers to double them, and lets the player break each one for
/// its card.
/// </summary>
public sealed partial class EngramOpenMenu : Component, ILocalizedObject
{
    /// <summary>The screen has faded out, also after a failure.</summary>
    public static event Action? onFinishOpenEngrams;

    /// <summary>From the first capsule until the screen has faded out. Answers that come at other times belong to an earlier match.</summary>
    public static bool openingEngrams => instance is { _step: not Step.Hidden };

    /// <summary>Null outside of a match.</summary>
    public static EngramOpenMenu? instance { get; private set; }

    public Camera engramOpenCamera = null!;
    public TweenVisibleBase background = null!;

    /// <summary>Where the capsules lie, in the local space of this object.</summary>
    public Rect engramArea;
    public float engramDistance;

    public float engramDropTime;
    public float engramDropDelay;
    public float engramRepositionTime;
    public float engramRepositionDelay;

    /// <summary>Opens all capsules at once. Shown while some are closed.</summary>
    public SceneObject openAllButton = null!;

    /// <summary>Seconds between two capsules that are opened at once.</summary>
    public float openAllDelay = 0.12f;
    public Button continueButton = null!;
    public SceneObject tapToContinueText = null!;
    public UI.NewTankPopup newTankPopup = null!;

    /// <summary>The offer to double the capsules, and what keeps the player from opening them before.</summary>
    public TweenVisibleBase doublePrompt = null!;
    public TweenVisibleBase doublePromptBackground = null!;
    public Text doubleSentence = null!;

    // Both name the number of capsules as {0}, and twice that number as {1}.
    public LocalizedString doubleForAdvertString = new();
    public LocalizedString doubleForFreeString = new();

    /// <summary>Counts the capsules while the offer is made, and then asks to open them.</summary>
    public Text title = null!;
    public LocalizedString countString = new();
    public LocalizedString singleString = new();
    public LocalizedString openString = new();

    public ChestOpenTankCard commonTankCardTemplate = null!;
    public ChestOpenTankCard uncommonTankCardTemplate = null!;
    public ChestOpenTankCard rareTankCardTemplate = null!;
    public ChestOpenCoinCard coinCardTemplate = null!;

    private const float continueDelay = 0.5f;

    private readonly List<EngramOpenModel> _engramTemplates = [];
    private readonly List<EngramOpenModel> _engrams = [];
    private readonly RewardCards _cards = new();

    private Step _step;
    private OpenEngramsResult? _openResult;
    private double _lastOpenTime;

    private enum Step
    {
        Hidden,
        Waiting, // for the backend; then the capsules fall
        Offering, // to double the capsules, which lie there
        WaitingAfterOffer,
        Opening,
        OpeningAll, // one after the other, without further clicks
        AllOpen,
        Leaving,
    }

    protected override void OnCreate()
    {
        instance = this;
        Hub.engramInventory.onBeginOpenEngrams += OnBeginOpenEngrams;
        Hub.engramInventory.onOpenEngramsFailed += OnOpenEngramsFailed;
        Hub.engramInventory.onOpenEngrams += OnOpenEngrams;
        sceneObject.SetActive(false);
    }

    protected override void OnRemove()
    {
        instance = null;
        Hub.engramInventory.onBeginOpenEngrams -= OnBeginOpenEngrams;
        Hub.engramInventory.onOpenEngramsFailed -= OnOpenEngramsFailed;
        Hub.engramInventory.onOpenEngrams -= OnOpenEngrams;
    }

    protected override void OnUpdate()
    {
        if (_step is Step.Opening or Step.OpeningAll)
            OpenEngramsUnderPointer();
    }

    protected override void OnEditorDraw()
    {
        EditorView.space = transform.worldMatrix;
        EditorView.DrawBox(new(engramArea.center, engramDistance), new(engramArea.size, 0));
    }

    /// <summary>Opens all that the player holds. Without any, nothing happens.</summary>
    public void OpenEngrams()
    {
        if (Hub.engramInventory.engrams == 0 || openingEngrams)
            return;
        if (AdManager.adsEnabled && !AdManager.incentivizedAdAvailable)
        {
            Hub.OpenEngrams(doublePickups: false);
            return;
        }
        Show();
        CreateEngrams();
        float landed = DropEngrams();
        _step = Step.Offering;
        title.text = TextFormat.Apply(_engrams.Count == 1 ? singleString : countString, _engrams.Count);
        doublePromptBackground.Show(null, landed);
        doublePrompt.Show(null, landed);
        var sentence = AdManager.adsEnabled ? doubleForAdvertString : doubleForFreeString;
        doubleSentence.text = TextFormat.Apply(sentence, _engrams.Count, 2 * _engrams.Count);
    }

    // The offer. Only the first answer counts.

    public void OnConfirmDoubleEngrams()
    {
        if (!TakeOffer())
            return;
        if (AdManager.adsEnabled && AdManager.incentivizedAdAvailable)
            AdManager.ShowIncentivizedAd(Request);
        else
            Request(doublePickups: true);
    }

    public void OnDenyDoubleEngrams()
    {
        if (TakeOffer())
            Request(doublePickups: false);
    }

    /// <summary>The player may have opened them on another device since the offer was made.</summary>
    private static void Request(bool doublePickups)
    {
        if (Hub.engramInventory.engrams > 0)
            Hub.OpenEngrams(doublePickups);
        else
            instance?.OnOpenEngramsFailed();
    }

    private bool TakeOffer()
    {
        if (_step != Step.Offering)
            return false;
        _step = Step.WaitingAfterOffer;
        doublePrompt.Hide();
        return true;
    }

    // The request and its answer.

    private void OnBeginOpenEngrams()
    {
        if (openingEngrams)
            return;
        Show();
        CreateEngrams();
    }

    private void OnOpenEngramsFailed()
    {
        if (_step is not (Step.Waiting or Step.WaitingAfterOffer))
            return;
        doublePromptBackground.Hide();
        OnContinue();
    }

    private void OnOpenEngrams(OpenEngramsResult result)
    {
        if (_step is not (Step.Waiting or Step.WaitingAfterOffer))
            return;
        _openResult = result;
        foreach (var found in (result.items ?? []).SelectMany(static item => item.tanks))
        {
            _cards.CountCopies(found.tank, found.amount);
            if (found.tank.tankImage is { texture: not null } picture)
                Platform.graphics?.ReadAhead(picture); // or its card would be empty at first
        }
        CorrectEngramCount();
        title.text = openString.text;
        if (_step == Step.WaitingAfterOffer)
        {
            doublePromptBackground.Hide(UpdateDroppedEngrams);
            return;
        }
        DropEngrams();
        LetOpen();
    }

    private void LetOpen()
    {
        _step = Step.Opening;
        openAllButton.SetActive(_engrams.Count > 0);
    }

    private void Show()
    {
        _step = Step.Waiting;
        sceneObject.SetActive(true);
        continueButton.interactable = false;
        tapToContinueText.SetActive(false);
        openAllButton.SetActive(false);
        title.text = "";
        background.Show();
    }

    // The capsules.

    private void CreateEngrams()
    {
        Clear();
        for (int i = 0; i < Hub.engramInventory.engrams; i++)
            AddEngram(GetTemplate(Hub.engramInventory.GetEngram(i)));
    }

    /// <summary>An engram that this build does not know looks like any other, so that each result has its capsule.</summary>
    private static EngramOpenModel GetTemplate(Engram? engram) =>
        engram?.openModel ?? Resources.LoadAll<Engram>().First(static known => known.openModel != null).openModel!;

    private void AddEngram(EngramOpenModel template)
    {
        _engrams.Add(SceneObject.Copy(template, transform));
        _engramTemplates.Add(template);
    }

    /// <summary>Seconds until the last one has landed.</summary>
    private float DropEngrams()
    {
        var layout = GetLayout(_engrams.Count);
        for (int i = 0; i < _engrams.Count; i++)
            _engrams[i].Drop(layout.GetPosition(i), layout.height, engramDropTime, engramDropDelay * (_engrams.Count - 1 - i), layout.size);
        return _engrams.Count * engramDropDelay + engramDropTime;
    }

    private void CorrectEngramCount()
    {
        int items = _openResult?.items?.Count ?? 0;
        for (int i = _engrams.Count - 1; i >= items; i--)
        {
            SceneObject.Destroy(_engrams[i].sceneObject);
            _engrams.RemoveAt(i);
        }
    }

    /// <summary>Until each item of the result has a capsule.</summary>
    private void AddDoubledEngrams()
    {
        int templates = _engramTemplates.Count;
        for (int i = _engrams.Count, copied = 0; i < (_openResult?.items?.Count ?? 0); i++, copied++)
            AddEngram(_engramTemplates[Math.Min(copied, templates - 1)]);
    }

    /// <summary>The doubled capsules fall into the first cells, once those that lie there have moved up.</summary>
    private void UpdateDroppedEngrams()
    {
        int old = _engrams.Count;
        AddDoubledEngrams();
        LetOpen();
        int all = _engrams.Count;
        if (all == old)
            return;
        var layout = GetLayout(all);
        for (int i = 0; i < old; i++)
            _engrams[i]
                .Reposition(layout.GetPosition(i + all - old), engramRepositionTime, (old - 1 - i) * engramRepositionDelay, layout.size);
        float moved = old * engramRepositionDelay + engramRepositionTime;
        for (int i = 0; i < all - old; i++)
            _engrams[old + i]
                .Drop(layout.GetPosition(i), layout.height, engramDropTime, moved + (all - old - 1 - i) * engramDropDelay, layout.size);
    }

    private void OpenEngramsUnderPointer()
    {
        var ray = engramOpenCamera.Ray(Input.mousePosition / Vector2.Max(Vector2.One, Input.screenSize));
        bool pressed = Input.GetMouseButton(0);
        bool isReached = !IsCovered();
        int openedEngrams = 0;
        for (int i = 0; i < _engrams.Count; i++)
        {
            var engram = _engrams[i];
            if (engram.opened)
            {
                openedEngrams++;
                continue;
            }
            bool isHit = isReached && engram.collider.Raycast(ray, out _);
            engram.ring.SetActive(isHit);
            if (!(isHit && pressed) && !IsNextOfAll(engram))
                continue;
            _lastOpenTime = Time.time;
            engram.Open();
            CreateCardsForEngram(engram.transform.position, engram.transform.localScale, _openResult!.items![i]);
        }
        // A click that is meant for the last one must not go on.
        if (openedEngrams < _engrams.Count || pressed || Time.time < _lastOpenTime + continueDelay)
            return;
        _step = Step.AllOpen;
        openAllButton.SetActive(false);
        title.text = "";
        continueButton.interactable = true;
        tapToContinueText.SetActive(true);
    }

    /// <summary>The pointer is over something else, such as the pause question.</summary>
    private bool IsCovered() => Pointer.HitTest(Canvas.FromScreen(Input.mousePosition))?.sceneObject != continueButton.sceneObject;

    /// <summary>Called by the button.</summary>
    public void OpenAll()
    {
        _step = Step.OpeningAll;
        openAllButton.SetActive(false);
    }

    private bool IsNextOfAll(EngramOpenModel engram) =>
        _step == Step.OpeningAll && engram.collider.enabled && Time.time >= _lastOpenTime + openAllDelay;

    /// <summary>Shows coins, or the first tank.</summary>
    private void CreateCardsForEngram(Vector3 position, Vector3 scale, OpenEngramsResultItem item)
    {
        if (item.tanks is not [var found, ..])
        {
            AddCard(coinCardTemplate, position, scale).SetCoinAmount(item.coins);
            return;
        }
        var template = found.tank.rarity switch
        {
            TankRarity.Common => commonTankCardTemplate,
            TankRarity.Uncommon => uncommonTankCardTemplate,
            _ => rareTankCardTemplate,
        };
        AddCard(template, position, scale).SetTank(found.tank, found.amount, _cards.ClaimNew(found.tank));
    }

    private T AddCard<T>(T template, Vector3 position, Vector3 scale)
        where T : ChestOpenCard
    {
        var card = _cards.Add(template, transform);
        card.transform.position = position;
        card.transform.localScale = template.transform.localScale * scale;
        return card;
    }

    // The end.

    /// <summary>Called by the continue button.</summary>
    public void Continue()
    {
        if (_step != Step.AllOpen)
            return;
        _step = Step.Leaving;
        continueButton.interactable = false;
        tapToContinueText.SetActive(false);
        _cards.PresentNewTanks(newTankPopup, OnContinue);
    }

    private void OnContinue()
    {
        _step = Step.Leaving;
        Clear();
        background.Hide(OnBackgroundHidden);
    }

    private void Clear()
    {
        foreach (var engram in _engrams)
            SceneObject.Destroy(engram.sceneObject);
        _engrams.Clear();
        _engramTemplates.Clear();
        _cards.Clear();
    }

    private void OnBackgroundHidden()
    {
        _step = Step.Hidden;
        sceneObject.SetActive(false);
        Events.Raise(onFinishOpenEngrams);
    }

    private LayoutParameters GetLayout(int count) => LayoutParameters.Create(count, engramArea, engramDistance);
}
