using UIDesigner;

namespace Game;

/// <summary>Tells a host what others in the network type to join the match. Hidden in matches of others and in the training.</summary>
public sealed class HostAddress : Component, ILocalizedObject
{
    public SceneObject plate = null!;
    public Text text = null!;

    /// <summary>Has {0} for the address.</summary>
    public LocalizedString sentence = new();

    private static bool isOpenToOthers =>
        NetworkTransportManager.configuration is { state: NetworkTransportManagerState.Host, refusesOtherMachines: false };

    /// <summary>Each time anew, because the computer may have joined another network.</summary>
    protected override void OnEnable()
    {
        var address = isOpenToOthers ? LocalNetwork.FindOwnAddress() : null;
        plate.SetActive(address != null);
        text.text = TextFormat.Apply(sentence, address);
    }
}
