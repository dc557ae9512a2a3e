using BackendPlatform.Client.Internal;
using Social;

namespace PushNotifications;

/// <summary>Registers this device for push notifications, once it has a token and the player has logged in.</summary>
public static class PushNotificationManager
{
    private const double retryDelay = 60;

    public enum RegistrationStatus
    {
        Unregistered,
        Registering,
        Registered,
    }

    public static RegistrationStatus registrationStatus { get; private set; }

    internal static readonly PushNotificationManagerAndroid registrar = new();

    private static double _nextAttempt;

    /// <summary>Called each frame.</summary>
    public static void UpdateRegistration()
    {
        if (registrationStatus != RegistrationStatus.Unregistered || !registrar.canRegisterForNotifications)
            return;
        if (Time.unscaledTime < _nextAttempt)
            return;
        registrationStatus = RegistrationStatus.Registering;
        registrar.RegisterForNotifications();
    }

    /// <summary>A desktop keeps no notifications of ours.</summary>
    public static void ClearRemoteNotifications() { }

    public static bool CheckRemoteNotifications() => false;

    private static void OnRegistrationSucceeded() => registrationStatus = RegistrationStatus.Registered;

    private static void OnRegistrationFailed()
    {
        registrationStatus = RegistrationStatus.Unregistered;
        _nextAttempt = Time.unscaledTime + retryDelay;
    }

    /// <summary>Registers with the token that a push service gave this device.</summary>
    public sealed class PushNotificationManagerAndroid
    {
        private const string confirmationMessage = "Push notifications registered successfully";

        /// <summary>Null without a push service, as on a desktop.</summary>
        public string? pushToken;

        public bool canRegisterForNotifications => !string.IsNullOrEmpty(pushToken) && !string.IsNullOrEmpty(SocialUser.localUser.playerId);

        public void RegisterForNotifications() =>
            BackendPlatform.Internal.SingletonBehaviour<BackendPlayFabClient>.instance.RegisterForPushNotifications(
                pushToken!,
                confirmationMessage,
                static registered =>
                {
                    if (registered)
                        OnRegistrationSucceeded();
                    else
                        OnRegistrationFailed();
                }
            );
    }

    /// <summary>For platforms without notifications.</summary>
    public sealed class PushNotificationManagerEmpty
    {
        public bool canRegisterForNotifications => false;

        public void RegisterForNotifications() { }
    }
}
