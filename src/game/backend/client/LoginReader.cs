using BackendPlatform.ClientModels;
using BackendPlatform.Service;

namespace BackendPlatform.Client.Internal;

/// <summary>Turns the answer to a login into the game's own record.</summary>
internal static class LoginReader
{
    /// <param name="request">With its credentials, which decide how the account counts as linked.</param>
    public static ClientLoginResult Read(LoginAnswer answer, LoginRequest request)
    {
        bool signedIn = request.serverAuthCode != null;
        bool byAndroidDevice = !signedIn && request.androidDeviceId != null;
        var result = new ClientLoginResult
        {
            playerId = answer.playerId,
            sessionTicket = answer.sessionTicket,
            displayName = answer.displayName,
            titleData = answer.titleData,
            linkedWithGooglePlayGames = signedIn || (byAndroidDevice && answer.hasGoogleAccount),
            linkedWithDevice = !signedIn || (answer.androidDeviceId != null && answer.androidDeviceId == request.androidDeviceId),
            inventory = InventoryReader.CreatePlayerInventory(answer.inventory, answer.virtualCurrency),
        };
        AddUserDataToDictionary(answer.userData, result.playerData);
        AddUserDataToDictionary(answer.userReadOnlyData, result.playerData);
        return result;
    }

    public static ClientLoginResult ReadError(ServiceError error)
    {
        PlayFabErrorHandler.HandlePlayFabError(error);
        return new()
        {
            error = true,
            noAccount = error.code == ServiceError.accountNotFound,
            errorMessage = error.message == "" ? "Unknown Login Error" : error.message,
        };
    }

    /// <summary>Throws when a key stands in both kinds of data, because neither may replace the other.</summary>
    private static void AddUserDataToDictionary(Dictionary<string, string> data, Dictionary<string, string> result)
    {
        foreach (var (key, value) in data)
            result.Add(key, value);
    }
}
