using UIDesigner;

namespace Glidework;

/// <summary>Updates all component tweens. Created with the first one, it survives scene changes.</summary>
public sealed class SceneListener : Component
{
    private readonly List<Tween> _activeTweens = [];
    private readonly List<Action?> _completionHandlers = [];

    internal void Add(Tween tween) => _activeTweens.Add(tween);

    internal void Remove(Tween tween) => _activeTweens.Remove(tween);

    protected override void OnUpdate()
    {
        int running = 0;
        for (int i = 0; i < _activeTweens.Count; i++)
        {
            var tween = _activeTweens[i];
            if (!tween.Advance(Time.deltaTime))
                _activeTweens[running++] = tween;
            else
                _completionHandlers.Add(tween.End());
        }
        _activeTweens.RemoveRange(running, _activeTweens.Count - running);
        // Called after the loop, because a handler may start any of the tweens again.
        foreach (var handler in _completionHandlers)
            Listeners.Notify(handler);
        _completionHandlers.Clear();
    }
}
