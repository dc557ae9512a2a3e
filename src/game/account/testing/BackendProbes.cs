/*
 * Two of the components start a routine in OnStart that waits three seconds, sends one request and
 * hands over a static callback for the reply. The callbacks only write log lines and change no
 * state, so the log is the sole result.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using BackendPlatform.Client;
using BackendPlatform.Client.Internal;
using BackendPlatform.ClientModels;
using BackendPlatform.Service;

#pragma warning disable IDE1006 // named like the screens that they stand in

namespace Game;

// Put into a scene, these call the backend some seconds later and log what comes back.

public sealed class Test_Leaderboards_Client : Component
{
    private const float delay = 3;
    private const int rows = 10;

    protected override void OnStart() => StartRoutine(Ask());

    private static Steps Ask()
    {
        yield return Wait.Seconds(delay);
        BackendClientAPI.GetLeaderboard("Kills_Daily", startPos: 0, rows, LogRows);
    }

    private static void LogRows(GetPlayerLeaderboardResult result)
    {
        // An error does not end the method: the loop still runs, and a null player list counts as
        // empty.
        if (result.error)
            Log.Info("Fetch Leaderboard error");
        foreach (var player in result.players ?? [])
            Log.Info($"{player.displayName} : {player.position}");
    }
}

public sealed class Test_CloudScript : Component
{
    private const float delay = 3;

    /// <summary>Who is asked for friendship: the id of a player in the backend.</summary>
    public string accountId = "";

    protected override void OnStart() => StartRoutine(Ask());

    private Steps Ask()
    {
        yield return Wait.Seconds(delay);
        BackendPlatform.Internal.SingletonBehaviour<BackendPlayFabClient>.instance.ExecuteCloudScript(
            "friendRequest",
            new JsonObject { ["friendPlayFabId"] = accountId, ["force"] = true },
            LogAnswer
        );
    }

    private static void LogAnswer(ScriptAnswer? answer)
    {
        if (answer == null)
        {
            Log.Info("ERROR");
            return;
        }
        // No return here: the function result is looked at as well, so one answer can give two log
        // entries.
        if (answer.error is { } error)
        {
            var details = error.details?.Values.SelectMany(static details => details) ?? [];
            Log.Info($"result.Error.Message: {error.message}\nDetails: {string.Join(", ", details)}");
        }
        // A missing result and one that is no JSON object, such as an array, end alike. For an
        // object, the presence of "success" decides and not its value, so a "success" of false is
        // still logged by the second branch.
        if (answer.functionResult is not { ValueKind: JsonValueKind.Object } result)
            Log.Info("JSON Result NULL");
        else if (result.TryGetProperty("success", out var success))
            Log.Info(success.GetText());
        else
            Log.Info("CloudScript Error: " + (result.TryGetProperty("error", out var reason) ? reason.GetText() : ""));
    }
}

/// <summary>Does nothing yet.</summary>
public sealed class Test_Leaderboards_Server : Component;

/// <summary>Does nothing yet.</summary>
public sealed class PushTest_Android : Component;
