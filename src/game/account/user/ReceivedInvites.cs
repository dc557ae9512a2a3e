using BackendPlatform.Client;

namespace Social;

public sealed partial class SocialUserLocal
{
    /// <summary>An invite that the player opened: somebody wants to be friends.</summary>
    public sealed class ReceivedFriendInviteMessage
    {
        public string friendId = "";
        public string friendName = "";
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
        BackendClientAPI.SendFriendRequest(message.friendId, force: true, OnFriendChanged());
    }

    public void DenyFriendInviteMessage(ReceivedFriendInviteMessage message)
    {
        receivedFriendInviteMessages.Remove(message);
        Events.Raise(onReceivedFriendInvitesRefreshed);
    }
}
