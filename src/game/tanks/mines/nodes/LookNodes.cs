namespace Game.MineNodes;

/// <summary>Turns the mine at a constant or changing rate.</summary>
public sealed class Rotate : Rotate<Mine, IMineEventListener>, IMineEventListener
{
    public bool OnUpdated(float time, ref float rotation)
    {
        rotation += GetDeltaRotation(time);
        return false;
    }
}

/// <summary>Turns the mine to and fro within a range.</summary>
public sealed class RotateRange : RotateRange<Mine, IMineEventListener>, IMineEventListener
{
    /// <summary>Called on the authority only. Clients get this turn if the mine's rotation is replicated.</summary>
    public void OnCreated() =>
        tankSpawnedItem.transform.rotation = tankSpawnedItem.direction.OffsetDirection(GetInitialRotation()).ToRotation();

    public bool OnUpdated(float time, ref float rotation)
    {
        rotation += GetDeltaRotation(time);
        return false;
    }
}

/// <summary>Resizes the mine over its life.</summary>
public sealed class Scale : Scale<Mine, IMineEventListener>, IMineEventListener
{
    public bool OnUpdated(float time, ref float rotation)
    {
        OnTimeChanged(time);
        return false;
    }
}

/// <summary>Draws the mine's outline in the colour of its side.</summary>
public sealed class SetTeamMaterial : SetTeamMaterial<Mine, IMineEventListener>, IMineEventListener;

/// <summary>Shows different objects of the mine to teammates and enemies.</summary>
public sealed class SetTeamObjectsActive : SetTeamObjectsActive<Mine, IMineEventListener>, IMineEventListener;
