namespace Utilities.Networking;

/// <summary>Says for some object who may see it; others borrow the answer.</summary>
public interface INetworkWorldConnectionVisibilityProvider
{
    bool IsConnectionVisible(NetworkTransportConnection connection);
}

/// <summary>Who sees an object, whatever the place: its owner, and everyone whom one of its providers accepts. Decided on the server.</summary>
internal sealed class NetworkWorldConnectionVisibility(NetworkWorldId id)
{
    // In a send pass nothing changes, and a player is asked for again by the own team: each object answers once a connection.
    private static NetworkTransportConnection? _viewer;
    private static int _viewers;

    private readonly List<INetworkWorldConnectionVisibilityProvider>? _visibilityProviders = NetworkTransportManager.isServer ? [] : null;

    private int _lastViewer;
    private bool _lastAnswer;

    /// <summary>From now on this connection is asked for; none ends it.</summary>
    public static void SetViewer(NetworkTransportConnection? connection)
    {
        _viewer = connection;
        _viewers++;
    }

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
        if (connection != _viewer) return AcceptsAnyProvider(connection);
        if (_lastViewer != _viewers) (_lastViewer, _lastAnswer) = (_viewers, AcceptsAnyProvider(connection));
        return _lastAnswer;
    }

    private bool AcceptsAnyProvider(NetworkTransportConnection connection)
    {
        foreach (var provider in _visibilityProviders!)
            if (provider.IsConnectionVisible(connection)) return true;
        return false;
    }
}
