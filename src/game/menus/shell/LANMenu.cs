using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Game;

/// <summary>Asks for the address of a host in the local network, and shows this computer's own address to tell others.</summary>
public sealed class LANMenu : Component, ILocalizedObject
{
    public TweenVisibleBase tweenVisible = null!;

    /// <summary>Empty for a host on this computer.</summary>
    public TextField address = null!;
    public Button joinButton = null!;
    public Text ownAddress = null!;
    public LocalizedString ownAddressString = new();

    protected override void OnCreate()
    {
        address.onChanged += OnAddressChanged;
        address.text = MenuVariableUpdater.lanAddress;
        ownAddress.text = FindOwnAddress() is { } own ? string.Format(ownAddressString.text, own) : "";
    }

    protected override void OnRemove() => address.onChanged -= OnAddressChanged;

    public void Show()
    {
        tweenVisible.Show();
        Pointer.selected = address;
    }

    public void LogTerms(IDictionary<string, string> terms) => ownAddressString.LogTerms(terms);

    private void OnAddressChanged(string text)
    {
        MenuVariableUpdater.lanAddress = text;
        joinButton.interactable = MenuVariableUpdater.lanAddress == text;
    }

    /// <summary>The IPv4 address of this computer, preferably on the interface with a gateway; null without a network.</summary>
    private static string? FindOwnAddress() =>
        NetworkInterface
            .GetAllNetworkInterfaces()
            .Where(static device =>
                device.OperationalStatus == OperationalStatus.Up && device.NetworkInterfaceType != NetworkInterfaceType.Loopback
            )
            .Select(static device => device.GetIPProperties())
            .OrderByDescending(static properties => properties.GatewayAddresses.Count)
            .SelectMany(static properties => properties.UnicastAddresses)
            .FirstOrDefault(static known => known.Address.AddressFamily == AddressFamily.InterNetwork)
            ?.Address.ToString();
}
