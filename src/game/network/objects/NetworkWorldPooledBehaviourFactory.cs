namespace Utilities.Networking;

/// <summary>Spawns pooled objects: on the server from a template, on clients from the template's index.</summary>
public abstract class NetworkWorldPooledBehaviourFactory<T>(string path) : NetworkWorldId.NetworkWorldObjectFactory
    where T : NetworkWorldPooledBehaviour<T>
{
    private protected readonly NetworkWorldPooledBehaviourLoader<T> loader = new(path);

    /// <summary>Makes one object for later, of a template with fewer than this many. False when all have enough.</summary>
    public bool Reserve(int copies) => loader.Reserve(copies);

    /// <summary>Returns null on a client, and for an unknown template.</summary>
    protected T? CreateOnServer(T? template, NetworkTransportConnection? connection)
    {
        if (!NetworkTransportManager.isServer || loader.GetObject(template) is not { } instance)
            return null;
        if (AddId(instance.id, connection))
            return instance;
        instance.recycler.DeactivateObject(instance);
        return null;
    }

    /// <summary>The object is removed after every connection has been told.</summary>
    public void DestroyNetworkObjectServer(T instance) => RemoveId(instance.id);

    public override void SerializeNetworkWorldBehaviour(BitWriter writer, NetworkWorldId id)
    {
        SerializeNetworkWorldBehaviourIndex(writer, id);
        loader.WriteRecyclerIndex(writer, (T)id.networkObject);
    }

    public override NetworkWorldId? DeserializeNetworkWorldBehaviour(
        BitReader reader,
        NetworkTransportConnection? owner,
        float messageDelay
    )
    {
        var index = DeserializeNetworkWorldBehaviourIndex(reader);
        var recyclerIndex = loader.ReadRecyclerIndex(reader);
        if (index < 0)
            Log.Error("Object Added Index Less Than 1");
        if (GetIdWithIndex(index) is { networkObject: T known } id)
        {
            OnKnownObjectAdded(known, owner, recyclerIndex, index);
            SetIdOwner(id, owner);
            return id;
        }
        if (loader.GetObjectPendingActivation(recyclerIndex) is not { } instance)
        {
            Log.Info("Couldn't create dynamic object for recycler index: " + recyclerIndex);
            return null;
        }
        SetIdOwner(instance.id, owner);
        instance.ScheduleActivation(messageDelay);
        AddId(instance.id, index);
        return instance.id;
    }

    /// <summary>Called when the client already has the object, because it predicted it.</summary>
    protected virtual void OnKnownObjectAdded(T instance, NetworkTransportConnection? owner, int recyclerIndex, int index) { }

    public override void ScheduleBehaviourRemoval(NetworkWorldId id, float messageDelay)
    {
        if (NetworkTransportManager.isServer)
            return;
        RemoveBehaviourFromSortedList(id);
        ((T)id.networkObject).ScheduleDeactivation(messageDelay);
    }

    public override void RemoveBehaviour(NetworkWorldId id)
    {
        var instance = (T)id.networkObject;
        instance.recycler.DeactivateObject(instance);
    }

    public override void OnManagerClientUpdate() => loader.UpdatePendingObjects();
}
