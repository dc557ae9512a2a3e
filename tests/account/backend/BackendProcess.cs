using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using BackendPlatform.Service;

namespace Tests.BackendTests;

/// <summary>A backend as players start it: the real program, in a process of its own.</summary>
internal sealed class BackendProcess : IDisposable
{
    public const string loginPath = "client/LoginWithCustomID";

    private const string titleId = "Skirmora";
    public readonly Uri address;
    private readonly HttpBackendConnection _connection;
    private readonly Process _process;

    public BackendProcess(string folder, params string[] options)
    {
        address = FindFreeAddress();
        _connection = new(address);
        _process = Start(address, folder, options);
        Assert.That(_process.StandardOutput.ReadLine(), Does.Contain("runs"));
    }

    /// <param name="address">Null for the usual one.</param>
    public static Process Start(Uri? address, string folder, params string[] options)
    {
        string[] port = address == null ? [] : ["--port", $"{address.Port}"];
        string[] arguments = ["backend", "--data", folder, .. port, .. options];
        var start = new ProcessStartInfo(Path.Combine(AppContext.BaseDirectory, "skirmora"), arguments)
        {
            RedirectStandardOutput = true,
            Environment = { ["XDG_CONFIG_HOME"] = folder }, // for the profile of its game server
        };
        return Process.Start(start)!;
    }

    public bool hasEnded => _process.HasExited;

    /// <summary>Ends it at once, without a chance to tidy up.</summary>
    public void Kill()
    {
        _process.Kill();
        _process.WaitForExit();
    }

    public void Dispose()
    {
        if (!_process.HasExited)
            Kill();
        _process.Dispose();
    }

    /// <summary>Null when no answer came.</summary>
    public ServiceEnvelope<TAnswer>? Ask<TAnswer>(string path, string? credential, object request)
    {
        var answer = new TaskCompletionSource<string?>(TaskCreationOptions.RunContinuationsAsynchronously);
        _connection.Send(path, credential, ServiceJson.Write(request), (answered, text) => answer.SetResult(answered ? text : null));
        return answer.Task.Result is { } envelope ? ServiceJson.Read<ServiceEnvelope<TAnswer>>(envelope) : null;
    }

    /// <summary>Null when no answer came.</summary>
    public LoginAnswer? LogIn(string deviceId) => Ask<LoginAnswer>(loginPath, null, MakeLogin(deviceId))?.answer;

    public static LoginRequest MakeLogin(string deviceId) =>
        new()
        {
            titleId = titleId,
            customId = deviceId,
            createAccount = true,
        };

    public static bool WaitUntil(Func<bool> isTrue, TimeSpan timeout)
    {
        var start = Stopwatch.GetTimestamp();
        while (!isTrue())
        {
            if (Stopwatch.GetElapsedTime(start) > timeout)
                return false;
            Task.Delay(20).Wait();
        }
        return true;
    }

    public static Uri FindFreeAddress()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        return new($"http://{listener.LocalEndpoint}");
    }
}
