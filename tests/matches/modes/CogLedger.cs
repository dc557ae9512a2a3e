using Game;

namespace Tests.OfModes;

/// <summary>On the server: compares the cogs that tanks pick up with those that they gain.</summary>
public sealed class CogLedger : Component
{
    /// <summary>Cogs that players have picked up.</summary>
    public int collected { get; private set; }

    /// <summary>Cogs that their tanks have got.</summary>
    public int gained { get; private set; }

    /// <summary>Cogs that were still flying into a tank when one was destroyed, so its own are lost.</summary>
    public int atRisk { get; private set; }

    private readonly List<ResourceDropItem> _cogs = [];
    private readonly HashSet<ResourceDropItem> _lying = [];
    private readonly HashSet<ResourceDropItem> _flying = [];

    protected internal override void OnCreate()
    {
        PlayerTank.onPlayerTankAdded += tank => tank.onCollectResources += OnGained;
        PlayerTank.onPlayerTankRemoved += tank => tank.onCollectResources -= OnGained;
        PlayerTank.onTankDestroyedServer += (_, _) => atRisk += _flying.Count;
    }

    private void OnGained() => gained++;

    protected internal override void OnLateUpdate()
    {
        _cogs.Clear();
        Scenes.FindAll(_cogs);
        _lying.IntersectWith(_cogs);
        _flying.IntersectWith(_cogs);
        foreach (var cog in _cogs)
            if (cog.GetComponent<CircleCollider>()!.enabled)
                _lying.Add(cog);
            else if (_lying.Remove(cog) && IsFullSize(cog)) // others were thrown anew
            {
                _flying.Add(cog);
                collected++;
            }
    }

    private static bool IsFullSize(ResourceDropItem cog) => cog.transform.localScale.X == 1;
}
