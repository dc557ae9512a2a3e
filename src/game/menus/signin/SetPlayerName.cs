namespace Game;

/// <summary>Shows in a match the name that is stored on this device, until the player goes on.</summary>
public sealed class SetPlayerName : Component
{
    private const string nameKey = "PlayerName";
    private const string defaultName = "Player";

    public TextField nameField = null!;
    public SceneObject nextButton = null!;

    protected override void OnCreate()
    {
        TankPlayerController.onControllerAdded += OnControllerAdded;
        nextButton.SetActive(false);
        nameField.text = StoredSettings.Has(nameKey) ? StoredSettings.GetString(nameKey) : defaultName;
    }

    protected override void OnRemove()
    {
        TankPlayerController.onControllerAdded -= OnControllerAdded;
    }

    public void OnNextButtonClicked() => sceneObject.SetActive(false);

    private void OnControllerAdded(TankPlayerController controller) => nextButton.SetActive(true);
}
