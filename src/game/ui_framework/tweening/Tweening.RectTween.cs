/*
 * Animates several layout properties of one RectTransform under a single time, easing and
 * completion. To copies the enabled flags and targets into _values, Begin then has Prepare read
 * the start values, and on each tick Write moves the enabled properties by the same share. Entries
 * that are not enabled are neither read nor written.
 */
using System.Numerics;

namespace Game;

public sealed partial class Tweening
{
    /// <summary>Tweens the layout of a RectTransform.</summary>
    public sealed class RectTween : TargetTween<RectTween, RectTransform>
    {
        private struct Value
        {
            public bool animate;
            public Vector4 target;
            public Vector4 start;
            public Vector4 difference;
        }

        // Indexed like TweeningRectSettings.properties.
        private readonly Value[] _values = new Value[TweeningRectSettings.properties.Length];

        public TweenReference GetReference() => new(id, this);

        internal RectTween To(
            RectTransform target,
            float duration,
            TweeningRectSettings settings,
            float delay,
            EaseFunction? easeFunction,
            bool ignoreTimescale
        )
        {
            // Overwrites each entry, disabled ones included, so nothing from an earlier use of
            // this pooled tween remains. It has to precede Begin, which calls Prepare.
            for (int i = 0; i < _values.Length; i++)
                _values[i] = new() { animate = settings[i].enabled, target = new(settings[i].targetValue, 0, 0) };
            return Begin(target, duration, delay, easeFunction, ignoreTimescale);
        }

        private protected override void Prepare()
        {
            for (int i = 0; i < _values.Length; i++)
            {
                // A ref, because Value is a struct: a plain local would be a copy, and start and
                // difference would be lost.
                ref var value = ref _values[i];
                if (!value.animate)
                    continue;
                value.start = TweeningRectSettings.properties[i].get(target);
                value.difference = value.target - value.start;
            }
        }

        private protected override void Write(float share)
        {
            for (int i = 0; i < _values.Length; i++)
                if (_values[i].animate)
                    TweeningRectSettings.properties[i].set(target, _values[i].start + _values[i].difference * share);
        }

        private protected override void WriteStart() => Write(0);

        private protected override void TurnBack()
        {
            // Changes the target alone; HandleLooping calls Prepare next, which reads the new
            // start from the transform and so derives the reversed difference.
            for (int i = 0; i < _values.Length; i++)
                _values[i].target = _values[i].start;
        }
    }
}
