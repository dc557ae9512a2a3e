namespace Game;

public sealed partial class Tweening
{
    /// <summary>
    /// A timeline that starts tweens at given times. Its items create the tween when their time comes, and it is complete when
    /// all of them have ended.
    /// </summary>
    public sealed class TweenFlow
    {
        private readonly record struct TweenFlowItem(float startTime, Func<Tween> actionTween) : IComparable<TweenFlowItem>
        {
            /// <summary>The latest comes first, so that started items are removed from the end of the list.</summary>
            public int CompareTo(TweenFlowItem other) => other.startTime.CompareTo(startTime);
        }

        private readonly List<TweenFlowItem> _tweenFlows = [];
        private readonly Action<Transform> _onTweenComplete;
        private Action? _onComplete;
        private TweenReference _currentlyRunningTween;
        private int _completionHandlersWaitingToFire;

        public TweenFlow() => _onTweenComplete = OnTweenComplete;

        /// <param name="startTime">Seconds from the start of the flow.</param>
        public TweenFlow Add(float startTime, Func<Tween> actionTween)
        {
            _tweenFlows.Add(new(startTime, actionTween));
            return this;
        }

        public TweenFlow SetCompletionHandler(Action? onComplete)
        {
            _onComplete = onComplete;
            return this;
        }

        /// <summary>The routine that plays the flow. It goes on until its component stops it, for items that are added later.</summary>
        public Steps Start()
        {
            _tweenFlows.Sort();
            float elapsed = 0;
            while (true)
            {
                elapsed += Time.deltaTime;
                StartDueItems(elapsed);
                yield return Wait.Frame;
            }
        }

        /// <summary>Forgets the items that have not started, and stops the tween that started last.</summary>
        public void Stop(bool bringCurrentlyRunningTweenToCompletion)
        {
            _tweenFlows.Clear();
            _currentlyRunningTween.Stop(bringCurrentlyRunningTweenToCompletion);
        }

        private void StartDueItems(float elapsed)
        {
            while (_tweenFlows.Count > 0 && _tweenFlows[^1].startTime <= elapsed)
            {
                var item = _tweenFlows[^1];
                _tweenFlows.RemoveAt(_tweenFlows.Count - 1);
                _completionHandlersWaitingToFire++;
                _currentlyRunningTween = item.actionTween().SetCompletionHandler(_onTweenComplete).GetReference();
            }
        }

        private void OnTweenComplete(Transform transform)
        {
            if (--_completionHandlersWaitingToFire == 0 && _tweenFlows.Count == 0)
                _onComplete?.Invoke();
        }
    }

    /// <summary>Runs tweens one after the other. It reports its end once.</summary>
    public sealed class TweenQueue
    {
        private readonly Queue<Func<Tween>> _queue = new();
        private readonly Action<Transform> _onTweenComplete;
        private Action? _onComplete;
        private TweenReference _currentlyRunningTween;
        private bool _isRunning;

        public TweenQueue() => _onTweenComplete = OnTweenComplete;

        public TweenQueue Add(Func<Tween> actionTween)
        {
            _queue.Enqueue(actionTween);
            return this;
        }

        public TweenQueue SetCompletionHandler(Action? onComplete)
        {
            _onComplete = onComplete;
            return this;
        }

        /// <summary>An empty queue is complete at once.</summary>
        public void Start()
        {
            _isRunning = true;
            RunNextTween();
        }

        /// <summary>Forgets the tweens that have not started, and ends the queue.</summary>
        public void Stop(bool bringCurrentlyRunningTweenToCompletion)
        {
            _queue.Clear();
            _currentlyRunningTween.Stop(bringCurrentlyRunningTweenToCompletion);
            RunNextTween();
        }

        private void RunNextTween()
        {
            if (_queue.TryDequeue(out var actionTween))
                _currentlyRunningTween = actionTween().SetCompletionHandler(_onTweenComplete).GetReference();
            else if (_isRunning)
            {
                _isRunning = false;
                _onComplete?.Invoke();
            }
        }

        private void OnTweenComplete(Transform transform) => RunNextTween();
    }
}
