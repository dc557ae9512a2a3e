namespace Backend;

/// <summary>Codes that players send to their friends. Whoever opens one may enter its sender as a friend at once, and then it is used.</summary>
internal sealed class Invites(Database database, Accounts accounts, Clock clock)
{
    private const int codeBits = 64;
    private const int maxInvites = 20;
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
        var inviterId = database.Get<string>("SELECT account FROM invites WHERE hash = $1 AND expires > $2", hash, clock.now);
        if (inviterId == null)
            return Refusal.Because("The invite has expired, or somebody has used it.");
        if (inviterId == account.id)
            return Refusal.Because("This is your own invite. Send it to a friend.");
        account.openedInvites.RemoveAll(invite => invite.inviter == inviterId);
        account.openedInvites.Add(new() { inviter = inviterId, hash = hash });
        if (account.openedInvites.Count > maxInvites)
            account.openedInvites.RemoveAt(0);
        return new OpenInviteAnswer { friendId = inviterId, friendName = accounts.GetShownName(inviterId) };
    }

    /// <summary>False unless the player has opened an invite of this friend that is still good.</summary>
    public bool Use(Account account, Account inviter)
    {
        var opened = account.openedInvites.Find(invite => invite.inviter == inviter.id);
        if (opened == null)
            return false;
        account.openedInvites.Remove(opened);
        return database.Run("DELETE FROM invites WHERE hash = $1 AND expires > $2", opened.hash, clock.now) > 0;
    }
}
