/*
 * Runs the dialog that asks for a new team. The button's handler only passes the request on
 * through the controller that the follower holds; the dialog closes when that player's
 * onTeamChanged is raised, whatever the reason for the change. Both follower callbacks are set
 * before Begin.
 */
namespace Game.UI;

/// <summary>A dialog that creates a team. Teams choose their names themselves, so the entered one is not sent.</summary>
public sealed class TeamCreationMenu : Component
{
    public TextField teamName = null!;
    public SingleClickButton createButton = null!;

    private const string suggestedName = "Team";

    private readonly LocalPlayerFollower _follower = new();

    protected override void OnCreate()
    {
        sceneObject.SetActive(false);
        _follower.onControllerAdded = OnControllerAdded;
        _follower.onControllerRemoved = OnControllerRemoved;
        _follower.Begin();
    }

    protected override void OnRemove() => _follower.End();

    private void OnControllerAdded(TankPlayerController controller) => controller.player.onTeamChanged += OnPlayerTeamChanged;

    private void OnControllerRemoved(TankPlayerController controller) => controller.player.onTeamChanged -= OnPlayerTeamChanged;

    /// <summary>
    /// Clears the click flag and puts the suggested name back before the dialog appears, so nothing
    /// from an earlier opening remains.
    /// </summary>
    public void Show()
    {
        createButton.hasBeenClicked = false;
        teamName.text = suggestedName;
        sceneObject.SetActive(true);
    }

    public void Hide()
    {
        createButton.hasBeenClicked = false;
        sceneObject.SetActive(false);
    }

    /// <summary>Called by the button.</summary>
    public void OnCreateClicked() => _follower.controller?.player.CreateTeam();

    private void OnPlayerTeamChanged() => Hide();
}
