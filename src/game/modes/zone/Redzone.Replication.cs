/*
 * Replicates how far the zone is open. A complete state goes through SerializeNetworkState, and
 * each later change through an UpdateState message. Unless the zone is deactivated, both ways end
 * in TakeState, which checks the state against this arena's sectors before it stores it and
 * refreshes the active ones.
 */
namespace Game;

public sealed partial class Redzone
{
    /// <summary>How far the zone is open.</summary>
    /// <param name="centerIndex">The control point sector in the centre; -1 for none.</param>
    /// <param name="sectorCount">How many sectors around it are open or closing.</param>
    public record struct RedzoneState(int centerIndex, int sectorCount)
    {
        /// <summary>
        /// Both values are written as byte 0. TakeState accepts it as the previous state but not as
        /// the current one.
        /// </summary>
        public static readonly RedzoneState none = new(-1, -1);

        public static void SerializeRedzoneState(BitWriter writer, RedzoneState state)
        {
            WriteIntValue(writer, state.centerIndex);
            WriteIntValue(writer, state.sectorCount);
        }

        public static RedzoneState DeserializeRedzoneState(BitReader reader)
        {
            int centerIndex = ReadIntValue(reader);
            return new(centerIndex, ReadIntValue(reader));
        }

        /// <summary>
        /// Shifted by one so that -1 fits into an unsigned byte: -1 becomes 0, and 4 becomes 5.
        /// Anything below -1 is also read back as -1, and the largest value that fits is 254.
        /// </summary>
        private static void WriteIntValue(BitWriter writer, int value) => writer.Write((byte)Math.Max(value + 1, 0));

        private static int ReadIntValue(BitReader reader) => reader.ReadByte() - 1;
    }

    /// <summary>The state after each change. Clients apply it at once: a sector that closes late would damage tanks unseen.</summary>
    [NetworkWorldObjectMessage(RemoteAuthority_All, ReliableSequenced)]
    public sealed class UpdateState : NetworkWorldIdMessage<UpdateState>
    {
        public RedzoneState currentState;
        public RedzoneState previousState;
        public byte targetCount;
        /// <summary>
        /// Whether the receiver also restarts the clock of the current sector, and does not just
        /// take the state.
        /// </summary>
        public bool resetSectorClock;

        protected override float GetMessagePlaybackDelay(NetworkWorldIdMessageHandler handler) => 0;

        protected override void WriteData(BitWriter writer, NetworkTransportConnection connection)
        {
            RedzoneState.SerializeRedzoneState(writer, currentState);
            RedzoneState.SerializeRedzoneState(writer, previousState);
            writer.Write(targetCount);
            writer.Write(resetSectorClock);
        }

        protected override void ReadData(BitReader reader, NetworkTransportConnection connection, float messageDelay)
        {
            currentState = RedzoneState.DeserializeRedzoneState(reader);
            previousState = RedzoneState.DeserializeRedzoneState(reader);
            targetCount = reader.ReadByte();
            resetSectorClock = reader.ReadBool();
        }
    }

    public override void SerializeNetworkState(BitWriter writer, NetworkTransportConnection connection)
    {
        writer.Write(deactivated);
        RedzoneState.SerializeRedzoneState(writer, _currentState);
        RedzoneState.SerializeRedzoneState(writer, _previousState);
        // Sent as one byte, so the count must not exceed 255.
        writer.Write((byte)_targetSectorCount);
    }

    public override void DeserializeNetworkState(BitReader reader, float messageDelay)
    {
        deactivated = reader.ReadBool();
        RedzoneState currentState = RedzoneState.DeserializeRedzoneState(reader);
        RedzoneState previousState = RedzoneState.DeserializeRedzoneState(reader);
        byte targetCount = reader.ReadByte();
        // Checked only after all fields are read, so that the reader stands behind this object's
        // data in either case.
        if (!deactivated)
        {
            TakeState(currentState, previousState, targetCount);
            return;
        }
        OpenSectors();
        sceneObject.SetActive(false);
    }

    private void OnUpdateStateMessageReceived(UpdateState message, float lateness)
    {
        // The clock restarts only if the state was accepted, and from the time the message was
        // created, not the time it arrived.
        if (TakeState(message.currentState, message.previousState, message.targetCount) && message.resetSectorClock)
            ResetCurrentSectorClock(message.creationTime);
    }

    /// <summary>False, and nothing changes, for a state that does not fit this arena.</summary>
    private bool TakeState(RedzoneState currentState, RedzoneState previousState, byte targetCount)
    {
        // A centre is required now, but the previous state may have none, as before the first
        // change.
        if (currentState.centerIndex < 0 || !FitsArena(currentState) || !FitsArena(previousState))
        {
            Log.Warning($"Ignored A Zone That Does Not Fit The Arena: {currentState}, {previousState}");
            return false;
        }
        _currentState = currentState;
        _previousState = previousState;
        _targetSectorCount = targetCount;
        // Comes after all three assignments, so that it never sees a mixture of old and new state.
        UpdateActiveSectors();
        return true;
    }

    /// <summary>
    /// An index must stay below the length, but a count may equal it. With 3 control point sectors
    /// and 20 sectors, (2, 20) fits, while (3, 20) and (2, 21) do not. Values of -1 pass.
    /// </summary>
    private bool FitsArena(RedzoneState state) => state.centerIndex < controlPointSectors.Length && state.sectorCount <= sectors.Length;
}
