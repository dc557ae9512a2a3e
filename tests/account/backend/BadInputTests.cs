using System.Text.Json.Nodes;
using BackendPlatform.Service;

namespace Tests.BackendTests;

/// <summary>Whatever arrives is answered, and brings nothing to whoever sent it.</summary>
public sealed class BadInputTests : BackendTest
{
    private const string function = "ExecuteCloudScript ";

    /// <summary>Operations whose requests have members, with a request that each would accept.</summary>
    private static readonly (string operation, string request)[] _playerRequests =
    [
        ("LinkAndroidDeviceID", """{"AndroidDeviceId":"another device of Ada"}"""),
        ("LinkGoogleAccount", """{"ServerAuthCode":"0123456789abcdef0123456789abcdef"}"""),
        ("UpdateUserTitleDisplayName", """{"DisplayName":"Ada"}"""),
        ("OpenInvite", """{"Code":"0"}"""),
        ("GetTitleNews", """{"Count":1}"""),
        ("GetLeaderboard", """{"StatisticName":"Kills_Daily","StartPosition":0,"MaxResultsCount":10}"""),
        ("GetStoreItems", """{"StoreId":"CoinStore"}"""),
        ("PurchaseItem", """{"ItemId":"Coins_1","StoreId":"CoinStore","VirtualCurrency":"GM","Price":20}"""),
        ("StartPurchase", """{"ProductId":"Gems_1"}"""),
        ("FinishPurchase", """{"Receipt":"RECEIPT"}"""),
        ("GetCurrentGames", """{"BuildVersion":"1.0.0","GameMode":"Standard","TagFilter":{"Includes":[{"Map":"Map_02"}]}}"""),
        ("Matchmake", """{"LobbyId":"LOBBY"}"""),
        (function + "friendRequest", """{"friendPlayFabId":"FRIEND","force":false}"""),
        (function + "acceptFriendRequest", """{"friendPlayFabId":"FRIEND"}"""),
        (function + "declineFriendRequest", """{"friendPlayFabId":"FRIEND"}"""),
        (function + "unfriendRequest", """{"friendPlayFabId":"FRIEND"}"""),
        (function + "upgradeTank", """{"tankItemId":"Tank_Common"}"""),
        (function + "StartTimerSlotChest", """{"chestSlotIndex":0}"""),
        (function + "OpenSlotChest", """{"chestSlotIndex":0,"useGems":1}"""),
        (function + "OpenPickups", """{"doublePickups":1}"""),
        (function + "PurchaseFromTankStore", """{"index":0}"""),
    ];

    private static readonly (string operation, string request)[] _serverRequests =
    [
        ("AddPlayer", """{"LobbyId":"LOBBY","Ticket":"0"}"""),
        ("RemovePlayer", """{"LobbyId":"LOBBY","PlayerId":"FRIEND"}"""),
        ("SetGameServerInstanceState", """{"LobbyId":"LOBBY","Closed":false}"""),
        ("DeregisterServer", """{"LobbyId":"0"}"""),
        ("GetFriends", """{"LobbyId":"LOBBY","PlayerId":"PLAYER"}"""),
        ("GetPlayerCombinedInfo", """{"LobbyId":"LOBBY","PlayerId":"PLAYER"}"""),
        ("WriteTitleEvent", """{"LobbyId":"LOBBY","EventName":"Tank_Destroyed","Body":{"Tank_Destroyer":{"User_Id":"PLAYER"}}}"""),
        ("GivePlayerChest", """{"LobbyId":"LOBBY","PlayerId":"PLAYER","Password":"PASSWORD"}"""),
        ("GivePlayerEngram", """{"LobbyId":"LOBBY","PlayerId":"PLAYER","Password":"PASSWORD"}"""),
        ("GivePlayerStars", """{"LobbyId":"LOBBY","PlayerId":"PLAYER","Password":"PASSWORD","Stars":5}"""),
        (
            "KeepAlive",
            """{"LobbyId":"LOBBY","BuildVersion":"1.0.0","GameMode":"Standard","Port":7778,"Tags":{"Map":"Map_02"},"PlayerIds":["PLAYER"]}"""
        ),
    ];

    private static readonly string[] _badValues =
    [
        "null",
        "{}",
        "[null]",
        "true",
        "-1",
        "2147483648",
        "\"\"",
        "\"' OR 1=1; DROP TABLE accounts; --\"",
        "\"\\ud800\"",
        '"' + new string('x', 10_000) + '"',
    ];

    private LoginAnswer _player = null!;
    private LoginAnswer _friend = null!;
    private string _lobby = "";
    private string _password = "";
    private string _receipt = "";

