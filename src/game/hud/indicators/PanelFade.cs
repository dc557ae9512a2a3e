using System.Numerics;

namespace Game.UI.HUD;

/// <summary>Fades its panel while a tank is behind it, which would otherwise be unseen, and lets shots through to it.</summary>
[CallOrder(late: 91)] // after the tanks' places on the screen
public sealed class PanelFade : Component
{
    /// <summary>Whatever belongs to the panel.</summary>
    public CanvasGroup[] groups = [];

    /// <summary>The panel covers the screen only where this has active children. Null if it is a single piece.</summary>
    public Transform? parts;
    public float fadedAlpha = 0.35f;

    private const float fadeDuration = 0.15f;

    private float _alpha = 1;

    protected override void OnLateUpdate()
    {
        LetShotsThrough();
        bool fades = parts == null ? TankInfoManager.IsTankBehind((RectTransform)transform) : IsTankBehindAPart(parts);
        float change = (1 - fadedAlpha) * Time.deltaTime / fadeDuration;
        float alpha = Math.Clamp(fades ? _alpha - change : _alpha + change, fadedAlpha, 1);
        if (alpha == _alpha)
            return;
        _alpha = alpha;
        foreach (var group in groups)
            group.alpha = alpha;
    }

    /// <summary>A click on a faded panel is a shot, and its buttons are pressed by keys. Fingers elsewhere still press them.</summary>
    private void LetShotsThrough()
    {
        bool isAimedAt = _alpha < 1 && IsUnderPointer();
        foreach (var group in groups)
            group.takesOnlyKeys = isAimedAt;
    }

    private bool IsUnderPointer()
    {
        var pointer = transform.ToLocal(new(Canvas.FromScreen(Input.mousePosition), 0)).AsVector2();
        return ((RectTransform)transform).rect.Contains(pointer);
    }

    private static bool IsTankBehindAPart(Transform whole)
    {
        for (int i = 0; i < whole.childCount; i++)
            if (whole.GetChild(i) is RectTransform { sceneObject.activeSelf: true } part && TankInfoManager.IsTankBehind(part))
                return true;
        return false;
    }
}
