namespace Game;

/// <summary>Lists the user's tank.</summary>
public sealed class TankAbilityPlayerProviderSolo : TankAbilityTankProvider
{
    protected override int playerListSize => 1;

    public override void UpdatePlayers(ITankAbilityTankProviderUpdateListener? listener)
    {
        if (ability.player.isNullReference || ability.tank is not { } tank)
            ClearPlayers(listener);
        else
            AddTank(tank, listener);
    }
}

/// <summary>Lists the tanks of the user's team, wherever they are. It is empty for a user without a team.</summary>
public sealed class TankAbilityPlayerProviderTeam : TankAbilityTankProvider
{
    protected override int playerListSize => TankPlayerTeam.maxTeamSize;

    public override void UpdatePlayers(ITankAbilityTankProviderUpdateListener? listener)
    {
        if (ability.player.team.isNull)
        {
            ClearPlayers(listener);
            return;
        }
        for (int i = tanks.Count - 1; i >= 0; i--)
            if (!tanks[i].IsTeammate(ability.player))
                RemoveTank(tanks[i], listener);
        var members = ability.player.team.players;
        for (int i = 0; i < members.Count; i++)
            if (PlayerTank.GetTankForReference(members[i].tank.tankId) is { } tank)
                AddTank(tank, listener);
    }
}

/// <summary>
/// Lists the tanks that touch the ability's trigger. The user's own tank is among them only if the ability has a Body of its own.
/// </summary>
public sealed class TankAbilityPlayerProviderCollider : TankAbilityTankProvider
{
    private const int maxTanks = 100;

    protected override int playerListSize => maxTanks;

    private readonly Collider[] _touchingColliders = new Collider[maxTanks];
    private readonly FiniteList<TankComponents.Tank> _touchingTanks = new(maxTanks);
    private Collider _trigger = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        _trigger = GetComponent<Collider>()!;
    }

    public override void Clear()
    {
        base.Clear();
        _touchingTanks.Clear();
    }

    public override void UpdatePlayers(ITankAbilityTankProviderUpdateListener? listener)
    {
        if (ability.player.isNullReference)
        {
            ClearPlayers(listener);
            return;
        }
        FindTouchingTanks();
        for (int i = 0; i < _touchingTanks.Count; i++)
            AddTank(_touchingTanks[i], listener);
        for (int i = tanks.Count - 1; i >= 0; i--)
            if (_touchingTanks.IndexOf(tanks[i]) < 0)
                RemoveTank(tanks[i], listener);
    }

    /// <summary>A query, because the trigger reports its contacts only in the next physics step, when nodes have already acted on use.</summary>
    private void FindTouchingTanks()
    {
        _touchingTanks.Clear();
        int count = Physics.OverlapTrigger(_trigger, _touchingColliders);
        foreach (var found in _touchingColliders.AsSpan(0, count))
            if (found.GetComponent<TankDamageReceiverCollision>() is { damageReceiver: { abandoned: false } tank })
                _touchingTanks.Add(tank);
    }
}
