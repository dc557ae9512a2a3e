using System.Globalization;
using System.Numerics;

namespace Desktop;

/// <summary>
/// Plays scripted input from a text, one step a line: press KEY [SECONDS], hold KEY, release KEY, move X Y [SECONDS],
/// click [X Y], click CONTROL, await CONTROL, type WORDS, wait SECONDS, picture FILE (a screenshot), quit. Positions are pixels of a
/// screen 720 high, from its upper left corner. Keys are named as in <see cref="Key"/>, mouse buttons LeftMouse, RightMouse and
/// MiddleMouse. CONTROL is the end of an object's path, such as Friends/Invite: click waits until the pointer reaches it, and await
/// until it is active. The script fails if that takes longer than a minute.
/// </summary>
public sealed class InputScript
{
    /// <summary>Further steps that the program knows, each with a number.</summary>
    public static readonly Dictionary<string, Action<float>> programSteps = [];

    private const float shortPress = 0.08f;
    private const float pictureHeight = 720;
    private const float longestWait = 60;
    private static readonly string[] _mouseButtons = ["LeftMouse", "RightMouse", "MiddleMouse"];

    private readonly List<string[]> _steps = [];
    private readonly IEnumerator<bool> _play;

    /// <summary>Where the control of the last step is; null if it did not appear.</summary>
    private Vector2? _control;

    /// <summary>Unknown steps, each with its line number. A script with errors is not played.</summary>
    public List<string> errors { get; } = [];
    public bool isOver { get; private set; }

    /// <summary>The step that could not be done, which ended the script; null if there was none.</summary>
    public string? failure { get; private set; }

    public InputScript(string text)
    {
        var lines = text.Split('\n');
        for (int i = 0; i < lines.Length; i++)
        {
            var words = lines[i].Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
            if (words.Length == 0 || words[0].StartsWith("//"))
                continue;
            if (IsRight(words))
                _steps.Add(words);
            else
                errors.Add($"line {i + 1}: {lines[i].Trim()}");
        }
        _play = Play().GetEnumerator();
    }

    /// <summary>Writes the input of the next frame.</summary>
    public void Write() => isOver = isOver || errors.Count > 0 || !_play.MoveNext();

    private static bool IsRight(string[] words) =>
        words[0] switch
        {
            "press" => (words.Length == 2 && IsKey(words[1])) || (words.Length == 3 && IsKey(words[1]) && IsNumber(words[2])),
            "hold" or "release" => words.Length == 2 && IsKey(words[1]),
            "move" => words.Length is 3 or 4 && words[1..].All(IsNumber),
            "click" => words.Length is 1 || !IsNumber(words[1]) || (words.Length == 3 && IsNumber(words[2])),
            "await" => words.Length > 1,
            "wait" => words.Length == 2 && IsNumber(words[1]),
            "picture" => words.Length == 2,
            "type" => words.Length > 1,
            "quit" => words.Length == 1,
            _ => programSteps.ContainsKey(words[0]) && words.Length == 2 && IsNumber(words[1]),
        };

    private static bool IsKey(string word) => _mouseButtons.Contains(word) || Enum.IsDefined(typeof(Key), word);

    private static bool IsNumber(string word) => float.TryParse(word, CultureInfo.InvariantCulture, out _);

    private IEnumerable<bool> Play()
    {
        foreach (var words in _steps)
        {
            var numbers = words.Where(IsNumber).Select(word => float.Parse(word, CultureInfo.InvariantCulture)).ToArray();
            switch (words[0])
            {
                case "press":
                    Set(words[1], down: true);
                    foreach (bool frame in Wait(numbers.Length > 0 ? numbers[0] : shortPress))
                        yield return frame;
                    Set(words[1], down: false);
                    break;
                case "hold":
                    Set(words[1], down: true);
                    break;
                case "release":
                    Set(words[1], down: false);
                    break;
                case "move":
                    foreach (bool frame in Move(ToScreen(numbers[0], numbers[1]), numbers.Length > 2 ? numbers[2] : 0))
                        yield return frame;
                    break;
                case "await":
                case "click" when words.Length > 1 && !IsNumber(words[1]):
                    foreach (bool frame in FindControl(string.Join(' ', words[1..]), reachable: words[0] == "click"))
                        yield return frame;
                    if (_control is null)
                    {
                        failure = string.Join(' ', words);
                        yield break;
                    }
                    if (words[0] == "click")
                        foreach (bool frame in Click(_control))
                            yield return frame;
                    break;
                case "click":
                    foreach (bool frame in Click(numbers.Length > 0 ? ToScreen(numbers[0], numbers[1]) : null))
                        yield return frame;
                    break;
                case "type":
                    Input.Type(string.Join(' ', words[1..]));
                    break;
                case "wait":
                    foreach (bool frame in Wait(numbers[0]))
                        yield return frame;
                    break;
                case "picture":
                    Window.SavePicture(words[1]);
                    break;
                case "quit":
                    yield break;
                default:
                    programSteps[words[0]](numbers[0]);
                    break;
            }
            yield return true;
        }
    }

    private static IEnumerable<bool> Wait(float seconds)
    {
        for (double end = Time.unscaledTime + seconds; Time.unscaledTime < end; )
            yield return true;
    }

    private IEnumerable<bool> FindControl(string path, bool reachable)
    {
        _control = ControlFinder.Find(path, reachable);
        for (double end = Time.unscaledTime + longestWait; _control is null && Time.unscaledTime < end; )
        {
            yield return true;
            _control = ControlFinder.Find(path, reachable);
        }
    }

    /// <param name="place">Null for where the pointer is.</param>
    private static IEnumerable<bool> Click(Vector2? place)
    {
        Input.mousePosition = place ?? Input.mousePosition;
        yield return true;
        Set(_mouseButtons[0], down: true);
        foreach (bool frame in Wait(shortPress))
            yield return frame;
        Set(_mouseButtons[0], down: false);
    }

    private static IEnumerable<bool> Move(Vector2 to, float seconds)
    {
        var from = Input.mousePosition;
        for (double start = Time.unscaledTime; Time.unscaledTime < start + seconds; )
        {
            Place(Vector2.Lerp(from, to, (float)(Time.unscaledTime - start) / seconds));
            yield return true;
        }
        Place(to);
    }

    private static void Place(Vector2 at)
    {
        Input.mouseDelta = at - Input.mousePosition;
        Input.mousePosition = at;
        if (Input.GetMouseButton(0))
            Input.SetMouseTouch(down: true);
    }

    private static Vector2 ToScreen(float x, float y)
    {
        float scale = Input.screenSize.Y / pictureHeight;
        return new(x * scale, Input.screenSize.Y - y * scale);
    }

    private static void Set(string name, bool down)
    {
        int button = Array.IndexOf(_mouseButtons, name);
        if (button < 0)
        {
            Input.SetKey(Enum.Parse<Key>(name), down);
            return;
        }
        Input.SetMouseButton(button, down);
        if (button == 0)
            Input.SetMouseTouch(down);
    }
}
