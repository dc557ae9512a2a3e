namespace Game;

public enum TankAbilityBuffPlayerType
{
    /// <summary>Everybody but teammates.</summary>
    Enemy,

    /// <summary>Includes the user, unless he has no team.</summary>
    Teammates,
}

/// <summary>Gives a buff.</summary>
public abstract class TankAbilityBuffNode : TankAbilityNode
{
    public TankBuff buff = null!;
    public TankAbilityBuffPlayerType playerType;

    protected override int order => -1;

    private protected bool IsChosen(TankComponents.Tank tank) =>
        tank.IsTeammate(ability.player) == (playerType == TankAbilityBuffPlayerType.Teammates);
}

/// <summary>Gives a buff when the ability is used. It ends by its own duration.</summary>
public sealed class TankAbilityNodeBuffBurst : TankAbilityBuffNode
{
    public override void OnUsed()
    {
        for (int i = 0; i < tanks.Count; i++)
            if (IsChosen(tanks[i]))
                tanks[i].AddBuff(buff);
    }
}

/// <summary>Gives a buff to each tank for as long as the ability runs and lists it. Who comes back does not get it again.</summary>
public sealed class TankAbilityNodeBuffOverTime : TankAbilityBuffNode
{
    private readonly Dictionary<TankComponents.Tank, TankBuffManager.ActiveTankBuff> _buffReferences = [];

    public override void OnUsed()
    {
        for (int i = 0; i < tanks.Count; i++)
            OnTankAdded(tanks[i]);
    }

    public override void OnTankAdded(TankComponents.Tank tank)
    {
        if (IsChosen(tank) && !_buffReferences.ContainsKey(tank))
            _buffReferences.Add(tank, tank.AddBuff(buff));
    }

    /// <summary>Also from a tank that has changed its team meanwhile.</summary>
    public override void OnTankRemoved(TankComponents.Tank tank)
    {
        if (_buffReferences.TryGetValue(tank, out var activeBuff))
            tank.RemoveBuff(activeBuff);
    }

    public override void OnStopped()
    {
        foreach (var (tank, activeBuff) in _buffReferences)
            tank.RemoveBuff(activeBuff);
        _buffReferences.Clear();
    }
}
