/*
 * Keeps, on the sending side, a centre cell and a sequence number for each connection, and on the
 * receiving side the matching pair that the positions are added to. UpdateConnectionCenter moves a
 * connection's pair and sends only the step; OnUpdateCenterMessageReceived applies the same step.
 * Both sides start from cell (0, 0) with number 0, so they agree only as long as each step arrives
 * once and in order. WriteState tags a message with the number, and ReadAndSetState uses it to
 * choose the centre before ReadPosition is called.
 */
using System.Numerics;

namespace Utilities.Networking;

/// <summary>
/// Sends positions relative to the centre of the grid cell that the receiver looks at, which takes fewer bits. A client
/// also keeps the previous centre, because an unreliable message may have been written just before the centre changed.
/// </summary>
public sealed class NetworkWorldCenterProviderGrid : NetworkWorldId.NetworkWorldCenterProviderInternal
{
    /// <summary>
    /// Numbers run from 0 to 15, exactly what centerIdBits can hold, so change both together.
    /// </summary>
    private const int centerIds = 16;
    private const int positionBits = 12;
    private const int centerIdBits = 4;
    private const int nearbyCenterBits = 3;
    private const int farCenterBits = 16;
    private const int drawnCells = 20;

    public GridVisibilitySettings settings = null!;

    private readonly Dictionary<int, ConnectionCenterState> _connectionCenters = new(capacity: 100);
    private float _updateRange; // half the side length of the square that a connection sees
    private ConnectionCenterState _currentCenterState;
    private ConnectionCenterState _previousCenterState;
    /// <summary>
    /// What ReadPosition adds: a copy of either the current or the previous state.
    /// </summary>
    private ConnectionCenterState _activeCenterState;
    private (NetworkTransportConnection? connection, ConnectionCenterState state) _latest; // cache of the last lookup
    private UpdateCenterMessage _updateCenterMessage = null!;

    /// <summary>A centre cell and its sequence number.</summary>
    private readonly record struct ConnectionCenterState(ShortVector2 center, int centerId)
    {
        public ConnectionCenterState MoveBy(ShortVector2 way) => new(center + way, IncrementCenterId(centerId));
    }

    protected override void OnCreate()
    {
        _updateCenterMessage = new(OnUpdateCenterMessageReceived);
        // The default settings give 7 * 8 / 2 = 28 units. Both ends need equal settings, or
        // positions decode to other places.
        _updateRange = settings.updateSize * settings.gridSpaceSize / 2;
    }

    private static int IncrementCenterId(int id) => (id + 1) % centerIds;

    /// <summary>
    /// Adding centerIds first keeps the remainder from going negative: 0 becomes 15, not -1.
    /// </summary>
    private static int GetPreviousCenterId(int id) => (id + centerIds - 1) % centerIds;

    public override void AddConnection(NetworkTransportConnection connection) => _connectionCenters[connection.id] = default;

    public override void RemoveConnection(NetworkTransportConnection connection)
    {
        _connectionCenters.Remove(connection.id);
        // Otherwise GetState would still answer for the removed connection from the cache.
        _latest = default;
    }

    /// <summary>
    /// A connection must have been added before, because the dictionary lookup throws for an
    /// unknown id.
    /// </summary>
    private ConnectionCenterState GetState(NetworkTransportConnection connection)
    {
        if (_latest.connection != connection)
            _latest = (connection, _connectionCenters[connection.id]);
        return _latest.state;
    }

    public override bool UpdateConnectionCenter(NetworkWorldConnectionInfo connectionInfo)
    {
        var connection = connectionInfo.connection;
        var center = settings.GetGridSpace(GetPositionForConnection(connection));
        var state = GetState(connection);
        if (center == state.center)
            return false;
        _updateCenterMessage.relativeCenter = center - state.center;
        // GetState has just made this connection the cached one, so cache and dictionary change
        // together. A step from cell (3, 2) to (4, 2) is (1, 0), and number 15 wraps to 0.
        _latest.state = _connectionCenters[connection.id] = state.MoveBy(_updateCenterMessage.relativeCenter);
        _updateCenterMessage.Send(connection);
        return true;
    }

