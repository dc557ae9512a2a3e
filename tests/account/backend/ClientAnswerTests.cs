using BackendPlatform.Client;
using BackendPlatform.ClientModels;
using BackendPlatform.Service;
using Game.Settings;

namespace Tests.BackendTests;

/// <summary>What callers of the client's requests can rely on, whatever the backend answers.</summary>
public class ClientAnswerTests : EngineTest
{
    /// <summary>Keeps the credential and the body of each request, and how to answer it.</summary>
    private sealed class LateAnswers(string name = "") : IBackendConnection
    {
        public readonly List<(string? credential, string body, Action<bool, string> answer)> requests = [];

        public void Identify(Action<string?, string> onIdentified) => onIdentified(name, "");

        public void Send(string path, string? credential, string body, Action<bool, string> onAnswer) =>
            requests.Add((credential, body, onAnswer));
    }

    /// <summary>Every request that changes or reads something, and hands over whether it failed.</summary>
    private static readonly (string name, Action<Action<bool>> ask)[] _requests =
    [
        ("login", static done => BackendClientAPI.LogInWithDeviceId(createAccount: true, result => done(result.error))),
        ("sign-in", static done => BackendClientAPI.LogInWithGooglePlayGames("key", true, result => done(result.error))),
        ("link", static done => BackendClientAPI.LinkDeviceId(linked => done(!linked))),
        ("Google ids", static done => BackendClientAPI.GetIdsFromGooglePlayIds(["1"], result => done(result.error))),
        ("name", static done => BackendClientAPI.UpdatePlayerDisplayName("Ada", result => done(result.error))),
        ("friends", static done => BackendClientAPI.GetPlayerFriendsList(result => done(result.error))),
        ("friend", static done => BackendClientAPI.SendFriendRequest("1", false, result => done(result.error))),
        ("inventory", static done => BackendClientAPI.GetPlayerInventory(result => done(result.error))),
        ("leaderboard", static done => BackendClientAPI.GetLeaderboard("Kills", 0, 10, result => done(result.error))),
        ("news", static done => BackendClientAPI.GetTitleNews(result => done(result == null))),
        ("store", static done => BackendClientAPI.GetStoreItems("CoinStore", result => done(result.error))),
        ("purchase", static done => BackendClientAPI.PurchaseItem("1", "CoinStore", "GM", 1, result => done(result.error))),
        ("pack", static done => BackendClientAPI.StartPurchase("1", result => done(result.error))),
        ("upgrade", static done => BackendClientAPI.UpgradeTank(new Tank(), result => done(result.error))),
        ("unlock", static done => BackendClientAPI.UnlockChest(0, result => done(result.error))),
        ("chest", static done => BackendClientAPI.OpenChest(0, true, result => done(result.error))),
        ("engrams", static done => BackendClientAPI.OpenEngrams(false, result => done(result.error))),
        ("free chest", static done => BackendClientAPI.OpenFreeChest(result => done(result.error))),
        ("star chest", static done => BackendClientAPI.OpenStarChest(result => done(result.error))),
        ("VIP chest", static done => BackendClientAPI.OpenVIPChest(result => done(result.error))),
        ("coin chest", static done => BackendClientAPI.OpenCoinChest(result => done(result.error))),
        ("tutorial chest", static done => BackendClientAPI.GiveTutorialChest(result => done(result.error))),
        ("tutorial tank", static done => BackendClientAPI.GrantTutorialTank(result => done(result.error))),
        ("tank store", static done => BackendClientAPI.GetTankStore(result => done(result.error))),
        ("tank", static done => BackendClientAPI.PurchaseFromTankStore(0, result => done(result.error))),
        ("games", static done => BackendClientAPI.GetAvailableGamesList(result => done(result == null))),
        ("place", static done => BackendClientAPI.JoinMatch("1", result => done(result.error), getServerAddress: false)),
    ];

    [TearDown]
    public void TakeBackTheConnection() => BackendClientAPI.connection = new NoBackendConnection();

