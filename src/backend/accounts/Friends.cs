/*
 * Keeps each friendship or request as a pair of entries, one in each player's account, whose tags
 * are either both confirmed or requester on the asker's side and requestee on the other's. An
 * operation finds both accounts through Accounts, checks the caller's entry, then changes the two
 * lists together in Enter or Remove. These only edit loaded objects; Accounts.StoreChanges writes
 * them once the operation has succeeded. Invites decides whether a request may skip the other
 * player's consent.
 */
namespace Backend;

/// <summary>Friends and requests for friendship. Each of the two has an entry for the other.</summary>
internal sealed class Friends(Accounts accounts, Invites invites)
{
    /// <summary>Requests that the player has sent count as friends, those received do not.</summary>
    private const int maxFriends = 200;
    private const int maxReceivedRequests = 50;

    /// <summary>The functions only say that they worked.</summary>
    private const string done = "OK";

    public FriendsAnswer List(Account account) =>
        new()
        {
            friends = account.friends.ConvertAll(entry => new ServiceFriend
            {
                playerId = entry.id,
                titleDisplayName = accounts.GetShownName(entry.id),
                tags = [entry.tag],
            }),
        };

    /// <summary>Asks somebody, or accepts when they asked first.</summary>
    /// <remarks>With force it needs no answer, but only from somebody whose invite the player has opened.</remarks>
    public Result<string> Ask(Account account, FriendRequestArguments arguments)
    {
        if (arguments.friendPlayFabId == account.id || accounts.Find(arguments.friendPlayFabId) is not { } friend)
            return Refusal.Because("No Such Player");
        // With no entry this becomes a request, or a friendship if forced by a good invite. A
        // requestee entry means the other one asked first, so asking back confirms. A requester
        // entry is refused as a repeat unless the invite now confirms it.
        var entry = Find(account, friend);
        bool isInvited = arguments.force && invites.IsInvited(account, friend);
        if (entry?.tag == FriendEntry.confirmed || (entry?.tag == FriendEntry.requester && !isInvited))
            return Refusal.Because("Asked Already");
        if (!HasPlaceFor(account, friend) || !HasPlaceFor(friend, account))
            return Refusal.Because("Too Many Friends");
        if (entry != null || isInvited)
            Enter(account, friend, FriendEntry.confirmed, FriendEntry.confirmed);
        else
        {
            Enter(account, friend, FriendEntry.requester, FriendEntry.requestee);
            // The new request was just appended to the friend's list, so it is among the newest
            // and stays.
            DropOldRequests(friend);
        }
        return done;
    }

    public Result<string> Accept(Account account, FriendArguments arguments)
    {
        if (accounts.Find(arguments.friendPlayFabId) is not { } friend || Find(account, friend)?.tag != FriendEntry.requestee)
            return Refusal.Because("Nobody Asked");
        // Only this side is checked: the asker's requester entry already counts there, and
        // confirming it adds nothing.
        if (!HasPlaceFor(account, friend))
            return Refusal.Because("Too Many Friends");
        Enter(account, friend, FriendEntry.confirmed, FriendEntry.confirmed);
        return done;
    }

    public Result<string> Decline(Account account, FriendArguments arguments)
    {
        if (accounts.Find(arguments.friendPlayFabId) is not { } friend || Find(account, friend)?.tag != FriendEntry.requestee)
            return Refusal.Because("Nobody Asked");
        Remove(account, friend);
        return done;
    }

    public Result<string> Unfriend(Account account, FriendArguments arguments)
    {
        if (accounts.Find(arguments.friendPlayFabId) is not { } friend || Find(account, friend) is not { } entry)
            return Refusal.Because("No Friend");
        // Otherwise the former friend could use an invite opened earlier to force the friendship
        // back. Ending a mere request leaves invites alone.
        if (entry.tag == FriendEntry.confirmed)
            invites.ExpireFor(friend, account);
        Remove(account, friend);
        return done;
    }

    /// <summary>
    /// The entry for this friend is left out, as it would only change its tag: with 199 others and
    /// a request to this friend the count is 199, so confirming still fits.
    /// </summary>
    private static bool HasPlaceFor(Account account, Account friend) =>
        account.friends.Count(entry => entry.tag != FriendEntry.requestee && entry.id != friend.id) < maxFriends;

    /// <summary>Strangers can send any number of requests, so the oldest make room for new ones.</summary>
    private void DropOldRequests(Account account)
    {
        // A copy in order of entry, so Remove can edit the account's own list during the loop. Of
        // 51 received requests, SkipLast yields just the first.
        var received = account.friends.FindAll(static entry => entry.tag == FriendEntry.requestee);
        foreach (var request in received.SkipLast(maxReceivedRequests))
            if (accounts.Find(request.id) is { } asker)
                Remove(account, asker);
    }

    private static FriendEntry? Find(Account account, Account friend) => account.friends.Find(entry => entry.id == friend.id);

    private static void Enter(Account account, Account friend, string tagOfFriend, string tagOfAccount)
    {
        SetTag(account, friend, tagOfFriend);
        SetTag(friend, account, tagOfAccount);
    }

    /// <summary>An entry keeps its place in the list.</summary>
    private static void SetTag(Account account, Account friend, string tag)
    {
        var entry = Find(account, friend);
        if (entry == null)
            account.friends.Add(entry = new() { id = friend.id });
        entry.tag = tag;
    }

    private static void Remove(Account account, Account friend)
    {
        account.friends.RemoveAll(entry => entry.id == friend.id);
        friend.friends.RemoveAll(entry => entry.id == account.id);
    }
}
