using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Backend;

/// <summary>
/// The game server that a backend starts for its players. It ends when its standard input closes, which the backend holds, so it
/// never outlives the backend.
/// </summary>
/// <param name="start">Starts one that listens on this port.</param>
public sealed class OwnServer(Func<int, Process> start)
{
    private const int firstPort = 7778;
    private const int startsAMinute = 3;
    private static readonly TimeSpan _minute = TimeSpan.FromMinutes(1);
    private static readonly TimeSpan _startTimeout = TimeSpan.FromSeconds(8);
    private static readonly TimeSpan _endTimeout = TimeSpan.FromSeconds(3);

    private readonly Lock _lock = new();
    private readonly List<long> _starts = [];

    /// <summary>Whoever waits goes on with a request, which must not run within the one that lists the server.</summary>
    private TaskCompletionSource _listed = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private Process? _process;
    private int _port;
    private bool _ending;

    public void Start()
    {
        lock (_lock)
        {
            if (_ending)
                return;
            _starts.RemoveAll(static time => Stopwatch.GetElapsedTime(time) >= _minute);
            if (_starts.Count == startsAMinute)
            {
                Log.Error("The Game Server Ends Again And Again: Its Log Tells Why");
                _listed.TrySetResult(); // players need not wait for it
                _ = StartAfter(_minute - Stopwatch.GetElapsedTime(_starts[0]));
                return;
            }
            _starts.Add(Stopwatch.GetTimestamp());
            _port = FindFreePort();
            if (_listed.Task.IsCompleted)
                _listed = new(TaskCreationOptions.RunContinuationsAsynchronously);
            _process = start(_port);
            // It has a log file. Unread pipes would hold it up once they are full.
            _process.BeginOutputReadLine();
            _process.BeginErrorReadLine();
            _process.Exited += (_, _) => OnEnded();
            _process.EnableRaisingEvents = true; // after Exited, or a quick end would be missed
            Log.Info("Game Server Started On Port: " + _port);
        }
    }

    /// <summary>A server has reported itself from this computer.</summary>
    public void OnListed(int port)
    {
        lock (_lock)
            if (port == _port)
                _listed.TrySetResult();
    }

    /// <summary>While the server starts, a list of games would lack the one that everybody waits for.</summary>
    public Task WaitUntilListed()
    {
        lock (_lock)
            return _listed.Task.IsCompleted ? Task.CompletedTask : Task.WhenAny(_listed.Task, Task.Delay(_startTimeout));
    }

    public async Task End()
    {
        Process? process;
        lock (_lock)
        {
            _ending = true;
            process = _process;
        }
        if (process == null)
            return;
        try
        {
            process.StandardInput.Close();
            using var timeout = new CancellationTokenSource(_endTimeout);
            await process.WaitForExitAsync(timeout.Token);
        }
        catch (Exception exception) when (exception is OperationCanceledException or IOException)
        {
            Log.Warning("The Game Server Did Not End By Itself");
            process.Kill();
        }
    }

    private async Task StartAfter(TimeSpan time)
    {
        await Task.Delay(time + TimeSpan.FromSeconds(1));
        Start();
    }

    private void OnEnded()
    {
        lock (_lock)
            if (!_ending)
                Log.Warning("The Game Server Ended: " + _process!.ExitCode);
        Start();
    }

    private static int FindFreePort()
    {
        for (int port = firstPort; port < ushort.MaxValue; port++)
            if (IsFree(port))
                return port;
        return firstPort;
    }

    private static bool IsFree(int port)
    {
        try
        {
            // Exclusive, or Windows shares a port that another server opened for this computer only.
            using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp) { ExclusiveAddressUse = true };
            socket.Bind(new IPEndPoint(IPAddress.Any, port));
            return true;
        }
        catch (SocketException)
        {
            return false;
        }
    }
}
