/*
 * Answers the server's backend calls from memory, so tests decide what it knows and when it
 * replies. Joining and questions about players can be delayed separately: AddPlayer goes through
 * heldBack, while friends and inventories go through Answer, which stores them in waiting while
 * slow is set. The other calls are answered at once or do nothing. Tests fill the dictionaries
 * beforehand and read the recorded lists afterwards.
 */
using BackendPlatform;
using BackendPlatform.Server;
using BackendPlatform.ServerModels;

namespace Tests.OfNetwork;

/// <summary>A backend that accepts every ticket of the form "id name", and records who was removed and what was reported.</summary>
internal sealed class TestBackend : IBackendServer
{
    /// <summary>
    /// Holds whole tickets, including those that are refused.
    /// </summary>
    public readonly List<string> asked = [];
    public readonly List<string> removed = [];
    public readonly List<string> events = [];

    /// <summary>Delayed answers, to be called by the test; null answers at once.</summary>
    public List<Action>? heldBack;
    /// <summary>
    /// Both dictionaries are keyed by the player id, the first part of the ticket. An unknown id
    /// gives null for the friends but an empty list for the inventory.
    /// </summary>
    public readonly Dictionary<string, List<GetPlayerFriendsListResultFriend>> friends = [];
    public readonly Dictionary<string, List<InventoryItem>> inventories = [];

    /// <summary>Answers about players, held back while the backend is slow.</summary>
    public readonly List<Action> waiting = [];
    /// <summary>
    /// Setting it back to false only affects later questions; those already waiting need AnswerAll.
    /// </summary>
    public bool slow;

    public void AnswerAll()
    {
        // An answer must not cause another one to be held back, since adding to the list during
        // the loop throws.
        foreach (var answer in waiting)
            answer();
        waiting.Clear();
    }

    private void Answer(Action answer)
    {
        if (slow)
            waiting.Add(answer);
        else
            answer();
    }

    public void AddPlayer(string ticket, Action<AddPlayerResult> onResult)
    {
        asked.Add(ticket);
        // Split at the first space only, so names may contain spaces: "A Player 10" gives the id
        // "A" and the name "Player 10". Without a space validPlayer is left unset.
        var parts = ticket.Split(' ', 2);
        AddPlayerResult result =
            parts.Length < 2
                ? new()
                : new()
                {
                    validPlayer = true,
                    playerId = parts[0],
                    displayName = parts[1],
                };
        // The result is already fixed here; only its delivery waits.
        if (heldBack != null)
            heldBack.Add(() => onResult(result));
        else
            onResult(result);
    }

    public void RemovePlayer(string playerId) => removed.Add(playerId);

    public void StartServer(Action<string> onLobbyId) => onLobbyId("");

    public void GetTitleData(Action<Dictionary<string, string>> onTitleData) => onTitleData([]);

    public void SetGameServerInstanceState(bool closed) { }

    public void DeregisterServer() { }

    /// <summary>
    /// The lookup is inside the delayed action, so friends changed while the answer waits are still
    /// seen. The same holds for inventories.
    /// </summary>
    public void GetFriends(string playerId, Action<GetPlayerFriendsListResult> onResult) =>
        Answer(() => onResult(new() { friends = friends.GetValueOrDefault(playerId) }));

    public void GetPlayerCombinedInfo(string playerId, Action<GetPlayerCombinedInfoResult> onResult) =>
        Answer(() => onResult(new() { inventoryItems = inventories.GetValueOrDefault(playerId, []) }));

    /// <summary>
    /// Makes one line of each event: "kill" with by=1 and of=2 is stored as "kill by=1 of=2".
    /// </summary>
    public void WriteTitleEvent(string eventName, Dictionary<string, object> body) =>
        events.Add(eventName + " " + string.Join(" ", body.Select(static part => part.Key + "=" + part.Value)));

    public void GivePlayerChest(string playerId, string password, Action<GiveChestResult> onResult) => onResult(new());

    public void GivePlayerEngram(string playerId, string password, Action<GiveEngramResult> onResult) => onResult(new());

    public void GivePlayerTutorialChest(string playerId, Action<GiveTutorialChestResult> onResult) => onResult(new());

    public void GivePlayerStars(string playerId, string password, int stars, Action<GiveStarResult> onResult) => onResult(new());
}
