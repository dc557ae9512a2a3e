/*
 * Runs a server scene written here as text, with simulated clients, and prints frame times,
 * traffic and garbage for the network layer without a game. Run opens the content, loads the scene
 * and connects the clients; Crowds answers each connection with a BenchTank, whose updates queue
 * Pose, Shot and Health messages. RunFrames paces the frames, while PollEnd, SendPassBegin and
 * SendPassEnd report to the static Figures.current. MatchBench uses the same probes and the same
 * RunFrames.
 */
using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;
using BackendPlatform.Server;
using Engine;
using Utilities.Networking;
using Component = Engine.Component;

namespace Bench;

/// <summary>
/// The network layer of a full server in real time: 80 players in two crowds, so that each sees 40 moving tanks. The clients discard
/// what they receive.
/// </summary>
internal static class NetworkBench
{
    private const int players = 80;
    private const int framesPerSecond = 30;
    private const int warmUpSeconds = 20;
    private const int seconds = 10; // the library's packet pool needs time to grow
    /// <summary>
    /// Components are named here by their class names, so renaming Crowds or one of the probes
    /// means changing this text too.
    /// </summary>
    private const string sheet = """
        asset GridVisibilitySettings : GridVisibilitySettings   gridSpaceSize=8  updateRange=3

        scene World
          World
            + NetworkWorld
            + NetworkWorldCenterProviderGrid  settings=GridVisibilitySettings
            + Crowds
            + PollEnd
            + SendPassBegin
            + SendPassEnd
        """;
    private const string templates = """
        template BenchTank
          + BenchTank
        """;

    private const int cacheLine = 64;
    private const int cacheLines = 32 * 1024 * 1024 / cacheLine; // as large as the caches

    private static readonly Line[] _others = new Line[cacheLines];

    /// <summary>
    /// The fixed size makes each element as long as a cache line, so raising one count touches a
    /// new line; 524,288 of them make 32 MiB.
    /// </summary>
    [StructLayout(LayoutKind.Sequential, Size = cacheLine)]
    private struct Line
    {
        public int count;
    }

    public static void Run()
    {
        OpenContent();
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetServerConfiguration(port: 0);
        Scenes.Load("World");
        Frame.Run(0);
        var clients = new BenchClients(players, NetworkTransportManager.instance.localPort);
        var figures = new Figures();
        RunFrames(warmUpSeconds, new Figures());

        long bytes = clients.receivedBytes,
            garbage = GC.GetTotalAllocatedBytes() - clients.garbage;
        RunFrames(seconds, figures);
        bytes = clients.receivedBytes - bytes;
        garbage = GC.GetTotalAllocatedBytes() - clients.garbage - garbage;

        figures.Print();
        var connections = NetworkTransportManager.instance.serverConnections;
        var seen = BenchTank.all.Count(tank => tank.IsVisibleToConnection(connections[0]));
        Console.WriteLine(
            $"  {$"to each of {connections.Count} clients, who see {seen} tanks", -44}{bytes * 8.0 / players / seconds / 1000, 8:F1} kbit/s"
        );
        Console.WriteLine($"  {"garbage a frame, all threads", -44}{(double)garbage / seconds / framesPerSecond, 8:F0} bytes");
        clients.Stop();
        Scenes.Load("");
    }

