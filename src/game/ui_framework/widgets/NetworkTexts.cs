namespace Game.UI;

/// <summary>Shows the ping: the round-trip time to the server.</summary>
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
            text = "PNG: " + _ping;
        }
    }

    private void ShowWords(string words)
    {
        _ping = unknown; // so that the next ping is shown, even if it equals the last one
        text = words;
    }
}

/// <summary>Shows the number of bytes received in the last second. No screen has it.</summary>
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

/// <summary>A placeholder: these statistics are not measured yet, so the text never changes.</summary>
public class AverageBytesText : Text
{
    public AverageBytesTextType type;
}

/// <summary>Shows a warning while the ping is high.</summary>
public class BadConnectionIndicator : Component
{
    public SceneObject indicator = null!;

    /// <summary>In milliseconds. Only a higher ping shows the warning.</summary>
    public int minimumPing = 200;

    protected override void OnLateUpdate()
    {
        bool isBad = NetworkTransportManager.instance.OrNull()?.clientConnection is { } connection && connection.ping > minimumPing;
        if (indicator.activeSelf != isBad)
            indicator.SetActive(isBad);
    }
}
