namespace Utilities.Networking;

/// <summary>Says for some object who may see it; others borrow the answer.</summary>
public interface INetworkWorldConnectionVisibilityProvider
{
    bool IsConnectionVisible(NetworkTransportConnection connection);

    /// <summary>Adds everybody to whom the running send pass goes and who may see it.</summary>
    void AddViewers(NetworkWorldViewers viewers)
    {
        foreach (var connection in NetworkWorldViewers.all)
            if (IsConnectionVisible(connection))
                viewers.Add(connection);
    }
}

/// <summary>Who sees an object, whatever the place: its owner, and everyone whom one of its providers accepts. Decided on the server.</summary>
internal sealed class NetworkWorldConnectionVisibility(NetworkWorldId id)
{
    private readonly List<INetworkWorldConnectionVisibilityProvider>? _visibilityProviders = NetworkTransportManager.isServer ? [] : null;
    private readonly NetworkWorldViewers _viewers = new();
    private int _pass;

    public void AddVisibilityProvider(INetworkWorldConnectionVisibilityProvider? provider)
    {
        if (provider != null)
            _visibilityProviders?.Add(provider);
    }

    public void RemoveVisibilityProvider(INetworkWorldConnectionVisibilityProvider? provider)
    {
        if (provider != null)
            _visibilityProviders?.Remove(provider);
    }

    public bool IsVisibleToConnection(NetworkTransportConnection connection)
    {
        if (_visibilityProviders == null || id.removed)
            return false;
        if (connection == id.owner)
            return true;
        foreach (var provider in _visibilityProviders)
            if (provider.IsConnectionVisible(connection))
                return true;
        return false;
    }

    /// <summary>The same for everybody in a send pass, found when somebody first asks in it.</summary>
    public NetworkWorldViewers GetViewers()
    {
        if (_pass == NetworkWorldViewers.pass)
            return _viewers;
        _pass = NetworkWorldViewers.pass;
        _viewers.Clear();
        if (_visibilityProviders == null || id.removed)
            return _viewers;
        if (id.owner != null)
            _viewers.Add(id.owner);
        foreach (var provider in _visibilityProviders)
            provider.AddViewers(_viewers);
        return _viewers;
    }
}
