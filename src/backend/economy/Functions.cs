/*
 * Connects the function names that players send with the methods that do the work. The constructor
 * fills a table of delegates, and Execute picks one by name; it reads the arguments from JSON
 * where the method takes any, calls the method and wraps its result. A method's refusal is written
 * into functionResult, whereas an unknown name or unreadable arguments set the error of the answer
 * itself. Both kinds are returned through WithoutChanges.
 */
using System.Text.Json;

namespace Backend;

/// <summary>
/// The functions that players call by name. Each answers its result as text in the member "success", or why it was refused in
/// "error".
/// </summary>
internal sealed class Functions
{
    /// <summary>
    /// The argument classes consist of fields, which the serializer ignores unless IncludeFields is
    /// set. RespectNullableAnnotations makes an explicit null for a text an error, as the required
    /// keyword does for a missing member.
    /// </summary>
    private static readonly JsonSerializerOptions _argumentFormat = new() { IncludeFields = true, RespectNullableAnnotations = true };

    private readonly Dictionary<string, Func<Account, JsonElement?, Result<ScriptAnswer>>> _functions = [];

    public Functions(
        Friends friends,
        Upgrades upgrades,
        ChestSlots slots,
        DailyChests dailyChests,
        Capsules capsules,
        TankStore tankStore,
        Tutorial tutorial
    )
    {
        // Argument types are spelled out because the compiler cannot infer them from a method's
        // name alone. Names must match exactly, including case, and adding one twice throws when
        // this object is made.
        Add<FriendRequestArguments, string>("friendRequest", friends.Ask);
        Add<FriendArguments, string>("acceptFriendRequest", friends.Accept);
        Add<FriendArguments, string>("declineFriendRequest", friends.Decline);
        Add<FriendArguments, string>("unfriendRequest", friends.Unfriend);
        Add<TankArguments, UpgradedTank>("upgradeTank", upgrades.Upgrade);
        Add<ChestSlotArguments, SlotsRecord>("StartTimerSlotChest", slots.StartTimer);
        Add<OpenChestArguments, OpenedSlotChest>("OpenSlotChest", slots.Open);
        Add<OpenPickupsArguments, List<Dictionary<string, int>[]>>("OpenPickups", capsules.Open);
        Add("OpenFreeChest", dailyChests.OpenFreeChest);
        Add("OpenStarChest", dailyChests.OpenStarChest);
        Add("IsCoinChestAvailable", dailyChests.IsCoinChestAvailable);
        Add<UtcOffsetArguments, OpenedCoinChest>("OpenCoinChest", dailyChests.OpenCoinChest);
        Add<UtcOffsetArguments, OpenedVIPChest>("OpenVIPChest", dailyChests.OpenVIPChest);
        Add<UtcOffsetArguments, OffersRecord>("GetTankStore", tankStore.GetOffers);
        Add<OfferArguments, Dictionary<string, object>>("PurchaseFromTankStore", tankStore.Buy);
        Add("GrantTutorialChest", tutorial.GiveChest);
        Add("GrantTutorialTank", tutorial.GiveTank);
    }

    public Result<ScriptAnswer> Execute(Account account, ScriptRequest request) =>
        _functions.TryGetValue(request.functionName, out var function)
            ? function(account, request.functionParameter)
            : FailScript("No Function Has This Name");

    /// <summary>
    /// The method runs only if its arguments could be read, so it never sees null for them. Whether
    /// the values are in range is left to the method.
    /// </summary>
    private void Add<TArguments, TResult>(string name, Func<Account, TArguments, Result<TResult>> function)
        where TArguments : class =>
        _functions.Add(
            name,
            (account, given) =>
                ReadArguments<TArguments>(given) is { } arguments ? Wrap(function(account, arguments)) : FailScript("Wrong Arguments")
        );

    /// <summary>
    /// For methods without arguments; whatever the player sent along is ignored.
    /// </summary>
    private void Add<TResult>(string name, Func<Account, Result<TResult>> function) =>
        _functions.Add(name, (account, _) => Wrap(function(account)));

    private static TArguments? ReadArguments<TArguments>(JsonElement? given)
        where TArguments : class
    {
        try
        {
            // Null comes back for a missing parameter and for a JSON null, and the catch below
            // turns malformed arguments into null as well, so callers have one case to handle.
            return given?.Deserialize<TArguments>(_argumentFormat);
        }
        catch (JsonException)
        {
            return null;
        }
    }

    /// <summary>
    /// A text is passed on as it is, since serializing it would add quotes. Anything else becomes
    /// JSON inside the text of "success", so the reader has to parse twice.
    /// </summary>
    private static Result<ScriptAnswer> Wrap<TResult>(Result<TResult> result) =>
        result.error is { } error
            ? Result<ScriptAnswer>.WithoutChanges(Answer("error", error.message))
            : Answer("success", result.answer as string ?? ServiceJson.Write(result.answer));

    private static ScriptAnswer Answer(string member, string text) =>
        new() { functionResult = JsonSerializer.SerializeToElement(new Dictionary<string, string> { [member] = text }) };

    private static Result<ScriptAnswer> FailScript(string message) =>
        Result<ScriptAnswer>.WithoutChanges(new ScriptAnswer { error = Refusal.Because(message) });
}
