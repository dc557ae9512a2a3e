using BackendPlatform.ClientModels;

namespace Social;

public sealed partial class SocialUserLocal
{
    /// <summary>What only the local user does with its friends list.</summary>
    public interface IFriendsListInternal
    {
        void Reset();
        void OnFriendsUpdated(List<GetPlayerFriendsListResultFriend> entries);
    }

    /// <summary>The player's friends and open friend requests, and on which game servers they play.</summary>
    public sealed class FriendsList : IFriendsListInternal
    {
        private const int expectedFriends = 20;

        /// <summary>Friends came or went, or their online status was updated.</summary>
        public event Action? onRefreshed;

        /// <summary>Friends keep their place and their object when the list is refreshed. New ones come last.</summary>
        public List<SocialUserFriend> friends { get; private set; } = new(expectedFriends);
        public Dictionary<string, SocialUserFriend> organizedFriends { get; private set; } = new(expectedFriends);

        /// <summary>The lobby ids of everybody who plays, by player id.</summary>
        public IReadOnlyDictionary<string, string> gameIds { get; private set; } = new Dictionary<string, string>();

        public int count => friends.Count;

        /// <summary>Null if the index is out of range.</summary>
        public SocialUserFriend? this[int index] => index >= 0 && index < friends.Count ? friends[index] : null;

        public SocialUserFriend? this[string userId] => organizedFriends.GetValueOrDefault(userId);

        public void RefreshOnlineStatuses(IReadOnlyDictionary<string, string> gameIdsByPlayer)
        {
            gameIds = gameIdsByPlayer;
            RefreshOnlineStatuses();
        }

        public void RefreshOnlineStatuses()
        {
            foreach (var friend in friends)
                if (gameIds.TryGetValue(friend.playerId!, out var gameId))
                    SetUserOnlineStatus(friend, SocialUserOnlineStatus.Online, gameId);
                else
                    SetUserOnlineStatus(friend, SocialUserOnlineStatus.Offline, gameId: null);
            Events.Raise(onRefreshed);
        }

        void IFriendsListInternal.Reset()
        {
            friends = new(expectedFriends);
            organizedFriends = new(expectedFriends);
        }

        void IFriendsListInternal.OnFriendsUpdated(List<GetPlayerFriendsListResultFriend> entries)
        {
            var listed = new HashSet<string>(entries.Count);
            foreach (var entry in entries)
            {
                listed.Add(entry.playerId);
                UpdateFriend(entry);
            }
            friends.RemoveAll(friend => !listed.Contains(friend.playerId!) && organizedFriends.Remove(friend.playerId!));
            RefreshOnlineStatuses();
            Events.Raise(onRefreshed);
        }

        private void UpdateFriend(GetPlayerFriendsListResultFriend entry)
        {
            if (organizedFriends.TryGetValue(entry.playerId, out var known))
            {
                known.Update(entry);
                return;
            }
            var friend = new SocialUserFriend(entry);
            friends.Add(friend);
            organizedFriends.Add(entry.playerId, friend);
        }
    }
}
