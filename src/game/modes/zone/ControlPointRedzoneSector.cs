namespace Game;

/// <summary>A zone sector with a control point. Around it, it knows the order in which the sectors close.</summary>
public sealed class ControlPointRedzoneSector : RedzoneSector
{
    public ControlPoint controlPoint = null!;

    /// <summary>All sectors of the zone, beginning with those that close last.</summary>
    public byte[] playAreaSectorIndices = [];

    /// <summary>The sectors with a control point, in the same order.</summary>
    public ControlPointRedzoneSector[] orderedControlPointSectors = [];

    /// <summary>The place of each sector in <see cref="playAreaSectorIndices"/>.</summary>
    public IReadOnlyDictionary<byte, byte> playAreaSectorOrders => _playAreaSectorOrders;

    private readonly Dictionary<byte, byte> _playAreaSectorOrders = [];

    protected override void OnAfterDeserialize()
    {
        _playAreaSectorOrders.Clear();
        for (int i = 0; i < playAreaSectorIndices.Length; i++)
            _playAreaSectorOrders[playAreaSectorIndices[i]] = (byte)i;
    }
}
