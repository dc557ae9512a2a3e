/*
 * Carries the index that the server gave a dynamic object to the client of its owner, which may
 * have spawned its copy early. GetValidationData takes the index from the server's object, the
 * message transports it, and Validate adds it to the client's object.
 */
namespace Utilities.Networking;

/// <summary>The server's index of a dynamic object, for the owner's client that spawned it ahead of the server.</summary>
public readonly record struct NetworkWorldDynamicBehaviourValidationData(int index)
{
    /// <summary>
    /// Written without a sign, so the index must already be assigned and not negative. Reader and
    /// writer must use the same bit count; 10 bits, for example, would hold 0 to 1023.
    /// </summary>
    public static void SerializeNetworkWorldDynamicObjectValidationData(
        BitWriter writer,
        NetworkWorldDynamicBehaviourValidationData data
    ) => writer.Write(data.index, NetworkWorld.dynamicObjectIdBits, writeSign: false);

    public static NetworkWorldDynamicBehaviourValidationData DeserializeNetworkWorldDynamicObjectValidationData(BitReader reader) =>
        new(reader.ReadInt(NetworkWorld.dynamicObjectIdBits, readSign: false));
}

/// <summary>
/// Goes to the owner alone, as other clients predict no copy of this object. Reading only stores
/// the index; it takes effect through Validate.
/// </summary>
[NetworkWorldObjectMessage(RemoteAuthority_LocalOwner, ReliableSequenced)]
public sealed class NetworkWorldVaildateObjectMessage : NetworkWorldIdMessage<NetworkWorldVaildateObjectMessage>
{
    public NetworkWorldDynamicBehaviourValidationData validationData;

    protected override float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) => -1;

    protected override void WriteData(BitWriter writer, NetworkTransportConnection connection) =>
        NetworkWorldDynamicBehaviourValidationData.SerializeNetworkWorldDynamicObjectValidationData(writer, validationData);

    protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay) =>
        validationData = NetworkWorldDynamicBehaviourValidationData.DeserializeNetworkWorldDynamicObjectValidationData(reader);
}
