using UIDesigner;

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
    public LocalizedString wrongAddressString = new();

    protected override void OnCreate()
    {
        address.onChanged += OnAddressChanged;
        address.text = MenuVariableUpdater.lanAddress;
    }

    protected override void OnRemove() => address.onChanged -= OnAddressChanged;

    public void Show()
    {
        OnAddressChanged(address.text); // also shows the own address, which changes with the network
        tweenVisible.Show();
        Pointer.selected = address;
    }

    private void OnAddressChanged(string text)
    {
        text = text.Trim();
        MenuVariableUpdater.lanAddress = text;
        joinButton.interactable = MenuVariableUpdater.lanAddress == text;
        if (joinButton.interactable)
            ShowOwnAddress();
        else
            ownAddress.text = wrongAddressString.text;
    }

    private void ShowOwnAddress() =>
        ownAddress.text = LocalNetwork.FindOwnAddress() is { } own ? TextFormat.Apply(ownAddressString, own) : "";
}
