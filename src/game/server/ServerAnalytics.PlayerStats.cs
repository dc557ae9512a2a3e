/*
 * Accumulates one player's score and connection quality in memory. ServerAnalytics creates an
 * instance when the player is added, counts and samples into it during play, and reads it once
 * when the player is removed.
 */
namespace Game;

public sealed partial class ServerAnalytics
{
    /// <summary>How one player fared, for the event "Player_Left".</summary>
    private sealed class PlayerStats
    {
        public int kills;

        /// <summary>Counted with the kills; nothing resets it yet.</summary>
        public int killsThisLife;
        public int deaths;
        public int suicides;
        public readonly double startTime = Time.time;
        public int maxPing { get; private set; } // milliseconds
        public int totalPacketLoss { get; private set; }
        public int packetLossPercentage { get; private set; }

        private int _pingSamples;
        private int _totalPing;

        /// <summary>-1 without a sample.</summary>
        public int averagePing => _pingSamples > 0 ? _totalPing / _pingSamples : -1;

        public void AddSample(NetworkTransportConnection connection)
        {
            _pingSamples++;
            // Grows together with the sample count, so pings of 40 and 61 average to 101 / 2 = 50
            // in whole milliseconds.
            _totalPing += connection.ping;
            maxPing = Math.Max(maxPing, connection.ping);
            // Overwritten, not summed: the last sample is what gets reported.
            totalPacketLoss = connection.lostPackets;
            packetLossPercentage = connection.packetLossPercentage;
        }
    }
}
