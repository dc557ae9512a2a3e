/*
 * Defines what TankAbilityManager sends from the authority to other peers. Use and stop carry no
 * data, since their arrival is the whole signal; the resources message carries the charge, which
 * replaces the value the owner holds.
 */
namespace Game;

public sealed partial class TankAbilityManager
{
    [NetworkWorldObjectMessage(NetworkWorldObjectMessageRecipientType.RemoteAuthority_All, NetworkDeliveryType.ReliableSequenced)]
    public sealed class UseAbilityMessage : EmptyMessage<UseAbilityMessage>;

    [NetworkWorldObjectMessage(NetworkWorldObjectMessageRecipientType.RemoteAuthority_All, NetworkDeliveryType.ReliableSequenced)]
    public sealed class StopAbilityMessage : EmptyMessage<StopAbilityMessage>;

    /// <summary>Tells the owner how far the ability is charged.</summary>
    [NetworkWorldObjectMessage(NetworkWorldObjectMessageRecipientType.RemoteAuthority_LocalOwner, NetworkDeliveryType.ReliableSequenced)]
    public sealed class UpdateAbilityResourcesMessage : NetworkWorldIdMessage<UpdateAbilityResourcesMessage>
    {
        /// <summary>
        /// Sixteen bits without a sign hold 0 to 65535. The charge is capped at the ability's cost,
        /// so a cost has to stay within that range. Writing and reading share this width.
        /// </summary>
        private const int resourcesBits = 16;

        public int resources;

        protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
            writer.Write(resources, resourcesBits, writeSign: false);

        protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
            resources = reader.ReadInt(resourcesBits, readSign: false);
    }
}
