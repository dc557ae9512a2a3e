namespace Utilities.Networking;

public partial class NetworkWorldId
{
    /// <summary>The objects that have something to send in this pass, for one delivery type.</summary>
    internal sealed class Senders(NetworkDeliveryType type)
    {
        private readonly NetworkWorldIdSet _toOwner = new();
        private readonly NetworkWorldIdSet _toOthers = new();

        public void Collect(List<NetworkWorldId> ids)
        {
            _toOwner.Clear();
            _toOthers.Clear();
            foreach (var id in ids)
            {
                if (id.index < 0)
                    continue;
                if (id._remoteAuthorityLocalOwnerMessageHandlers.GetQueuedMessages(type) > 0)
                    _toOwner.Add(id.index);
                if (id._remoteAuthorityRemoteOwnerMessageHandlers.GetQueuedMessages(type) > 0)
                    _toOthers.Add(id.index);
            }
        }

        public bool Contains(int index, NetworkWorldConnectionInfo receiver) =>
            receiver.ownedIds.Contains(index) ? _toOwner.Contains(index) : _toOthers.Contains(index);
    }
}
