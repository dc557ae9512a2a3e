/*
 * Kills a backend process under load, restarts it on the same folder and compares what each player
 * then owns with what the answers had promised. A round first checks and empties the bag of
 * histories left by the round before, then lets eight threads play, kills the process and waits
 * for the threads. Each thread walks new players through a fixed list of steps, where a step pairs
 * a request with the change it should cause. The first request without an answer ends the thread
 * and leaves a history with the belongings before and after that step.
 */
using System.Collections.Concurrent;
using BackendPlatform.Service;

namespace Tests.BackendTests;

public sealed class CrashTests
{
    private const int players = 8;
    private const string coinPack = "Coins_1";
    private const string starterPack = "StarterPack_1";
    private const string tank = "Tank_StandardShield";
    private static readonly TimeSpan _longestWait = TimeSpan.FromMinutes(1);

    /// <summary>What the steps of a new player change.</summary>
    private readonly record struct Belongings(int coins, int gems, int copies, int level, int experience, int tutorialIndex, int packs);

    /// <param name="last">After the last request that was answered.</param>
    /// <param name="next">After the one that was not.</param>
    private readonly record struct History(string deviceId, Belongings last, Belongings next);

    /// <summary>
    /// Filled by the playing threads, emptied by CheckNewest while none of them runs.
    /// </summary>
    private readonly ConcurrentBag<History> _histories = [];
    private int _checked;
    /// <summary>
    /// Raised by all playing threads and never reset between rounds, so a round has to measure its
    /// progress from the value at its start.
    /// </summary>
    private int _answers;
    private string _folder = "";

    [SetUp]
    public void MakeFolder() => _folder = Directory.CreateTempSubdirectory("backend").FullName;

    [TearDown]
    public void DeleteFolder() => Directory.Delete(_folder, recursive: true);

    /// <summary>Players take, open, upgrade and buy while the backend is killed again and again.</summary>
    [TestCase(10)]
    [TestCase(200, Explicit = true, Reason = "Takes ten minutes")]
    public void WhatWasAnsweredIsKeptAndTheRestIsWholeOrNot(int kills)
    {
        for (int kill = 0; kill < kills; kill++)
        {
            using var backend = new BackendProcess(_folder, "--no-server");
            // Must come before the players start, because they put new histories into the same
            // bag. In the first round the bag is empty and nothing is checked.
            CheckNewest(backend);
            // LongRunning asks for a thread of its own per player, since Play blocks on its
            // requests until the backend is gone.
            var playing = Enumerable
                .Range(0, players)
                .Select(_ => Task.Factory.StartNew(() => Play(backend), TaskCreationOptions.LongRunning))
                .ToArray();
            // At least 16 further answers, about two per thread, so that the kill falls at a
            // different step each time.
            int enough = _answers + Random.Range(2 * players, 200);
            Assert.That(BackendProcess.WaitUntil(() => _answers >= enough, _longestWait), "the backend answers");
            backend.Kill();
            // After this every thread has left its history, and a failed assertion inside a thread
            // surfaces here.
            Task.WaitAll(playing);
        }
        // The histories of the last kill have no next round, so one more process checks them.
        using var last = new BackendProcess(_folder, "--no-server");
        CheckNewest(last);
        // Guards against a run that passes because it compared next to nothing: ten kills need at
        // least eleven checked histories.
        Assert.That(_checked, Is.GreaterThan(kills));
    }

    /// <summary>Those who played when the backend was killed.</summary>
    private void CheckNewest(BackendProcess backend)
    {
        while (_histories.TryTake(out var history))
        {
            var found = Read(backend.LogIn(history.deviceId)!);
            // Records compare all their fields, so half a step matches neither side, such as coins
            // taken for an upgrade while the level is still 0.
            Assert.That(found, Is.EqualTo(history.last).Or.EqualTo(history.next));
            _checked++;
        }
    }

