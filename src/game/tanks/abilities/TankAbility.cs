namespace Game;

/// <summary>
/// A tank's special ability. It is charged with resources and then runs for a while: its provider lists the tanks concerned, and its
/// nodes act on them. Provider and nodes are components on the same object, which is attached to the tank while the ability runs.
/// </summary>
public sealed class TankAbility : RecycleableBehaviour<TankAbility>, ITankAbilityTankProviderUpdateListener, ILocalizedObject
{
    /// <summary>Resources spent by one use.</summary>
    public int cost;

    /// <summary>In seconds. At 0 or less the ability ends at once.</summary>
    public float duration;
    public Sprite? icon;
    public string displayName = "";

    /// <summary>Used if there is no translation.</summary>
    public string description = "";

    /// <summary>The user's tank. Null while the ability is in its pool.</summary>
    public TankComponents.Tank? tank { get; private set; }
    public TankPlayer.TankPlayerReference player { get; private set; }
    public TankAbilityTankProvider tankProvider { get; private set; } = null!;

    /// <summary>In seconds. Known to the authority and the owner.</summary>
    public float remainingUseTime { get; private set; }
    public float useTime => duration - remainingUseTime;
    public float normalizedUseTime => useTime / duration;
    public float normalizedRemainingUseTime => remainingUseTime / duration;

    public string localizedDescription => TermKeys.Translate(descriptionKey, description);

    private string descriptionKey => sceneObject.name + "_Description";

    private static Statics? _statics;

    private readonly List<TankAbilityNode> _nodes = [];

    // All abilities, while a match lasts.

    public static void LoadTankAbilities() => _statics = new();

    public static void UnloadTankAbilities() => _statics = null;

    /// <summary>Takes a copy from the template's pool; null for a template that is not loaded.</summary>
    public static TankAbility? GetAbility(TankAbility? template) => _statics?.tankAbilityLoader.GetObject(template);

    public static bool IsLoaded(TankAbility? template) => _statics?.tankAbilityLoader.GetTemplateRecyclerIndex(template) >= 0;

    private sealed class Statics
    {
        public readonly RecycleableBehaviourLoader<TankAbility> tankAbilityLoader = new("");
    }

    protected override void OnCreate() => tankProvider = GetComponent<TankAbilityTankProvider>()!;

    /// <summary>Nodes of the same order keep the order in which they were added.</summary>
    public void AddAbilityNode(TankAbilityNode node)
    {
        int index = _nodes.Count;
        while (index > 0 && node.CompareTo(_nodes[index - 1]) < 0)
            index--;
        _nodes.Insert(index, node);
    }

    /// <summary>Starts the ability.</summary>
    public void Use(TankComponents.Tank tank, TankPlayer.TankPlayerReference player)
    {
        this.tank = tank;
        this.player = player;
        remainingUseTime = duration;
        tankProvider.Initialize();
        foreach (var node in _nodes)
            node.OnUsed();
    }

    /// <summary>Shows an ability that was already running when this client began to see the tank.</summary>
    public void ShowRunning(TankComponents.Tank tank, TankPlayer.TankPlayerReference player)
    {
        this.tank = tank;
        this.player = player;
        foreach (var node in _nodes)
            node.OnSeenRunning();
    }

    /// <summary>Called once a frame on the authority and on the owner's client.</summary>
    public void Tick(float remainingUseTime)
    {
        this.remainingUseTime = remainingUseTime;
        tankProvider.UpdatePlayers(this);
        foreach (var node in _nodes)
            node.OnTicked();
    }

    /// <summary>The ability does not turn with the tank.</summary>
    protected override void OnUpdate() => transform.rotation = System.Numerics.Quaternion.Identity;

    public void OnTankAddedToList(TankComponents.Tank tank)
    {
        foreach (var node in _nodes)
            node.OnTankAdded(tank);
    }

    public void OnTankRemovedFromList(TankComponents.Tank tank)
    {
        foreach (var node in _nodes)
            node.OnTankRemoved(tank);
    }

    /// <summary>Ends the ability.</summary>
    public override void OnDeactivate()
    {
        base.OnDeactivate();
        foreach (var node in _nodes)
            node.OnStopped();
        tankProvider.Clear();
        transform.SetParent(null);
        tank = null;
        player = default;
    }

    public void LogTerms(IDictionary<string, string> terms) => TermKeys.AddTermKey(sceneObject, terms, descriptionKey, description);
}
