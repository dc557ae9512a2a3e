namespace Backend;

/// <summary>Codes that players send to their friends. Whoever opens one may enter its sender as a friend at once.</summary>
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
        var inviterId = database.Get<string>(
            "SELECT account FROM invites WHERE hash = $1 AND expires > $2",
            Secrets.Hash(request.code),
            clock.now
        );
        if (inviterId == null)
            return Refusal.Because("The invite has expired.");
        if (inviterId == account.id)
            return Refusal.Because("This is your own invite. Send it to a friend.");
        account.openedInvites.RemoveAll(invite => invite.inviter == inviterId || invite.expires < clock.now);
        account.openedInvites.Add(new() { inviter = inviterId, expires = clock.now + inviteTime });
        if (account.openedInvites.Count > maxInvites)
            account.openedInvites.RemoveAt(0);
        return new OpenInviteAnswer { friendId = inviterId, friendName = accounts.GetShownName(inviterId) };
    }

    public bool HasOpened(Account account, Account inviter) =>
        account.openedInvites.Exists(invite => invite.inviter == inviter.id && invite.expires > clock.now);
}