    /// <summary>One new player after the other, until the backend is gone.</summary>
    private void Play(BackendProcess backend)
    {
        while (true)
        {
            var deviceId = Guid.NewGuid().ToString("N");
            // A player whose login was not answered leaves no history, as nothing was promised.
            if (backend.LogIn(deviceId) is not { } login)
                return;
            var belongings = Read(login);
            foreach (var (ask, change) in ListSteps(backend, login.sessionTicket))
            {
                // Worked out before asking, so that the outcome of a request that gets no answer
                // is known too.
                var next = change(belongings);
                if (!ask())
                {
                    _histories.Add(new(deviceId, belongings, next));
                    return;
                }
                Interlocked.Increment(ref _answers);
                belongings = next;
            }
            // All steps were answered and no request is open, so both sides are the same and only
            // one state will pass.
            _histories.Add(new(deviceId, belongings, belongings));
        }
    }

    /// <summary>
    /// The order matters, as later steps spend what earlier ones bring. Copies go 1, 3 with the
    /// chest, 2 after the upgrade and 4 with the starter pack. Over all steps coins change by 100 -
    /// 50 + 100 + 400 = 550 and gems by -1 + 10 - 20 = -11.
    /// </summary>
    private static IEnumerable<(Func<bool> ask, Func<Belongings, Belongings> change)> ListSteps(BackendProcess backend, string ticket)
    {
        yield return (() => Call("GrantTutorialTank"), static had => had with { copies = 1 });
        yield return (() => Call("GrantTutorialChest"), static had => had with { tutorialIndex = 1 });
        yield return (
            () => Call("OpenSlotChest", """{"chestSlotIndex":0,"useGems":1}"""),
            static had => had with { coins = had.coins + 100, gems = had.gems - 1, copies = 3 }
        );
        yield return (
            () => Call("upgradeTank", $$"""{"tankItemId":"{{tank}}"}"""),
            static had => had with { coins = had.coins - 50, copies = 2, level = 1, experience = 20 }
        );
        // Shared by the next two steps: the first fills it when its request runs, the second reads
        // it only when its own request runs.
        string receipt = "";
        yield return (
            () =>
            {
                receipt = Ask<StartPurchaseAnswer>("StartPurchase", new StartPurchaseRequest { productId = starterPack })?.receipt ?? "";
                return receipt != "";
            },
            static had => had
        );
        yield return (
            () => Ask<Nothing>("FinishPurchase", new FinishPurchaseRequest { receipt = receipt }) != null,
            static had => had with { coins = had.coins + 100, gems = had.gems + 10, copies = had.copies + 2, packs = 1 }
        );
        var purchase = new PurchaseRequest
        {
            itemId = coinPack,
            storeId = "CoinStore",
            virtualCurrency = "GM",
            price = 20,
        };
        yield return (
            () => Ask<PurchaseAnswer>("PurchaseItem", purchase) != null,
            static had => had with { coins = had.coins + 400, gems = had.gems - 20 }
        );

        bool Call(string function, string arguments = "{}")
        {
            var parameter = System.Text.Json.JsonSerializer.Deserialize<System.Text.Json.JsonElement>(arguments);
            var request = new ScriptRequest { functionName = function, functionParameter = parameter };
            var answer = Ask<ScriptAnswer>("ExecuteCloudScript", request);
            // A function that ran but reported no success fails the test, and is not mistaken for
            // a killed backend.
            if (answer != null)
                Assert.That(answer.functionResult?.TryGetProperty("success", out _), Is.True, function);
            return answer != null;
        }

        T? Ask<T>(string operation, object request)
            where T : class
        {
            var envelope = backend.Ask<T>("client/" + operation, ticket, request);
            // A missing envelope passes here and comes back as null, which Play takes as the end
            // of the backend. A refusal has a message and fails the test.
            Assert.That(envelope?.error?.message, Is.Null);
            return envelope?.answer;
        }
    }

    private static Belongings Read(LoginAnswer login)
    {
        // Null until the tank is granted. Copies and level then count as 0.
        var owned = login.inventory.Find(static item => item.itemId == tank);
        return new(
            login.virtualCurrency["CN"],
            login.virtualCurrency["GM"],
            owned?.remainingUses ?? 0,
            int.Parse(owned?.customData!["UpgradeLevel"] ?? "0"),
            int.Parse(login.userReadOnlyData["XP"]),
            int.Parse(login.userReadOnlyData["TutorialIndex"]),
            login.inventory.Count(static item => item.itemId == starterPack)
        );
    }
}
