using BackendPlatform.Client;
using BackendPlatform.ClientModels;

namespace Social;

public sealed partial class SocialUserLocal
{
    /// <summary>An invite that the player opened: somebody wants to be friends.</summary>
    public sealed class ReceivedFriendInviteMessage
    {
        public string friendId = "";
        public string friendName = "";

        /// <summary>Called with false when the answer did not reach the backend, so that the player must be asked again.</summary>
        public Action<bool>? onAnswered;
    }

    public void OnReceivedFriendInviteMessage(ReceivedFriendInviteMessage message)
    {
        receivedFriendInviteMessages.Add(message);
        Events.Raise(onReceivedFriendInvitesRefreshed);
    }

    /// <summary>Both are friends at once, because the other one sent the invite.</summary>
    public void AcceptFriendInviteMessage(ReceivedFriendInviteMessage message)
    {
        receivedFriendInviteMessages.Remove(message);
        BackendClientAPI.SendFriendRequest(
            message.friendId,
            force: true,
            UntilReset<FriendRequestResult>(result =>
            {
                RefreshFriendsList(); // also after an error: only the answer may have been lost
                message.onAnswered?.Invoke(!result.error || result.refused);
            })
        );
    }

    public void DenyFriendInviteMessage(ReceivedFriendInviteMessage message)
    {
        receivedFriendInviteMessages.Remove(message);
        message.onAnswered?.Invoke(true);
        Events.Raise(onReceivedFriendInvitesRefreshed);
    }
}
