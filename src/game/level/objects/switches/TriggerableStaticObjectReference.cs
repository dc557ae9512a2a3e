namespace Game;

/// <summary>Shows near a switch what it does, and how long that takes.</summary>
public abstract class TriggerableStaticObjectProgressIndicator : Component
{
    /// <param name="duration">Seconds until the new state is reached; at 0 or less it shows at once.</param>
    public abstract void Trigger(bool on, float duration);
}

/// <summary>A wire from a switch to a method of a level object.</summary>
public sealed class TriggerableStaticObjectReference
{
    public TriggerableStaticObject? triggerableObject;

    /// <summary>The method's display name, such as "Activate".</summary>
    public string method = "";
    public TriggerableStaticObjectProgressIndicator[] progressIndicators = [];

    /// <summary>What is wrong with the wire; null when it works.</summary>
    public string? fault =>
        triggerableObject is null ? "a wire without an object"
        : methodId is null ? $"a wire to \"{method}\", which {triggerableObject.GetType().Name} lacks"
        : null;

    private int? methodId
    {
        get
        {
            foreach (var (attribute, _) in triggerableObject!.GetTriggerableMethods())
                if (attribute.displayName == method)
                    return attribute.methodId;
            return null;
        }
    }

    private TriggerableStaticObject.Trigger? _triggerMethod;

    public void CacheTriggerMethod()
    {
        if (triggerableObject != null && methodId is { } id)
            _triggerMethod = triggerableObject.GetTriggerMethod(id);
    }

    /// <summary>Calls the method, and shows how long it takes.</summary>
    public void Trigger(TankPlayer.TankPlayerReference player, bool on)
    {
        if (_triggerMethod == null)
            CacheTriggerMethod();
        if (_triggerMethod == null)
            return;
        float duration = _triggerMethod(player);
        foreach (var indicator in progressIndicators)
            indicator.Trigger(on, duration);
    }

    /// <summary>Shows at once that the switch has turned; calls nothing.</summary>
    public void UnTrigger(bool on)
    {
        foreach (var indicator in progressIndicators)
            indicator.Trigger(on, duration: 0);
    }
}
