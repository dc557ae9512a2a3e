/*
 * Times three growing loads on one shared screen: 500 variables that change in every frame, then
 * 2000 endless tweens on top, then a read of where every tweened piece stands. Run has to call
 * OpenScreen first, because that also sets _variables, which RunFrame writes to. The loads add up,
 * so each printed figure includes the work of the one before it, and the cost of a step is the
 * difference between two figures.
 */
using Engine;
using Game;
using Glidework;
using UIDesigner;

namespace Bench;

/// <summary>Measures values that change every frame, and endless tweens of both kinds.</summary>
internal static class TweenBench
{
    private const int tweenCount = 2000;
    private const int valueCount = 500;

    /// <summary>Listens to a value, as a label does.</summary>
    private sealed class Display : Component
    {
        public IntProviderReference value = new();

        public int shown { get; private set; }

        protected internal override void OnCreate() => value.AddValueChangedListener(Show, execute: true);

        private void Show() => shown = value.value;
    }

    /// <summary>Moves back and forth by restarting its tween.</summary>
    private sealed class Swing
    {
        private readonly RectTransform _rectangle;
        private readonly RectTransformAnchoredPositionTween _tween = new();
        private readonly Action _turn;
        private float _target;

        public Swing(RectTransform rectangle)
        {
            _rectangle = rectangle;
            // Must be stored before Turn runs, because Turn hands this delegate to the tween.
            // Keeping one instance also avoids a new delegate at each restart.
            _turn = Turn;
            Turn();
        }

        private void Turn()
        {
            // The target starts at 0 and so goes 10, 0, 10 and so on. The callback passed to Start
            // leads back here, which keeps the motion going.
            _target = 10 - _target;
            _tween.Start(_rectangle, new(new(_target, 0), new(EasingFunction.Quadratic, EasingType.EaseInOut), duration: 1), _turn);
        }
    }

    private static readonly string[] _names = [.. Enumerable.Range(0, valueCount).Select(static number => "value" + number)];
    private static GlobalVariableCollection _variables = null!;
    private static readonly List<RectTransform> _pieces = [];
    private static int _frame;
    private static float _sum; // keeps the compiler from optimising the reads away

    public static void Run()
    {
        var screen = OpenScreen();
        Measurement.Print($"frame with {valueCount} values that change", RunFrame);
        for (int i = 0; i < tweenCount; i++)
        {
            // The list starts empty and grows only here, so index i is the piece just added.
            _pieces.Add((RectTransform)new SceneObject("Piece", screen).transform);
            StartTween(i, _pieces[i]);
        }
        Measurement.Print($"and with {tweenCount} tweens", RunFrame);
        Measurement.Print(
            "and when somebody looks where all of it is",
            static () =>
            {
                RunFrame();
                Look();
            }
        );
        GC.KeepAlive(_sum);
    }

    private static void RunFrame()
    {
        // A rising number differs from the one before, so each Set below is a real change for the
        // Display that listens to it.
        _frame++;
        foreach (var name in _names)
            _variables.Set(name, _frame);
        Frame.Run(1 / 60.0);
    }

    private static void Look()
    {
        foreach (var piece in _pieces)
            _sum += piece.worldMatrix.M11 + piece.worldMatrix.M41;
    }

    private static Transform OpenScreen()
    {
        // Each name gives a line such as "+ Display value=Menu.value0", which binds one Display to
        // the variable of that name in the Menu asset.
        var displays = _names.Select(static name => $"  + Display value=Menu.{name}");
        var sheet =
            $"asset Menu : GlobalVariableCollection intVariables=[{string.Join(' ', _names)}]\ntemplate Screen\n  + Canvas\n{string.Join('\n', displays)}";
        // The last assembly is the one that declares Display, which the sheet refers to by name.
        var content = new Content(
            new([typeof(Component).Assembly, typeof(Tweening).Assembly, typeof(TweenBench).Assembly]),
            [new SheetFile("menu.sheet", sheet)]
        );
        _variables = content.Load<GlobalVariableCollection>("Menu")!;
        return SceneObject.Copy(content.Load<Transform>("Screen")!);
    }

    /// <summary>Half of the tweens scale, a quarter change the layout, and a quarter are component tweens.</summary>
    private static void StartTween(int number, RectTransform rectangle)
    {
        // With 2000 pieces this makes 500 rectangle tweens, 500 swings and 1000 scale tweens,
        // since remainders 2 and 3 share the default case.
        switch (number % 4)
        {
            case 0:
                var settings = new TweeningRectSettings
                {
                    anchoredPosition = new(new(10, 10), enabled: true),
                    sizeDelta = new(new(50, 50), enabled: true),
                };
                Tweening.RectTweenTo(rectangle, 1, settings).SetLoopType(Tweening.LoopType.PingPong, 0);
                break;
            case 1:
                // Not stored here: the delegate that the Swing gives to its tween refers back to
                // it.
                _ = new Swing(rectangle);
                break;
            default:
                Tweening
                    .ScaleTo(rectangle, 1, new(2, 2, 1), easeFunction: TweenEasing.Back.EaseOut)
                    .SetLoopType(Tweening.LoopType.PingPong, 0);
                break;
        }
    }
}