    private void OnUpdateCenterMessageReceived(UpdateCenterMessage message)
    {
        // Must come before the next line overwrites the current state. Only one older centre is
        // kept.
        _previousCenterState = _currentCenterState;
        _activeCenterState = _currentCenterState = _currentCenterState.MoveBy(message.relativeCenter);
    }

    public override Vector2 GetConnectionCenter(NetworkTransportConnection connection) =>
        settings.GetGridSpaceCenter(GetState(connection).center);

    public override void WritePosition(BitWriter writer, NetworkTransportConnection connection, Vector2 position) =>
        writer.Write(position - GetConnectionCenter(connection), _updateRange, positionBits);

    public override Vector2 ReadPosition(BitReader reader) =>
        reader.ReadVector2(_updateRange, positionBits) + settings.GetGridSpaceCenter(_activeCenterState.center);

    public override void WriteState(BitWriter writer, NetworkTransportConnection connection) =>
        writer.Write(GetState(connection).centerId, centerIdBits, writeSign: false);

    public override void WritePreviousState(BitWriter writer, NetworkTransportConnection connection) =>
        writer.Write(GetPreviousCenterId(GetState(connection).centerId), centerIdBits, writeSign: false);

    /// <summary>
    /// With current number 5 and previous 4, a 4 selects the older centre. A 6, whose centre update
    /// has not arrived yet, returns false and leaves the active centre as it was.
    /// </summary>
    public override bool ReadAndSetState(BitReader reader)
    {
        var id = reader.ReadInt(centerIdBits, readSign: false);
        if (id == _currentCenterState.centerId)
            _activeCenterState = _currentCenterState;
        else if (id == _previousCenterState.centerId)
            _activeCenterState = _previousCenterState;
        else
            return false;
        return true;
    }

    /// <summary>
    /// Undoes the choice of ReadAndSetState, so that later reads use the newest centre.
    /// </summary>
    public override void ClearState() => _activeCenterState = _currentCenterState;

    /// <summary>Draws the grid cells around the origin.</summary>
    protected override void OnEditorDraw()
    {
        if (settings == null)
            return;
        EditorView.color = new(1, 0, 0);
        var end = drawnCells / 2 * settings.gridSpaceSize;
        // Runs from -10 to 10: 21 lines enclose 20 cells.
        for (var line = -drawnCells / 2; line <= drawnCells / 2; line++)
        {
            var place = line * settings.gridSpaceSize;
            EditorView.DrawLine(new(place, -end, 0), new(place, end, 0));
            EditorView.DrawLine(new(-end, place, 0), new(end, place, 0));
        }
    }

    /// <summary>Tells a client by how many cells its centre moved.</summary>
    [NetworkTransportMessage(ReliableSequenced)]
    public sealed class UpdateCenterMessage(Action<UpdateCenterMessage> readCallback)
        : NetworkTransportMessageReceiveClient<UpdateCenterMessage>(readCallback)
    {
        public ShortVector2 relativeCenter;

        protected override void WriteValues(BitWriter writer, NetworkTransportConnection connection)
        {
            // A step to an adjoining cell, also diagonally, takes the short form; (2, 0) needs the
            // long one.
            var nearby = relativeCenter.x is >= -1 and <= 1 && relativeCenter.y is >= -1 and <= 1;
            writer.Write(nearby);
            writer.Write(relativeCenter.x, nearby ? nearbyCenterBits : farCenterBits);
            writer.Write(relativeCenter.y, nearby ? nearbyCenterBits : farCenterBits);
        }

        protected override void ReadValues(BitReader reader, NetworkTransportConnection connection)
        {
            // The flag comes first because it sets the width of both numbers. Arguments are
            // evaluated from left to right, so x is read before y, as written.
            var bits = reader.ReadBool() ? nearbyCenterBits : farCenterBits;
            relativeCenter = new(reader.ReadShort(bits), reader.ReadShort(bits));
        }
    }
}
