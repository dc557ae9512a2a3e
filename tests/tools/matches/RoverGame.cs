/*
 * Runs the game side of the rover tests, from the backend to one rover for each connection.
 * OnCreate installs the backend, registers this component as the source of view positions and
 * subscribes to the transport's events. From then on a new connection gets a rover at the origin,
 * and a lost one has its rover destroyed. OnRemove takes back the subscriptions and the backend.
 */
using System.Numerics;
using BackendPlatform.Server;

namespace Tests.OfNetwork;

/// <summary>Gives every player a rover on the server, and centres the player's view on it.</summary>
public sealed class RoverGame : Component, INetworkWorldPositionProvider
{
    public static RoverGame instance = null!;

    internal readonly TestBackend backend = new();
    public readonly Dictionary<int, Rover> rovers = []; // by the connection of their owner

    /// <summary>The reasons of this client's disconnects.</summary>
    public readonly List<string?> disconnections = [];

    protected internal override void OnCreate()
    {
        instance = this;
        BackendServerAPI.answerer = backend;
        NetworkWorldId.SetPositionProvider(this);
        NetworkTransportManager.onConnectionCreatedServer += AddPlayer;
        NetworkTransportManager.onConnectionDestroyedServer += RemovePlayer;
        NetworkTransportManager.onClientDisconnected += OnDisconnected;
    }

    /// <summary>
    /// Paired with DestroyStaticVariables in OnRemove; keep the two together.
    /// </summary>
    protected internal override void OnStart() => Secret.InitializeStaticVariables();

    protected internal override void OnRemove()
    {
        Secret.DestroyStaticVariables();
        BackendServerAPI.answerer = new NoBackendServer();
        // The events are static and would otherwise go on calling this component after its
        // removal.
        NetworkTransportManager.onConnectionCreatedServer -= AddPlayer;
        NetworkTransportManager.onConnectionDestroyedServer -= RemovePlayer;
        NetworkTransportManager.onClientDisconnected -= OnDisconnected;
    }

    public static Rover Make(Vector2 place, NetworkTransportConnection? owner = null) =>
        NetworkWorldDynamicBehaviour.CreateNetworkObjectServer(Resources.Load<Rover>("NetworkWorldObjects/Rover"), owner, new(place, 0))!;

    /// <summary>
    /// The entry is stored only after Make returns; until then GetPositionForConnection answers
    /// with the origin, which is also where the rover starts.
    /// </summary>
    private void AddPlayer(NetworkTransportConnection connection) => rovers[connection.id] = Make(Vector2.Zero, connection);

    private void RemovePlayer(NetworkTransportConnection connection, string? error)
    {
        // A connection without a rover is passed over, and removing the entry first means a rover
        // is destroyed once.
        if (rovers.Remove(connection.id, out var rover))
            NetworkWorldDynamicBehaviour.DestroyNetworkObjectServer(rover);
    }

    private void OnDisconnected(string? error) => disconnections.Add(error);

    public Vector2 GetPositionForConnection(NetworkTransportConnection connection) =>
        rovers.TryGetValue(connection.id, out var rover) ? rover.position : Vector2.Zero;
}