    private static void OpenContent()
    {
        var folder = Directory.CreateTempSubdirectory("bench").FullName;
        Directory.CreateDirectory(Path.Combine(folder, NetworkWorld.dynamicObjectsDirectory));
        File.WriteAllText(Path.Combine(folder, "World.sheet"), sheet);
        File.WriteAllText(Path.Combine(folder, NetworkWorld.dynamicObjectsDirectory, "Tanks.sheet"), templates);
        foreach (var error in Resources.Open(folder, typeof(NetworkWorld).Assembly, typeof(NetworkBench).Assembly))
            Console.WriteLine(error);
        // Resources.Open has to have read both sheets by now, for the tank's template is loaded
        // only when a player connects.
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Runs frames in real time, at the frame rate of a server.</summary>
    public static void RunFrames(int seconds, Figures figures)
    {
        // The probes are components and find their target through this static field, so it is set
        // before the first frame.
        Figures.current = figures;
        using var pause = new ManualResetEvent(false);
        var start = Stopwatch.GetTimestamp();
        for (var frame = 1; frame <= seconds * framesPerSecond; frame++)
        {
            // Comes before BeginFrame, so that its own time stays out of the figures.
            EmptyCaches();
            figures.BeginFrame();
            Frame.Run(1.0 / framesPerSecond);
            figures.EndFrame();
            // Due times count from the start, not from the last frame, so delays don't add up:
            // frame 3 is due at 100 ms, and if 110 ms have passed there is no pause and the next
            // frames catch up. What is lost by rounding the pause down is made good the same way.
            var left = frame * 1000.0 / framesPerSecond - Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            if (left > 0)
                pause.WaitOne((int)left);
        }
    }

    /// <summary>Between the frames of a real server, other programs fill the processor's caches.</summary>
    private static void EmptyCaches()
    {
        foreach (ref var line in _others.AsSpan())
            line.count++;
    }

    /// <summary>Times of each frame and of its receiving and sending phases.</summary>
    public sealed class Figures
    {
        /// <summary>
        /// Room for 900 frames, so that the lists don't grow, and allocate, while measuring.
        /// </summary>
        private const int capacity = (warmUpSeconds + seconds) * framesPerSecond;

        public static Figures current = new();

        private readonly List<double> _frames = new(capacity);
        private readonly List<double> _polls = new(capacity);
        private readonly List<double> _sendPasses = new(capacity);
        private double _begin;
        private double _sendPassBegin;

        private static double now => Tests.ProcessorTime.milliseconds;

        public void BeginFrame() => _begin = now;

        public void EndPoll() => _polls.Add(now - _begin);

        public void BeginSendPass() => _sendPassBegin = now;

        public void EndSendPass() => _sendPasses.Add(now - _sendPassBegin);

        public void EndFrame() => _frames.Add(now - _begin);

        public void Print()
        {
            Print("server time a frame", _frames);
            Print("  of it taking what arrived", _polls);
            Print("  of it telling everybody", _sendPasses);
        }

        private static void Print(string name, List<double> times)
        {
            // Sorts the list itself, as the order of the frames no longer matters. With 300 frames
            // the index is 285, so 15 of them took that long or longer. Average throws on an empty
            // list, so at least one frame must have run.
            times.Sort();
            Console.WriteLine($"  {name, -44}{times.Average(), 8:F3} ms, one in twenty over {times[times.Count * 19 / 20]:F3} ms");
        }
    }

    /// <summary>
    /// Updates with a lower order have run by then and count as taking what arrived.
    /// </summary>
    [CallOrder(update: -79)]
    public sealed class PollEnd : Component
    {
        protected internal override void OnUpdate() => Figures.current.EndPoll();
    }

    /// <summary>
    /// Orders 49 here and 51 in SendPassEnd enclose what runs at 50 in the late updates, so the
    /// pair measures that.
    /// </summary>
    [CallOrder(late: 49)]
    public sealed class SendPassBegin : Component
    {
        protected internal override void OnLateUpdate() => Figures.current.BeginSendPass();
    }

    [CallOrder(late: 51)]
    public sealed class SendPassEnd : Component
    {
        protected internal override void OnLateUpdate() => Figures.current.EndSendPass();
    }

    /// <summary>Gives each player a tank in one of two crowds, and the view around it.</summary>
    public sealed class Crowds : Component, INetworkWorldPositionProvider
    {
        private readonly Dictionary<int, BenchTank> _tanks = [];

        protected internal override void OnCreate()
        {
            BackendServerAPI.answerer = new Tests.AcceptAllBackend();
            NetworkWorldId.SetPositionProvider(this);
            NetworkTransportManager.onConnectionCreatedServer += AddPlayer;
        }

        /// <summary>
        /// The event is static and outlives the scene; without this it would keep the component
        /// alive and go on calling it.
        /// </summary>
        protected internal override void OnRemove() => NetworkTransportManager.onConnectionCreatedServer -= AddPlayer;

        private void AddPlayer(NetworkTransportConnection connection)
        {
            var number = _tanks.Count;
            // Even numbers form the crowd at x = 0, odd ones that at 200, each in rows of eight:
            // number 37 stands at x = 200 + 18 % 8 = 202, y = 37 / 16 * 2 = 4. Eighty players fill
            // five rows in each crowd.
            var place = new Vector3(number % 2 * 200 + number / 2 % 8, number / 16 * 2, 0);
            _tanks[connection.id] = NetworkWorldDynamicBehaviour.CreateNetworkObjectServer(
                Resources.Load<BenchTank>(NetworkWorld.dynamicObjectsDirectory + "/BenchTank"),
                connection,
                place
            )!;
        }

        /// <summary>
        /// A connection that has no tank yet is placed at the origin.
        /// </summary>
        public Vector2 GetPositionForConnection(NetworkTransportConnection connection) =>
            _tanks.TryGetValue(connection.id, out var tank) ? tank.transform.position.AsVector2() : default;
    }

    /// <summary>Sends what a fighting tank sends: its pose 15 times a second, a shot each second, its health now and then.</summary>
    public sealed class BenchTank : NetworkWorldDynamicBehaviour
    {
        public static readonly List<BenchTank> all = [];

        /// <summary>
        /// Just under two frames of 1/30 s (0.0667), so a pose goes out every second frame; with a
        /// little more it would be every third.
        /// </summary>
        private const double poseInterval = 0.066;

        private NetworkWorldIdMessageHandlerInterpolated<Pose> _poses = null!;
        private NetworkWorldIdMessageHandlerDelayed<Health> _health = null!;
        private NetworkWorldIdMessageHandlerDelayed<Shot> _shots = null!;
        private double _lastPoseTime;
        private int _frame;

        protected override void OnCreate()
        {
            base.OnCreate();
            _health = new(id, onMessageReceived: null);
            _poses = new(id, interpolationCallback: null);
            _shots = new(id, onMessageReceived: null);
            // Tanks begin at different counts, so that their shots and health don't all fall in
            // the same frames.
            _frame = GetHashCode() % 100;
            all.Add(this);
        }

        protected internal override void OnUpdate()
        {
            // Moves one unit a second in a direction that turns by 0.02 radians a frame, hence
            // round a circle of about 1.7 units radius.
            transform.position += new Vector3(MathF.Sin(_frame * 0.02f), MathF.Cos(_frame * 0.02f), 0) * Time.deltaTime;
            if (++_frame % 30 == 0)
                _shots.QueueMessage().muzzle = 1;
            if (_frame % 60 == 0)
                _health.QueueMessage().health = _frame;
            if (Time.time - _lastPoseTime < poseInterval)
                return;
            _lastPoseTime = Time.time;
            var pose = _poses.QueueMessage();
            pose.position = transform.position.AsVector2();
            pose.rotation = _frame % 360;
        }

        /// <summary>
        /// Writes the position alone, and DeserializeNetworkState reads back just that; the two
        /// must stay alike.
        /// </summary>
        public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection) =>
            WritePosition(writer, connection, transform.position.AsVector2());

        public override void DeserializeNetworkState(BitReader reader, float messageDelay) => ReadPosition(reader);
    }

