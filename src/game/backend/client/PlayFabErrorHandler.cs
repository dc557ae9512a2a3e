/*
 * Logs the message of a refusal first and then each of its details, or the message alone when
 * there are none.
 */
using BackendPlatform.Service;

namespace BackendPlatform.Client.Internal;

/// <summary>Logs why the backend refused a request.</summary>
internal static class PlayFabErrorHandler
{
    public static void HandlePlayFabError(ServiceError error)
    {
        Log.Info(error.message);
        foreach (var detail in error.details?.Values.SelectMany(static details => details) ?? [])
            Log.Info(detail);
    }
}
