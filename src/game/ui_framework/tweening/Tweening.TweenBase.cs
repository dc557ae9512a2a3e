namespace Game;

public sealed partial class Tweening
{
    /// <summary>A pooled tween: its time, easing and loops.</summary>
    public abstract class TweenBase
    {
        /// <summary>Unique for each use, so that old references can tell that the tween was reused; -1 while idle.</summary>
        internal int id = -1;
        internal bool ignoreTimeScale;
        internal TweenList list = null!;
        internal int place;

        private protected LoopType loopType;
        private protected int loops;
        private protected AnimationCurve? animationCurve;

        private static int _tweenIdCounter;

        private float _duration;
        private float _elapsedTime; // below 0 while the delay runs
        private EaseFunction _easeFunction = defaultEaseFunction;
        private int _completedUse;

        public int GetId() => id;

        internal void Advance(float step)
        {
            int use = id;
            bool finished = !targetExists || Tick(step);
            if (finished && id == use)
                End(complete: true);
        }

        /// <summary>With "complete" it jumps to the end value first.</summary>
        internal void Stop(bool complete)
        {
            int use = id;
            if (complete && use == _completedUse)
                return; // re-entrant: the last step has called something that completes this tween again
            if (complete && targetExists)
            {
                _completedUse = use;
                Tick(float.MaxValue);
            }
            if (id == use)
                End(complete);
        }

        private protected abstract bool targetExists { get; }

        private protected void Begin(float duration, float delay, EaseFunction? easeFunction, bool ignoreTimescale)
        {
            id = ++_tweenIdCounter;
            _duration = Math.Max(0, duration);
            _elapsedTime = -delay;
            _easeFunction = easeFunction ?? defaultEaseFunction;
            ignoreTimeScale = ignoreTimescale;
            Prepare();
            list.Add(this);
        }

        /// <summary>Returns the tween to the pool. With "complete" it then calls the completion handlers.</summary>
        private protected abstract void End(bool complete);

        /// <summary>Stores the start value and the difference to the target value.</summary>
        private protected abstract void Prepare();
        private protected abstract void Write(float share);
        private protected abstract void WriteStart();

        /// <summary>Ping-pong: makes the start value the next target value.</summary>
        private protected abstract void TurnBack();

        /// <summary>True when the last loop has ended.</summary>
        private bool Tick(float step)
        {
            _elapsedTime = Math.Min(_elapsedTime + step, _duration);
            if (_elapsedTime < 0 || (_elapsedTime == 0 && _duration > 0))
                return false;
            // With a duration of 0, only the end value is written.
            float share = _duration > 0 ? _easeFunction(_elapsedTime, _duration) : _easeFunction(1, 1);
            int use = id;
            Write(animationCurve?.Evaluate(share) ?? share);
            if (id != use || _elapsedTime < _duration)
                return false;
            if (loopType == LoopType.None)
                return true;
            HandleLooping();
            return false;
        }

        private void HandleLooping()
        {
            if (loopType == LoopType.RestartFromBeginning)
                WriteStart();
            else
                TurnBack();
            if (--loops == 0)
                loopType = LoopType.None; // the next loop is the last; a count of 0 or less never gets here
            Prepare();
            _elapsedTime = 0;
        }
    }
}
