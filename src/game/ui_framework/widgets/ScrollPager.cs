namespace Game.UI;

/// <summary>Marks an item of a long row, which <see cref="ScrollPager"/> does not leave cut off.</summary>
public sealed class ScrollStop : Component;

/// <summary>Shows where in a long row the view is, and may have two buttons that turn its pages.</summary>
public sealed class ScrollPager : Component
{
    public ScrollView view = null!;

    /// <summary>Only shown while the row is longer than the view.</summary>
    public RectTransform bar = null!;
    public RectTransform handle = null!;

    /// <summary>Only shown while there is more on their side.</summary>
    public SceneObject? backButton;
    public SceneObject? forthButton;

    /// <summary>Seconds for a page.</summary>
    public float glideTime = 0.25f;

    /// <summary>Space between the edge of the view and the first item.</summary>
    public float margin = 12;

    private const float tolerance = 1;
    private const float restTime = 0.15f; // between two notches of the wheel

    private readonly List<ScrollStop> _stops = [];
    private float _from;
    private float _to;
    private float _glided = float.PositiveInfinity;
    private float _lastPosition;
    private float _rested;
    private (float position, float width, float viewWidth) _shown = (-1, 0, 0);

    private float viewWidth => view.rectTransform.rect.width;
    private float way => view.content.rect.width - viewWidth;

    /// <summary>The distance from the left end of the row to that of the view.</summary>
    private float offset => view.horizontalNormalizedPosition * way;

    /// <summary>Brings the first item that is not wholly visible on the right to the left edge.</summary>
    public void GoForth()
    {
        float end = offset + viewWidth,
            next = float.PositiveInfinity;
        FindStops();
        foreach (var stop in _stops)
            if (GetEdges(stop) is var (left, right) && right > end + tolerance)
                next = Math.Min(next, left);
        GoTo(next - margin);
    }

    /// <summary>Brings the last item that is not wholly visible on the left to the right edge.</summary>
    public void GoBack()
    {
        float start = offset,
            next = 0;
        FindStops();
        foreach (var stop in _stops)
            if (GetEdges(stop) is var (left, right) && left < start - tolerance)
                next = Math.Max(next, right);
        GoTo(next + margin - viewWidth);
    }

    protected override void OnLateUpdate()
    {
        Glide();
        Settle();
        Show();
    }

    private void GoTo(float target)
    {
        if (way <= 0)
            return;
        _from = view.horizontalNormalizedPosition;
        _to = Math.Clamp(target / way, 0, 1);
        _glided = 0;
    }

    private void Glide()
    {
        if (_glided >= glideTime)
            return;
        if (view.isDragged)
        {
            _glided = glideTime;
            return;
        }
        _glided += Time.unscaledDeltaTime;
        float rest = 1 - Math.Min(1, _glided / glideTime);
        view.horizontalNormalizedPosition = float.Lerp(_to, _from, rest * rest * rest);
    }

    /// <summary>After a drag, or a turn of the wheel, the row glides on until its first visible item is whole.</summary>
    private void Settle()
    {
        float position = view.horizontalNormalizedPosition;
        bool moves = view.isDragged || view.velocity != default || _glided < glideTime || position != _lastPosition;
        _lastPosition = position;
        if (moves)
            _rested = 0;
        if (_rested > restTime)
            return;
        _rested += Time.unscaledDeltaTime;
        if (_rested <= restTime || way <= tolerance)
            return;
        float nearest = FindNearestStop();
        if (Math.Abs(nearest - offset) > tolerance)
            GoTo(nearest);
    }

    /// <summary>Where the view may rest: at the left edge of an item, or at an end of the row.</summary>
    private float FindNearestStop()
    {
        float nearest = offset <= way / 2 ? 0 : way;
        FindStops();
        foreach (var stop in _stops)
        {
            float start = Math.Clamp(GetEdges(stop).left - margin, 0, way);
            if (Math.Abs(start - offset) < Math.Abs(nearest - offset))
                nearest = start;
        }
        return nearest;
    }

    private void Show()
    {
        var state = (view.horizontalNormalizedPosition, view.content.rect.width, viewWidth);
        if (state == _shown)
            return;
        _shown = state;
        bool isLonger = way > tolerance;
        bar.sceneObject.SetActive(isLonger);
        backButton.OrNull()?.SetActive(isLonger && offset > tolerance);
        forthButton.OrNull()?.SetActive(isLonger && offset < way - tolerance);
        if (!isLonger)
            return;
        float share = viewWidth / view.content.rect.width;
        handle.anchorMin = new((1 - share) * _shown.position, 0);
        handle.anchorMax = new(handle.anchorMin.X + share, 1);
    }

    private void FindStops()
    {
        _stops.Clear();
        view.content.sceneObject.GetComponentsBelow(_stops);
    }

    /// <summary>From the left end of the row.</summary>
    private (float left, float right) GetEdges(ScrollStop stop)
    {
        var place = (RectTransform)stop.transform;
        float start = view.content.rect.x;
        float left = view.content.ToLocal(place.ToWorld(new(place.rect.x, 0, 0))).X;
        return (left - start, left - start + place.rect.width);
    }
}
