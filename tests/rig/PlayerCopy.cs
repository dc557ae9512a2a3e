using System.Reflection;

namespace Rig;

/// <summary>A player in its own copy of the game, with a thread of its own: others go on while it loads.</summary>
internal sealed class PlayerCopy
{
    public bool isPlaying => _isPlaying;

    private readonly Lock _lock = new();
    private readonly int _framesPerSecond;
    private readonly Action<double> _runFrame;
    private readonly Func<bool> _checkPlaying;
    private readonly Func<int[]> _count;
    private readonly Action _resetCounts;
    private readonly Action<bool> _leave;
    private volatile bool _isPlaying;
    private int _frames;

    public PlayerCopy(int port, int number, Settings settings)
    {
        _framesPerSecond = settings.frames;
        var type = new Tests.PeerLoadContext($"player {number}")
            .LoadFromAssemblyName(Assembly.GetExecutingAssembly().GetName())
            .GetType(typeof(Player).FullName!)!;
        type.GetMethod(nameof(Player.Join))!
            .CreateDelegate<Action<int, int, int, bool>>()(port, number, settings.backend, settings.needsTickets);
        _runFrame = type.GetMethod(nameof(Player.RunFrame))!.CreateDelegate<Action<double>>();
        _checkPlaying = type.GetMethod(nameof(Player.IsPlaying))!.CreateDelegate<Func<bool>>();
        _count = type.GetMethod(nameof(Player.Count))!.CreateDelegate<Func<int[]>>();
        _resetCounts = type.GetMethod(nameof(Player.ResetCounts))!.CreateDelegate<Action>();
        _leave = type.GetMethod(nameof(Player.Leave))!.CreateDelegate<Action<bool>>();
        new Thread(Run) { IsBackground = true }.Start();
    }

    private void Run()
    {
        for (var pace = new FramePacer(); ; )
        {
            double seconds = pace.WaitForFrame(_framesPerSecond);
            lock (_lock)
            {
                _runFrame(seconds);
                _isPlaying = _checkPlaying();
                _frames++;
            }
        }
    }

    /// <summary>Frames, corrections, dropped inputs and errors.</summary>
    public int[] Count()
    {
        lock (_lock)
            return [_frames, .. _count()];
    }

    public void ResetCounts()
    {
        lock (_lock)
        {
            _resetCounts();
            _frames = 0;
        }
    }

    /// <param name="forGood">Otherwise the player comes back.</param>
    public void Leave(bool forGood)
    {
        lock (_lock)
            _leave(forGood);
    }
}