    /// <summary>Ada has something of everything that could be had once more.</summary>
    [SetUp]
    public void PreparePlayers()
    {
        _player = LogIn("Ada");
        _friend = LogIn("Bob");
        _lobby = StartServer();
        backend.Admit(_lobby, _player.playerId);
        _password = AskAsServer<TitleDataAnswer>("GetTitleData", new Nothing()).data["scriptPassword"];
        var pack = AskAs<StartPurchaseAnswer>(_player, "StartPurchase", new StartPurchaseRequest { productId = "StarterPack_1" });
        AskAs<Nothing>(_player, "FinishPurchase", new FinishPurchaseRequest { receipt = pack.receipt });
        _receipt = AskAs<StartPurchaseAnswer>(_player, "StartPurchase", new StartPurchaseRequest { productId = "Gems_1" }).receipt;
        Call(_player, "GrantTutorialChest");
        Call(_player, "GetTankStore", """{"utcOffset":0}""");
        Grant<GiveEngramAnswer>("GivePlayerEngram", _player);
    }

    [Test]
    public void NoWrongMemberBringsAnything()
    {
        var logged = "";
        void Hear(string text, string stackTrace, LogLevel level) => logged += text;
        Log.onMessage += Hear;
        foreach (var (path, credential, request) in ListRequests())
        foreach (var wrong in Spoil(request))
        {
            KeepAlive(_lobby, players: _player.playerId);
            var before = GetBelongings();
            var answer = backend.AskRaw(path, credential, wrong);
            Assert.That(ServiceJson.Read<ServiceEnvelope<object>>(answer), Is.Not.Null, wrong);
            Assert.That(GetBelongings(), Is.EqualTo(before), $"{path} {wrong}");
        }
        Log.onMessage -= Hear;
        foreach (var secret in new[] { _player.sessionTicket, GetDeviceId("Ada"), LocalBackend.serverKey, _password })
            Assert.That(logged, Does.Not.Contain(secret));
    }

    [Test]
    public void WithoutItsCredentialNoRequestIsAnswered()
    {
        foreach (var (path, credential, request) in ListRequests())
        {
            var foreign = credential == LocalBackend.serverKey ? _player.sessionTicket : LocalBackend.serverKey;
            foreach (var given in new[] { null, "", foreign, "' OR 1=1; --" })
                Assert.That(
                    ServiceJson.Read<ServiceEnvelope<object>>(backend.AskRaw(path, given, request))!.error?.code,
                    Is.EqualTo(ServiceError.credentialRefused),
                    path
                );
        }
    }

    [TestCase("")]
    [TestCase("no JSON")]
    [TestCase("[]")]
    [TestCase("3")]
    [TestCase("null")]
    public void WhatIsNoRequestIsRefused(string body)
    {
        foreach (var (path, credential, _) in ListRequests())
            Assert.That(ServiceJson.Read<ServiceEnvelope<object>>(backend.AskRaw(path, credential, body))!.error, Is.Not.Null, path);
    }

    private IEnumerable<(string path, string credential, string request)> ListRequests()
    {
        foreach (var (operation, request) in _playerRequests)
        {
            var names = operation.Split(' ');
            var body = names.Length == 1 ? request : $$"""{"FunctionName":"{{names[1]}}","FunctionParameter":{{request}}}""";
            yield return ("client/" + names[0], _player.sessionTicket, FillIn(body));
        }
        foreach (var (operation, request) in _serverRequests)
            yield return ("server/" + operation, LocalBackend.serverKey, FillIn(request));
    }

    private string FillIn(string request) =>
        request
            .Replace("LOBBY", _lobby)
            .Replace("PLAYER", _player.playerId)
            .Replace("FRIEND", _friend.playerId)
            .Replace("PASSWORD", _password)
            .Replace("RECEIPT", _receipt);

    /// <summary>The request without each of its members, and with each wrong value in its place.</summary>
    private IEnumerable<string> Spoil(string request)
    {
        foreach (var (owner, name) in ListMembers(JsonNode.Parse(request)!.AsObject(), []))
        {
            foreach (var value in _badValues.Append($"\"{_friend.playerId}\"").Prepend(null))
            {
                var spoiled = JsonNode.Parse(request)!.AsObject();
                var place = owner.Aggregate(spoiled, static (node, step) => node[step]!.AsObject());
                place.Remove(name);
                var text = spoiled.ToJsonString();
                if (value != null)
                {
                    // Not through the parser, which would refuse half a character.
                    place[name] = "VALUE";
                    text = spoiled.ToJsonString().Replace("\"VALUE\"", value);
                }
                yield return text;
            }
        }
    }

    private static IEnumerable<(string[] owner, string name)> ListMembers(JsonObject node, string[] path)
    {
        foreach (var (name, value) in node)
        {
            yield return (path, name);
            if (value is JsonObject inner)
                foreach (var member in ListMembers(inner, [.. path, name]))
                    yield return member;
        }
    }

    private string GetBelongings() =>
        string.Concat(
            new[] { _player, _friend }.Select(player =>
            {
                var login = LogIn(player == _player ? "Ada" : "Bob");
                return ServiceJson.Write(login.inventory)
                    + ServiceJson.Write(login.virtualCurrency)
                    + ServiceJson.Write(login.userReadOnlyData);
            })
        );
}
