/*
 * Captures the element's RectTransform, anchored position and parent once, on creation, and stays
 * subscribed to the tutorial's message event from then until removal.
 */
using System.Numerics;

namespace Game;

/// <summary>Remembers the place of an element that a message highlights.</summary>
public sealed class TutorialHighlightedElement : Component
{
    public TutorialMessage? message;

    public RectTransform rectTransform { get; private set; } = null!;

    private Vector3 _anchoredPosition;
    private RectTransform? _defaultParent;

    protected override void OnCreate()
    {
        rectTransform = (RectTransform)transform;
        _anchoredPosition = new(rectTransform.anchoredPosition, 0);
        // Null if the element has no parent or its parent is not a RectTransform.
        _defaultParent = rectTransform.parent as RectTransform;
        Tutorial.Tutorial.onMessageChanged += OnMessageChanged;
    }

    protected override void OnRemove() => Tutorial.Tutorial.onMessageChanged -= OnMessageChanged;

    private static void OnMessageChanged(TutorialMessage? changed) { }
}
