/*
 * Leads a device id or sign-in code to an account through the credentials table, and a session
 * ticket to one through the tickets table. The public methods check the form of a credential
 * first, then LogIn or Link looks up its owner by hash. LogIn may create the account and ends with
 * a new ticket, which Authenticate later turns back into the account. Both tables hold hashes, so
 * neither a credential nor a ticket can be read back from them.
 */
namespace Backend;

/// <summary>Device ids and sign-ins, the accounts that they lead to, and the session tickets that a login brings.</summary>
internal sealed class Logins(
    Catalogue catalogue,
    Database database,
    Accounts accounts,
    PlayerData playerData,
    Clock clock,
    AccountLimit limit
)
{
    private const int minDeviceIdLength = 16;
    private const int maxDeviceIdLength = 128;
    private const int authCodeLength = 32;
    /// <summary>
    /// Checked when a device is linked to an existing account. A login stores a credential only for
    /// an account it has just created, which has none yet.
    /// </summary>
    private const int maxDevices = 20;
    private const int ticketBits = 256;
    private const int maxTickets = 20;
    /// <summary>
    /// Counted from the login. Authenticate does not extend it, so a ticket in daily use runs out
    /// as well.
    /// </summary>
    private const long ticketTime = 30 * Clock.day;

    /// <summary>
    /// The names go into the hash of a credential and the numbers into the kind column. Renaming a
    /// member would make stored credentials impossible to find, and reordering them would make
    /// Count mix up the kinds.
    /// </summary>
    private enum CredentialKind
    {
        Device,
        SignIn,
    }

    public Result<LoginAnswer> LogInWithDevice(Caller caller, LoginRequest request, string? deviceId) =>
        IsDeviceId(deviceId)
            ? LogIn(caller, request, CredentialKind.Device, deviceId!)
            : Refusal.Because($"A device id has {minDeviceIdLength} to {maxDeviceIdLength} characters.");

    public Result<LoginAnswer> LogInWithSignIn(Caller caller, LoginRequest request) =>
        IsAuthCode(request.serverAuthCode)
            ? LogIn(caller, request, CredentialKind.SignIn, request.serverAuthCode!)
            : Refusal.Because("The sign-in is not valid.");

    /// <summary>Lets a device lead to the account, too.</summary>
    public Result<Nothing> LinkDevice(Account account, LinkRequest request) =>
        IsDeviceId(request.androidDeviceId)
            ? Link(account, CredentialKind.Device, request.androidDeviceId!, maxDevices)
            : Refusal.Because($"A device id has {minDeviceIdLength} to {maxDeviceIdLength} characters.");

    public Result<Nothing> LinkSignIn(Account account, LinkRequest request) =>
        IsAuthCode(request.serverAuthCode)
            ? Link(account, CredentialKind.SignIn, request.serverAuthCode!, maxCount: 1)
            : Refusal.Because("The sign-in is not valid.");

    /// <summary>The account of a session ticket; null when it is unknown or has expired.</summary>
    public Account? Authenticate(string? ticket) =>
        ticket != null
        && database.Get<string>("SELECT account FROM tickets WHERE hash = $1 AND expires > $2", Secrets.Hash(ticket), clock.now) is { } id
            ? accounts.Find(id)
            : null;

    private Result<LoginAnswer> LogIn(Caller caller, LoginRequest request, CredentialKind kind, string credential)
    {
        if (request.titleId != catalogue.titleId)
            return Refusal.Because(PlayerMessages.otherGame);
        // Null when the credential has no owner, and also when Find gives no account for the
        // owner's id. Both go on to the creation below.
        var account = FindOwner(kind, credential) is { } id ? accounts.Find(id) : null;
        if (account == null)
        {
            if (!request.createAccount)
                return Refusal.Because("There is no account yet.", ServiceError.accountNotFound);
            // Asked only when an account would be created, so a caller who has reached the limit
            // can still log in to an existing one.
            if (!limit.AllowsAnother(caller))
                return Refusal.Because(PlayerMessages.tooManyAccounts);
            account = accounts.Create();
            account.coins = catalogue.newAccountCoins;
            account.gems = catalogue.newAccountGems;
            // Comes before the answer is built, because hasGoogleAccount and androidDeviceId are
            // read from the credentials table and must already see this one.
            Store(kind, credential, account.id);
        }
        return new LoginAnswer
        {
            playerId = account.id,
            sessionTicket = MakeTicket(account),
            displayName = account.name,
            hasGoogleAccount = Count(account, CredentialKind.SignIn) > 0,
            androidDeviceId = FindLinkedDevice(account, request),
            titleData = new(catalogue.titleData),
            userReadOnlyData = playerData.Write(account),
            inventory = playerData.ListItems(account),
            virtualCurrency = PlayerData.GetBalances(account),
        };
    }

    private string MakeTicket(Account account)
    {
        // The plain ticket exists only here and in the answer. The table gets its hash, which
        // Authenticate computes again from what the client sends.
        var ticket = Secrets.Make(ticketBits);
        database.Run(
            "INSERT INTO tickets (hash, account, expires) VALUES ($1, $2, $3)",
            Secrets.Hash(ticket),
            account.id,
            clock.now + ticketTime
        );
        // Runs after the insert, so the new ticket is among the 20 with the highest numbers that
        // stay. A 21st login thus ends the session of the oldest ticket, even if that has not
        // expired.
        database.Run(
            "DELETE FROM tickets WHERE account = $1 AND number NOT IN (SELECT number FROM tickets WHERE account = $1 ORDER BY number DESC LIMIT $2)",
            account.id,
            maxTickets
        );
        return ticket;
    }

    /// <summary>
    /// Takes the first id of the request that is not null and does not fall back to the others. The
    /// answer is null when that id belongs to another account or to none, so the client learns only
    /// of a link that exists.
    /// </summary>
    private string? FindLinkedDevice(Account account, LoginRequest request)
    {
        var deviceId = request.androidDeviceId ?? request.customId ?? request.deviceId;
        return deviceId != null && FindOwner(CredentialKind.Device, deviceId) == account.id ? deviceId : null;
    }

    private Result<Nothing> Link(Account account, CredentialKind kind, string credential, int maxCount)
    {
        var owner = FindOwner(kind, credential);
        // Linking again succeeds without a new row. This comes before the count, so that a
        // repeated request also succeeds for an account that already has the maximum.
        if (owner == account.id)
            return new Nothing();
        if (owner != null)
            return Refusal.Because("It is linked to another account.");
        if (Count(account, kind) >= maxCount)
            return Refusal.Because("No more can be linked to this account.");
        Store(kind, credential, account.id);
        return new Nothing();
    }

    /// <summary>
    /// Does not look for an owner itself: LogIn and Link both call FindOwner first.
    /// </summary>
    private void Store(CredentialKind kind, string credential, string account) =>
        database.Run("INSERT INTO credentials (hash, kind, account) VALUES ($1, $2, $3)", Hash(kind, credential), (int)kind, account);

    /// <summary>
    /// Needs no condition on the kind, since the hash already differs between kinds for the same
    /// text.
    /// </summary>
    private string? FindOwner(CredentialKind kind, string credential) =>
        database.Get<string>("SELECT account FROM credentials WHERE hash = $1", Hash(kind, credential));

    /// <summary>
    /// Uses the kind column because the kind cannot be recovered from a hash.
    /// </summary>
    private long Count(Account account, CredentialKind kind) =>
        database.Get<long>("SELECT count(*) FROM credentials WHERE account = $1 AND kind = $2", account.id, (int)kind);

    /// <summary>The kind is part of what is hashed, so that a device id never opens the account of a sign-in.</summary>
    private static byte[] Hash(CredentialKind kind, string credential) => Secrets.Hash($"{kind}:{credential}");

    private static bool IsDeviceId(string? text) => text is { Length: >= minDeviceIdLength and <= maxDeviceIdLength };

    /// <summary>
    /// The length is tested first, which also rules out null and keeps All from accepting an empty
    /// text.
    /// </summary>
    private static bool IsAuthCode(string? text) => text is { Length: authCodeLength } && text.All(char.IsAsciiHexDigit);
}
