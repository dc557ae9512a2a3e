namespace Utilities.Networking;

/// <summary>Decides which connections may see an object. One provider can be shared by several objects.</summary>
public interface INetworkWorldConnectionVisibilityProvider
{
    bool IsConnectionVisible(NetworkTransportConnection connection);

    /// <summary>Adds the connections that may see the object.</summary>
    void AddViewers(NetworkWorldViewers viewers)
    {
        foreach (var connection in viewers.pass.connections)
            if (IsConnectionVisible(connection))
                viewers.Add(connection);
    }
}

/// <summary>
/// Interest management by permission, not by distance: an object is visible to its owner and to everyone accepted by
/// one of its providers. Server only.
/// </summary>
internal sealed class NetworkWorldConnectionVisibility(NetworkWorldId id)
{
    private readonly List<INetworkWorldConnectionVisibilityProvider>? _visibilityProviders = NetworkTransportManager.isServer ? [] : null;
    private readonly NetworkWorldViewers _viewers = new();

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

    /// <summary>Cached for one send pass.</summary>
    public NetworkWorldViewers GetViewers(NetworkWorldSendPass pass)
    {
        if (!_viewers.Begin(pass) || _visibilityProviders == null || id.removed)
            return _viewers;
        if (id.owner != null)
            _viewers.Add(id.owner);
        foreach (var provider in _visibilityProviders)
            provider.AddViewers(_viewers);
        return _viewers;
    }
}
