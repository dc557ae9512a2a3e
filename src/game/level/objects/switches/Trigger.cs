namespace Game;

/// <summary>A switch. Every peer turns its own, and the objects behind it decide what only the authority does.</summary>
public abstract class Trigger : NetworkWorldStaticBehaviour
{
    /// <summary>Called when it turns on.</summary>
    public TriggerableStaticObjectReference[] switchOnListeners = [];

    /// <summary>Called when it turns off.</summary>
    public TriggerableStaticObjectReference[] switchOffListeners = [];

    public bool on { get; private set; }

    public virtual void SwitchOn(TankPlayer.TankPlayerReference player) => Turn(on: true, player, switchOnListeners, switchOffListeners);

    public virtual void SwitchOff(TankPlayer.TankPlayerReference player) => Turn(on: false, player, switchOffListeners, switchOnListeners);

    private void Turn(
        bool on,
        TankPlayer.TankPlayerReference player,
        TriggerableStaticObjectReference[] listeners,
        TriggerableStaticObjectReference[] others
    )
    {
        if (this.on == on)
            return;
        this.on = on;
        foreach (var wire in others)
            wire.UnTrigger(on);
        foreach (var wire in listeners)
            wire.Trigger(player, on);
    }

    /// <summary>Nothing: every peer sees the tanks on it.</summary>
    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection) { }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay) { }
}