    [NetworkWorldObjectMessage(NetworkWorldObjectMessageRecipientType.RemoteAuthority_RemoteOwner, NetworkDeliveryType.Unreliable)]
    private sealed class Pose : NetworkWorldIdMessage<Pose>
    {
        public Vector2 position;
        public float rotation;

        /// <summary>
        /// The position and two rotations of nine bits each give the message its size; ReadData
        /// takes nothing from it.
        /// </summary>
        protected override void WriteData(BitWriter writer, NetworkTransportConnection connection)
        {
            WritePosition(writer, connection, position);
            writer.WriteRotation(rotation, 9, writeSign: false);
            writer.WriteRotation(rotation, 9, writeSign: false);
        }

        protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) { }
    }

    [NetworkWorldObjectMessage(NetworkWorldObjectMessageRecipientType.RemoteAuthority_RemoteOwner, NetworkDeliveryType.Unreliable)]
    private sealed class Shot : NetworkWorldIdMessage<Shot>
    {
        public int muzzle;

        protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) => writer.Write(muzzle, 4);

        protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) { }
    }

    /// <summary>
    /// Reliable, unlike Pose and Shot: a lost pose is replaced by the next after two frames, while
    /// health comes only every 60.
    /// </summary>
    [NetworkWorldObjectMessage(NetworkWorldObjectMessageRecipientType.RemoteAuthority_All, NetworkDeliveryType.ReliableSequenced)]
    private sealed class Health : NetworkWorldIdMessage<Health>
    {
        public int health;

        /// <summary>
        /// The value is the tank's frame count, which at 30 a second stays far below the limit of
        /// 20 bits, about a million.
        /// </summary>
        protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) => writer.Write(health, 20);

        protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) { }
    }
}
