namespace Game;

public sealed partial class Tweening
{
    /// <summary>
    /// The running tweens of one type, and a pool of idle ones. Re-entrant: callbacks may start and stop tweens during
    /// an update.
    /// </summary>
    internal sealed class TweenList
    {
        // In order of start. A tween that ends leaves a null, which is removed after the update, so that indices stay valid during it.
        private readonly List<TweenBase?> _active = [];
        private readonly Queue<TweenBase> _idle = [];
        private int _passes;
        private int _gaps;

        public T Take<T>()
            where T : TweenBase, new() => _idle.TryDequeue(out var tween) ? (T)tween : new T { list = this };

        public void Add(TweenBase tween)
        {
            tween.place = _active.Count;
            _active.Add(tween);
        }

        public void Remove(TweenBase tween)
        {
            _active[tween.place] = null;
            _idle.Enqueue(tween);
            _gaps++;
        }

        public void Tick()
        {
            float step = Time.deltaTime,
                unscaledStep = Time.unscaledDeltaTime;
            _passes++;
            // Newest first: when two tweens animate the same property, the older one is written last and wins.
            for (int i = _active.Count - 1; i >= 0; i--)
                if (_active[i] is { } tween)
                    tween.Advance(tween.ignoreTimeScale ? unscaledStep : step);
            EndPass();
        }

        public void StopAll(bool complete)
        {
            _passes++;
            for (int i = _active.Count - 1; i >= 0; i--)
                _active[i]?.Stop(complete);
            EndPass();
        }

        private void EndPass()
        {
            if (--_passes > 0 || _gaps == 0)
                return;
            int count = 0;
            for (int i = 0; i < _active.Count; i++)
                if (_active[i] is { } tween)
                    _active[tween.place = count++] = tween;
            _active.RemoveRange(count, _active.Count - count);
            _gaps = 0;
        }
    }
}
