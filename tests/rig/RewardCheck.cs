using Backend;
using BackendPlatform.Service;

namespace Rig;

/// <summary>What a player with an account was told, in all its matches so far.</summary>
internal sealed class AccountReport
{
    public string account = "";
    public int toldChests;
    public int toldCapsules;
    public int openedChests;
    public int openedCapsules;

    /// <summary>The balance that the player sees.</summary>
    public int coins;
}

/// <summary>
/// Finds rewards that were lost or doubled. It hears what the backend grants to the game server, and compares that with what the players were
/// told, and at the end with the backend's database.
/// </summary>
internal sealed class RewardCheck(IBackendConnection backend) : IBackendConnection
{
    /// <summary>Whoever leaves so soon after a win may not be told of it any more.</summary>
    private static readonly TimeSpan _longestWay = TimeSpan.FromSeconds(3);

    private readonly Dictionary<string, Grants> _grants = [];
    private readonly Dictionary<string, AccountReport> _reports = [];

    private sealed class Grants
    {
        public int chests;
        public int capsules;
        public int stars;
        public readonly List<DateTime> times = []; // of chests and capsules
        public readonly List<DateTime> farewells = [];

        public int CountUntold() => times.Count(time => !farewells.TrueForAll(farewell => (farewell - time).Duration() > _longestWay));
    }

    public string summary
    {
        get
        {
            lock (_grants)
                return $"{_grants.Values.Sum(static one => one.chests)} chests, {_grants.Values.Sum(static one => one.capsules)} capsules, "
                    + $"{_grants.Values.Sum(static one => one.stars)} stars";
        }
    }

    public int accounts => _reports.Count;

    public void Send(string path, string? credential, string body, Action<bool, string> onAnswer) =>
        backend.Send(
            path,
            credential,
            body,
            (answered, text) =>
            {
                if (path.StartsWith("server/GivePlayer", StringComparison.Ordinal))
                    Note(path, ServiceJson.Read<PlayerRequest>(body)!, answered ? ServiceJson.Read<ServiceEnvelope<Nothing>>(text) : null);
                onAnswer(answered, text);
            }
        );

    private void Note(string path, PlayerRequest request, ServiceEnvelope<Nothing>? answer)
    {
        if (answer == null)
            Log.Error("No Answer: " + path);
        else if (answer.error == null)
            lock (_grants)
            {
                var grants = Find(request.playerId);
                if (path == "server/GivePlayerStars")
                {
                    grants.stars += request.stars;
                    return;
                }
                if (path == "server/GivePlayerEngram")
                    grants.capsules++;
                else
                    grants.chests++;
                grants.times.Add(UtcClock.now);
            }
    }

    public void OnPlayerLeft(string account)
    {
        lock (_grants)
            Find(account).farewells.Add(UtcClock.now);
    }

    public void Hear(AccountReport report)
    {
        lock (_grants)
            _reports[report.account] = report;
    }

    private Grants Find(string account) => _grants.TryGetValue(account, out var grants) ? grants : _grants[account] = new();

    /// <summary>How many accounts have lost or doubled rewards. Each is described.</summary>
    public int CompareWith(string databaseFile)
    {
        using var database = Database.Open(databaseFile, out var problem) ?? throw new InvalidOperationException(problem);
        var accounts = new Accounts(database);
        int wrong = 0;
        foreach (var id in database.List("SELECT id FROM accounts", static row => row.GetString(0)))
            if (Compare(accounts.Find(id)!, Find(id), _reports.GetValueOrDefault(id)) is { } fault)
            {
                wrong++;
                Console.WriteLine($"  account {id}: {fault}");
            }
        return wrong;
    }

    private static string? Compare(Account account, Grants grants, AccountReport? told)
    {
        if (told == null)
            return "its player has told nothing";
        int chests = account.slots.Count(static slot => slot.chest != null) + told.openedChests;
        int capsules = account.capsules.Count + told.openedCapsules;
        int untold = grants.chests + grants.capsules - told.toldChests - told.toldCapsules;
        if (chests != grants.chests)
            return $"{grants.chests} chests were granted, and it had {chests}";
        if (capsules != grants.capsules)
            return $"{grants.capsules} capsules were granted, and it had {capsules}";
        if (account.starChest.stars != grants.stars)
            return $"{grants.stars} stars were granted, and it has {account.starChest.stars}";
        if (account.coins != told.coins)
            return $"it has {account.coins} coins, and its player sees {told.coins}";
        if (untold < 0 || untold > grants.CountUntold())
            return $"{untold} rewards were not told to its player, who left within seconds of {grants.CountUntold()}";
        return null;
    }
}