    [Test]
    public void ARequestBehindALoginHasItsTicket()
    {
        var connection = new LateAnswers();
        BackendClientAPI.connection = connection;
        BackendClientAPI.LogInWithDeviceId(createAccount: true, null);
        BackendClientAPI.GetPlayerInventory(null);
        RunFrames();
        connection.requests[0].answer(true, """{"Time":0,"Answer":{"SessionTicket":"a new ticket"}}""");
        RunFrames(2);
        Assert.That(connection.requests[1].credential, Is.EqualTo("a new ticket"));
    }

    /// <summary>Whoever runs one could log in as the player at another one otherwise.</summary>
    [Test]
    public void EachBackendGetsCredentialsOfItsOwn()
    {
        var key = new string('a', 64);
        var seen = new List<LoginRequest>();
        foreach (var name in (string[])["one", "other", "one"])
        {
            var backend = new LateAnswers(name);
            BackendClientAPI.connection = backend;
            BackendClientAPI.LogInWithDeviceId(createAccount: false, null);
            RunFrames();
            backend.requests[0].answer(false, "");
            RunFrames();
            BackendClientAPI.LogInWithGooglePlayGames(key, createAccount: false, null);
            RunFrames();
            backend.requests[1].answer(false, "");
            RunFrames();
            seen.AddRange(backend.requests.Select(static request => ServiceJson.Read<LoginRequest>(request.body)!));
        }
        var ids = seen.Select(static login => login.customId ?? login.serverAuthCode).ToList();
        Assert.That(ids.Distinct().Count(), Is.EqualTo(4));
        Assert.That(ids[..2], Is.EqualTo(ids[4..]));
        Assert.That(ids, Has.None.EqualTo(key));
    }

    [Test]
    public void RequestsDoNotWaitOneByOneForABackendThatHangs()
    {
        var connection = new LateAnswers();
        BackendClientAPI.connection = connection;
        int failed = 0;
        for (int i = 0; i < 3; i++)
            BackendClientAPI.GetPlayerInventory(result => failed += result.error ? 1 : 0);
        connection.requests[0].answer(false, "The backend does not answer.");
        RunFrames(2);
        Assert.That((failed, connection.requests.Count), Is.EqualTo((3, 1)));
    }

    [TestCase(false, "The backend does not answer.")]
    [TestCase(true, """{"Time":0,"Error":{"Code":1003,"Message":"No."}}""")]
    [TestCase(true, "<html>", Description = "no JSON")]
    [TestCase(true, """{"Time":0}""")]
    [TestCase(true, """{"Time":0,"Answer":[]}""")]
    public void ARequestThatFailsTellsItsCallerOnce(bool answered, string text)
    {
        BackendClientAPI.connection = new FixedAnswer(text, answered);
        foreach (var (name, ask) in _requests)
        {
            var results = new List<bool>();
            ask(results.Add);
            Assert.That(results, Is.Empty, $"{name}: never within the call");
            RunFrames(2);
            Assert.That(results, Is.EqualTo(new[] { true }), name);
        }
    }

    [Test]
    public void PlayersAreFoundByTheirIdsOfGoogle()
    {
        BackendClientAPI.connection = new FixedAnswer("""{"Time":0,"Answer":{"Data":[{"GoogleId":"7","PlayerId":"1A"}]}}""");
        GetIdsForGooglePlayIdsResult? found = null;
        BackendClientAPI.GetIdsFromGooglePlayIds(["7", "8"], result => found = result);
        RunFrames(2);
        Assert.That(found!.pairs!.Select(static pair => (pair.googlePlayId, pair.playFabId)), Is.EqualTo(new[] { ("7", "1A") }));
    }

    [Test]
    public void ARequestWithACredentialThatNoHeaderCanHaveIsAnswered()
    {
        var connection = new HttpBackendConnection(new("http://127.0.0.1:1"));
        bool? isAnswered = null;
        connection.Send("client/GetTitleNews", "two\nlines", "{}", (answered, _) => isAnswered = answered);
        connection.Finish(TimeSpan.FromMinutes(1));
        Assert.That(isAnswered, Is.False);
    }
}
