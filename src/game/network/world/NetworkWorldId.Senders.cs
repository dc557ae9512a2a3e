namespace Utilities.Networking;

public partial class NetworkWorldId
{
    /// <summary>The objects that have something to send in this pass, for one delivery type.</summary>
    internal sealed class Senders(NetworkDeliveryType type)
    {
        private readonly NetworkWorldIdSet _toOwner = new();
        private readonly NetworkWorldIdSet _toOthers = new();
        private readonly NetworkWorldIdSet _visible = new();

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

        /// <summary>Adds those that the connection sees, in the order of its list.</summary>
        public void AddVisible(NetworkWorldConnectionInfo receiver, FiniteList<NetworkWorldId> found)
        {
            var left = _visible.Choose(receiver.visibleIds, receiver.ownedIds, _toOwner, _toOthers);
            var indices = receiver.visibility.indices;
            for (var place = 0; left > 0 && place < indices.Length; place++)
                if (_visible.Contains(indices[place]))
                {
                    found.Add(receiver.visibility[place]);
                    left--;
                }
        }
    }
}
