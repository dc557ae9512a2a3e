/*
 * Asks the player questions one at a time in a single box that outlives scene changes. Ask creates
 * the box from its template when there is none and queues the question; OnUpdate shows the next
 * one as soon as none is open. Buttons, the text line and the countdown all end in Answer, which
 * closes the window and calls back with a text, or with null for a refusal. The callback in
 * _onAnswered doubles as the sign that a question is open.
 */
using Game.UI;

namespace Game;

/// <summary>Shows the question of a stand-in, above the menu and the match. Several questions come one after the other.</summary>
public sealed class ServiceBox : Component
{
    private const string templateName = "interface/ServiceBox";

    public TweenVisibleBase window = null!;
    public Image picture = null!;
    public Text title = null!;
    public Text sentence = null!;
    public TextField field = null!;

    /// <summary>Grows by this height when there is a line to write in.</summary>
    public RectTransform plate = null!;
    public float fieldHeight;

    /// <summary>Shows the seconds that are left.</summary>
    public Text countdown = null!;
    public Button acceptButton = null!;
    public Button refuseButton = null!;

    private static readonly Queue<(ServiceQuestion question, Action<string?> onAnswered)> _waiting = [];
    private static ServiceBox? _box;

    private Action<string?>? _onAnswered; // null while nothing is asked
    private float _plateHeight;
    /// <summary>
    /// Starts at 0 for a question without a time limit, which OnUpdate then never counts down.
    /// </summary>
    private float _timeLeft;
    /// <summary>
    /// The number now on display, so that the text is only set when it changes.
    /// </summary>
    private int _shownSeconds;

    /// <summary>Answers in a later frame.</summary>
    public static void Ask(ServiceQuestion question, Action<string?> onAnswered)
    {
        if (_box == null)
        {
            if (Resources.Load<ServiceBox>(templateName) is not { } template)
            {
                // Without a template nobody can be asked, which counts as a refusal. Posted, so
                // that the callback does not run inside Ask.
                MainThread.Post(() => onAnswered(null));
                return;
            }
            _box = SceneObject.Copy(template);
            Scenes.Keep(_box.sceneObject);
        }
        _waiting.Enqueue((question, onAnswered));
    }

    protected override void OnCreate()
    {
        // The height without the text line. Show computes from this value each time, so the extra
        // height does not add up over several questions.
        _plateHeight = plate.sizeDelta.Y;
        field.onChanged += OnTextChanged;
        field.onSubmitted += OnSubmitted;
        Scenes.onLoaded += OnSceneLoaded;
    }

    protected override void OnRemove()
    {
        field.onChanged -= OnTextChanged;
        field.onSubmitted -= OnSubmitted;
        Scenes.onLoaded -= OnSceneLoaded;
        _waiting.Clear();
    }

    protected override void OnUpdate()
    {
        if (_onAnswered == null)
        {
            if (_waiting.TryDequeue(out var next))
                Show(next.question, next.onAnswered);
        }
        else if (_timeLeft > 0)
            CountDown();
    }

    /// <summary>
    /// Show empties the field, so a question without a text line is accepted with "".
    /// </summary>
    public void OnAcceptClicked() => Answer(field.text.Trim());

    public void OnRefuseClicked() => Answer(null);

    private void Show(ServiceQuestion question, Action<string?> onAnswered)
    {
        _onAnswered = onAnswered;
        picture.sprite = Resources.Load<Sprite>("icons/" + question.icon);
        title.text = question.title;
        sentence.text = question.text;
        field.text = "";
        field.sceneObject.SetActive(question.asksText);
        plate.sizeDelta = plate.sizeDelta with { Y = _plateHeight + (question.asksText ? fieldHeight : 0) };
        ShowButton(acceptButton, question.accept);
        ShowButton(refuseButton, question.refuse);
        // A question that asks for text starts with an empty line; OnTextChanged enables the
        // button once something other than spaces is written.
        acceptButton.interactable = !question.asksText;
        _timeLeft = question.duration;
        // CountDown shows 1 or more, so 0 differs from its first number and makes it write the
        // text.
        _shownSeconds = 0;
        countdown.sceneObject.SetActive(question.duration > 0);
        window.Show();
        if (question.asksText)
            Pointer.selected = field;
    }

    private static void ShowButton(Button button, string caption)
    {
        button.sceneObject.SetActive(caption != "");
        if (caption != "")
            button.GetComponent<ButtonLook>()!.SetCaption(caption);
    }

    private void CountDown()
    {
        _timeLeft -= Time.unscaledDeltaTime;
        if (_timeLeft <= 0)
        {
            // Running out of time is an acceptance with an empty text, not a refusal, which would
            // be null.
            Answer("");
            return;
        }
        // Rounded up: 2.3 seconds left show 3, and 0.4 still show 1, so 0 is not shown.
        int seconds = (int)MathF.Ceiling(_timeLeft);
        if (seconds != _shownSeconds)
            countdown.text = seconds.ToString();
        _shownSeconds = seconds;
    }

    /// <summary>The window's animation has ended with the last scene, perhaps halfway.</summary>
    private void OnSceneLoaded(Scene scene) => window.visible = _onAnswered != null;

    private void OnTextChanged(string text) => acceptButton.interactable = text.Trim() != "";

    private void OnSubmitted(string text)
    {
        // Submitting from the keyboard obeys the same rule as the button, so an empty text is not
        // accepted.
        if (acceptButton.interactable)
            OnAcceptClicked();
    }

    private void Answer(string? answer)
    {
        // A second click while the window is closing finds no callback and does nothing, so each
        // question is answered once.
        if (_onAnswered is not { } onAnswered)
            return;
        // Cleared before the callback runs, so that OnUpdate can show the next question, including
        // one that the callback itself asks.
        _onAnswered = null;
        window.Hide();
        onAnswered(answer);
    }
}
