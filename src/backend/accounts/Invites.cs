namespace Backend;

/// <summary>Codes that players send to their friends. For seven days, whoever opens one may enter its sender as a friend at once.</summary>
internal sealed class Invites(Database database, Accounts accounts, Clock clock)
{
    private const int codeBits = 64;
    private const int maxInvites = 200; // as many as a player can have friends
    private const int maxOpenedInvites = 20;
    private const long inviteTime = 7 * Clock.day;

    public Result<InviteMessage> Create(Account account)
    {
        var code = Secrets.Make(codeBits);
        database.Run(
            "INSERT INTO invites (hash, account, expires) VALUES ($1, $2, $3)",
            Secrets.Hash(code),
            account.id,
            clock.now + inviteTime
        );
        database.Run(
            "DELETE FROM invites WHERE account = $1 AND number NOT IN (SELECT number FROM invites WHERE account = $1 ORDER BY number DESC LIMIT $2)",
            account.id,
            maxInvites
        );
        return new InviteMessage { code = code };
    }

    public Result<OpenInviteAnswer> Open(Account account, InviteMessage request)
    {
        var hash = Secrets.Hash(request.code);
        if (FindInviter(account, hash) is not { } inviterId)
            return Refusal.Because(PlayerMessages.inviteExpired);
        if (inviterId == account.id)
            return Refusal.Because(PlayerMessages.ownInvite);
        account.openedInvites.RemoveAll(invite => invite.inviter == inviterId);
        account.openedInvites.Add(new() { inviter = inviterId, hash = hash });
        if (account.openedInvites.Count > maxOpenedInvites)
            account.openedInvites.RemoveAt(0);
        return new OpenInviteAnswer { friendId = inviterId, friendName = accounts.GetShownName(inviterId) };
    }

    /// <summary>Whether the player has opened an invite of the other one that is still good.</summary>
    public bool IsInvited(Account account, Account inviter) =>
        account.openedInvites.Exists(invite => invite.inviter == inviter.id && FindInviter(account, invite.hash) != null);

    /// <summary>For a former friend, all invites that the player has made so far expire.</summary>
    public void ExpireFor(Account formerFriend, Account account)
    {
        long newest = database.Get<long>("SELECT max(number) FROM invites WHERE account = $1", account.id);
        if (newest > 0)
            formerFriend.expiredInvites[account.id] = newest;
    }

    /// <summary>The sender of an invite; null when it has expired for this player.</summary>
    private string? FindInviter(Account account, byte[] hash)
    {
        var found = database.List(
            "SELECT account, number FROM invites WHERE hash = $1 AND expires > $2",
            static row => (inviter: row.GetString(0), number: row.GetInt64(1)),
            hash,
            clock.now
        );
        return found is [var (inviter, number)] && number > account.expiredInvites.GetValueOrDefault(inviter) ? inviter : null;
    }
}
