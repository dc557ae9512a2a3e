/*
 * Runs once when the component starts: it waits three frames, then shows, reports and clears the
 * error that ClientErrorLogger holds, if there is one.
 */
using UIDesigner;

namespace Game;

/// <summary>Shows in the menu why the connection of the last match was lost.</summary>
public sealed class ErrorDisplay : Component
{
    private const string title = "Disconnected From Server";

    public ErrorPopup errorPopup = null!;

    [Authored]
    private string _menuVariables = nameof(MenuVariables);

    [Authored]
    private string _tabVariable = MenuVariables.selectedTab.name;

    protected override void OnStart() => StartRoutine(ShowError());

    private Steps ShowError()
    {
        for (int i = 0; i < 3; i++)
            yield return Wait.Frame; // until the menu has settled
        if (string.IsNullOrEmpty(ClientErrorLogger.error))
            yield break;
        var tab = GlobalVariableCollection.variableCollections[_menuVariables]?.intVariables[_tabVariable];
        // On another tab the popup is left out, but the error is still reported and cleared. A
        // missing variable counts as tab 0.
        if (tab is null or { value: 0 })
            errorPopup.Show(title, ClientErrorLogger.error);
        Engine.Analytics.Send("Server_Connection_Error", new Dictionary<string, object> { ["Error"] = ClientErrorLogger.error });
        // Cleared last, as the popup and the report both read it; otherwise the next start would
        // show it again.
        ClientErrorLogger.error = null;
    }
}
