namespace Utilities.Networking;

/// <summary>Says for some object who may see it; others borrow the answer.</summary>
public interface INetworkWorldConnectionVisibilityProvider
{
    bool IsConnectionVisible(NetworkTransportConnection connection);
}

/// <summary>Who sees an object, whatever the place: its owner, and everyone whom one of its providers accepts. Decided on the server.</summary>
internal sealed class NetworkWorldConnectionVisibility(NetworkWorldId id)
{
    private readonly List<INetworkWorldConnectionVisibilityProvider>? _visibilityProviders = NetworkTransportManager.isServer ? [] : null;

    public void AddVisibilityProvider(INetworkWorldConnectionVisibilityProvider? provider)
    {
        if (provider != null) _visibilityProviders?.Add(provider);
    }

    public void RemoveVisibilityProvider(INetworkWorldConnectionVisibilityProvider? provider)
    {
        if (provider != null) _visibilityProviders?.Remove(provider);
    }

    public bool IsVisibleToConnection(NetworkTransportConnection connection)
    {
        if (_visibilityProviders == null || id.removed) return false;
        if (connection == id.owner) return true;
        foreach (var provider in _visibilityProviders)
            if (provider.IsConnectionVisible(connection)) return true;
        return false;
    }
}
