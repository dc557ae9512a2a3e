namespace Game.UI;

/// <summary>Shows how long a message takes to the server and back.</summary>
public class PingText : Text
{
    private const string serverText = "Server";
    private const string noConnectionText = "No Connection";
    private const int unknown = -1;

    private int _ping = unknown;

    protected override void OnLateUpdate()
    {
        if (NetworkTransportManager.isServer)
            ShowWords(serverText);
        else if (NetworkTransportManager.instance.OrNull()?.clientConnection is not { } connection)
            ShowWords(noConnectionText);
        else if (connection.ping != _ping)
        {
            _ping = connection.ping;
            text = $"PNG: {_ping}";
        }
    }

    private void ShowWords(string words)
    {
        _ping = unknown; // or a connection that comes back as quick as before would not be seen
        text = words;
    }
}

/// <summary>Shows how much arrived in the last second.</summary>
public class ReceivedBytesLastSecondText : Text
{
    private int _receivedBytesLastSecond;

    protected override void OnLateUpdate()
    {
        int received = NetworkTransportManager.instance.OrNull()?.receivedBytesLastSecond ?? 0;
        if (received == _receivedBytesLastSecond)
            return;
        _receivedBytesLastSecond = received;
        text = received.ToString();
    }
}

public enum AverageBytesTextType
{
    AverageSentBytes,
    AverageSentReliableSequencedBytes,
    AverageSentUnreliableBytes,
    MaxAverageBytes,
    MaxAverageReliableSequencedBytes,
    MaxAverageUnreliableBytes,
}

/// <summary>A place for a statistic that nobody keeps yet: it stays as it was laid out.</summary>
public class AverageBytesText : Text
{
    public AverageBytesTextType type;
}

/// <summary>Warns while the server answers slowly.</summary>
public class BadConnectionIndicator : Component
{
    public SceneObject indicator = null!;

    /// <summary>Milliseconds; more is bad.</summary>
    public int minimumPing = 200;

    protected override void OnLateUpdate()
    {
        bool isBad = NetworkTransportManager.instance.OrNull()?.clientConnection is { } connection && connection.ping > minimumPing;
        if (indicator.activeSelf != isBad)
            indicator.SetActive(isBad);
    }
}
