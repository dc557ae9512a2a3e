namespace Game;

public sealed partial class Tweening
{
    /// <summary>One use of a pooled tween: its clock, its easing and its loops.</summary>
    public abstract class TweenBase
    {
        /// <summary>Another one for each use; below 0 while idle.</summary>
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

        /// <summary>Jumps to the end first when it is to be completed.</summary>
        internal void Stop(bool complete)
        {
            int use = id;
            if (complete && use == _completedUse)
                return; // whoever is called with the last step asks for the same again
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

        /// <summary>Goes back to the idle ones, and tells that it ended if it was completed.</summary>
        private protected abstract void End(bool complete);

        /// <summary>Notes where the way begins, and how far it is.</summary>
        private protected abstract void Prepare();
        private protected abstract void Write(float share);
        private protected abstract void WriteStart();

        /// <summary>Makes the start the next target.</summary>
        private protected abstract void TurnBack();

        /// <summary>True at the end of the last leg.</summary>
        private bool Tick(float step)
        {
            _elapsedTime = Math.Min(_elapsedTime + step, _duration);
            if (_elapsedTime < 0 || (_elapsedTime == 0 && _duration > 0))
                return false;
            // Without a duration there is nothing but the end of the way.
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
                loopType = LoopType.None; // the next leg is the last; from 0 or less it never gets there
            Prepare();
            _elapsedTime = 0;
        }
    }
}
