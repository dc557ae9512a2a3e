using System.CommandLine;
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using Backend;
using BackendPlatform.Service;
using Engine;

namespace App;

/// <summary>The command that keeps the players' accounts and lists the game servers.</summary>
internal static class BackendCommand
{
    public const string name = "backend";

    /// <summary>For a backend that a game starts.</summary>
    public const string attended = "--attended";

    private const int failed = 1;
    private const int anyPort = 0;

    /// <summary>One that ends, or starts at the same time, soon frees the folder or opens the port.</summary>
    private static readonly TimeSpan _folderTimeout = TimeSpan.FromSeconds(30);

    private static readonly Option<DirectoryInfo?> _data = new("--data") { Description = "Where it keeps its data", HelpName = "folder" };
    private static readonly Option<int> _port = NumberOption.Create(
        "--port",
        "The TCP port for games and servers",
        ServiceHttp.defaultPort,
        1,
        ushort.MaxValue
    );
    private static readonly Option<bool> _lan = new("--lan") { Description = "Let other computers in the network use it, too" };
    private static readonly Option<string?> _urls = new("--urls")
    {
        Description = "More addresses to listen at, such as https://*:7781",
        HelpName = "addresses",
    };
    private static readonly Option<string?> _address = Server.CreateAddress(
        Server.address,
        "The IPv4 address at which players outside of this network reach its game server",
        AddressFamily.InterNetwork
    );
    private static readonly Option<bool> _noServer = new("--no-server") { Description = "Start no game server" };

    private static readonly Option<bool> _attended = new(attended)
    {
        Description = "End when no game uses it any more, and not with Ctrl+C",
    };

    public static Command CreateCommand()
    {
        var command = new Command(name, "Keep the players' accounts, and list the game servers")
        {
            _data,
            _port,
            _lan,
            _urls,
            _address,
            _noServer,
            _attended,
        };
        command.SetAction(Run);
        return command;
    }

    private static int Run(ParseResult arguments)
    {
        // The game that started it takes what it writes there for the reason why it could not start.
        bool isAttended = arguments.GetValue(_attended);
        if (isAttended)
            Log.onMessage -= ConsoleLog.Write;
        var path = arguments.GetValue(_data)?.FullName ?? BackendFolder.usual;
        var start = Stopwatch.GetTimestamp();
        bool MayWait() => isAttended && Stopwatch.GetElapsedTime(start) < _folderTimeout && DataFolder.FindPort(path) == null;
        using var folder = DataFolder.Open(path, out var problem, MayWait);
        if (folder == null)
            return Fail(isAttended ? problem : $"{problem} Or choose another folder with --data.");
        LogFile.Open(Path.Combine(path, name + ".log"));
        int port = arguments.GetValue(_port);
        if (TryPort(port) is { } portProblem)
        {
            if (!MayChangePort(arguments))
                return FailForPort(port, portProblem);
            port = anyPort;
        }
        // Both take about as long to start, so the server does not wait for the backend.
        var server = arguments.GetValue(_noServer) ? null : new OwnServer(serverPort => StartServer(serverPort, arguments, folder));
        server?.Start();
        if (ReadCatalogue() is not { } catalogue)
            return Fail($"The economy in the game's content has mistakes. They are in {Path.Combine(path, name + ".log")}.");
        using var service = BackendService.Open(
            catalogue,
            folder.keys,
            folder.databaseFile,
            TimeProvider.System,
            MakeRandom(),
            out problem
        );
        if (service == null)
            return Fail(problem);
        service.onFault += Log.Error;
        return Serve(arguments, new(service, server, isAttended), folder, port);
    }

    private static int Serve(ParseResult arguments, BackendHost host, DataFolder folder, int port)
    {
        StopSignals.Handle(host.End, outlivesConsole: arguments.GetValue(_attended));
        bool lan = arguments.GetValue(_lan);
        // Two users may start at the same time.
        return Listen(port) || (MayChangePort(arguments) && Listen(anyPort)) ? 0 : FailForPort(port);

        bool Listen(int port)
        {
            var addresses = $"http://{(lan ? "*" : "127.0.0.1")}:{port};{arguments.GetValue(_urls)}".TrimEnd(';');
            return host.Run(addresses, folder, port => Greet(port, lan)).GetAwaiter().GetResult();
        }
    }

    /// <summary>Another user of this computer may have the usual port. Games find their own backend by its folder.</summary>
    private static bool MayChangePort(ParseResult arguments) =>
        arguments.GetValue(_attended) && arguments.GetResult(_port) is not { Implicit: false };

    /// <summary>Why the port cannot be used, if so. Asked before a game server starts for nothing.</summary>
    private static SocketException? TryPort(int port)
    {
        // Windows lets two programs open a port, one for this computer and one for all.
        if (LocalPort.HasListener(port) == true)
            return new((int)SocketError.AddressAlreadyInUse);
        try
        {
            using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
            socket.Bind(new IPEndPoint(IPAddress.Loopback, port));
            return null;
        }
        catch (SocketException exception)
        {
            return exception;
        }
    }

    private static int FailForPort(int port, SocketException? problem = null) =>
        Fail(
            problem is null or { SocketErrorCode: SocketError.AddressAlreadyInUse }
                ? $"Another program uses port {port}. Choose another one."
                : $"Port {port} cannot be used: {problem.Message}. Choose another one."
        );

    /// <summary>Null if the economy has mistakes that a sheet can have. Those in its numbers are only reported.</summary>
    private static Catalogue? ReadCatalogue()
    {
        Bake.Refresh(); // the game that starts at the same time may be writing arenas
        if (Play.ReadContent().Any(static error => error.place.file.StartsWith(CatalogueReader.folder, StringComparison.Ordinal)))
            return null;
        var catalogue = CatalogueReader.Read();
        if (catalogue != null)
            foreach (var mistake in CatalogueCheck.FindMistakes(catalogue))
                Log.Error("Mistake In The Economy: " + mistake);
        return catalogue;
    }

    private static RandomGenerator MakeRandom() => new(BitConverter.ToUInt64(RandomNumberGenerator.GetBytes(sizeof(ulong))));

    private static Process StartServer(int port, ParseResult arguments, DataFolder folder)
    {
        string[] address = arguments.GetValue(_address) is { } named ? [Server.address, named] : [];
        bool hasOtherPlayers = arguments.GetValue(_lan) || arguments.GetValue(_urls) != null || address.Length > 0;
        string[] access = hasOtherPlayers ? [] : [Server.privateOption];
        return OwnProgram.Start([
            Server.name,
            "--key-file",
            folder.keyFile,
            "--port",
            $"{port}",
            "--name",
            "Skirmora",
            "--profile",
            Server.name,
            "--log",
            folder.path,
            "--until-input-closes",
            .. address,
            .. access,
        ]);
    }

    private static void Greet(int port, bool lan)
    {
        Console.WriteLine("The backend runs. Ctrl+C ends it.");
        if (lan && LocalNetwork.FindOwnAddress() is { } address)
            Console.WriteLine(
                $"Friends in this network play with: --backend {address}{(port == ServiceHttp.defaultPort ? "" : $":{port}")}"
            );
    }

    private static int Fail(string sentence)
    {
        Log.onMessage -= ConsoleLog.Write; // it would say it again
        Log.Warning(sentence);
        Console.Error.WriteLine(sentence);
        return failed;
    }
}
