/*
 * Times the bit packing by writing one message of 80 tanks and reading the same message back.
 * WriteTanks and ReadTanks share a static writer and reader and have to agree on order and width
 * of every field, because the reader is told both by its caller. Whoever changes one must change
 * the other, and the number of fields with them.
 */
using System.Numerics;
using Utilities.Networking;

namespace Bench;

/// <summary>
/// Measures writing and reading the fields that a client gets for each tank that has moved and been hit: object id, number of
/// messages, position, angles, health and shields.
/// </summary>
internal static class BitsBench
{
    /// <summary>
    /// Counts the writes for one tank in WriteTanks, flags included and a vector as one. The times
    /// per field are divided by it.
    /// </summary>
    private const int fieldsOfTank = 17;
    private const int tanksInMessage = 80;
    private const float range = 24;

    private static readonly BitWriter _writer = new(4096);
    private static readonly BitReader _reader = new(4096);
    private static float _sum; // keeps the compiler from optimising the reads away

    public static void Run()
    {
        const int fields = fieldsOfTank * tanksInMessage;
        // Fills the writer once, so that the next line can derive the bits per tank from it.
        WriteTanks();
        Console.WriteLine($"  {fieldsOfTank} fields and {_writer.bitIndex / tanksInMessage} bits a tank");
        Measurement.PrintEach("write a field", fields, WriteTanks);
        // The reader gets the bytes of the last write, so this has to follow the writing.
        _reader.SetBuffer(_writer.buffer, _writer.byteCount);
        Measurement.PrintEach("read a field", fields, ReadTanks);
        GC.KeepAlive(_sum);
    }

    private static void WriteTanks()
    {
        // Starts at the first bit again; otherwise each repetition would append to the one before.
        _writer.Clear();
        for (int tank = 0; tank < tanksInMessage; tank++)
        {
            // Ids run from 1 to 80, well within the 4095 that 12 bits can hold.
            _writer.Write(tank + 1, 12, writeSign: false);
            _writer.Write(3, 8, writeSign: false);

            _writer.Write(true);
            _writer.Write(new Vector2(tank, -tank), range, 12);
            _writer.WriteRotation(tank * 3, 9, writeSign: false);
            _writer.WriteRotation(tank * 4, 9, writeSign: false);
            _writer.Write(new Vector2(3, tank), 100, 9, 10);

            _writer.Write(false);
            _writer.Write(true);
            // Runs from 800 down to 721, which fits into 10 bits without a sign.
            _writer.Write(800 - tank, 10, writeSign: false);
            _writer.Write((byte)tank);

            _writer.Write(false);
            _writer.Write(true);
            _writer.Write((byte)(100 - tank));
            _writer.Write((byte)0);
            _writer.Write(0.5f, 2, 7, writeSign: false);
            _writer.Write((ushort)5000);
        }
    }

    private static void ReadTanks()
    {
        _reader.Clear();
        for (int tank = 0; tank < tanksInMessage; tank++)
        {
            // Operands are evaluated from left to right, so the id is read before the number of
            // messages, as they were written.
            int sum = _reader.ReadInt(12, readSign: false) + _reader.ReadInt(8, readSign: false);

            bool moved = _reader.ReadBool();
            Vector2 place = _reader.ReadVector2(range, 12);
            float angles = _reader.ReadRotation(9, readSign: false) + _reader.ReadRotation(9, readSign: false);
            place += _reader.ReadDirection(100, 9, 10);

            // The single bar reads both flags in any case. With a double bar, a first flag that is
            // true would leave the second unread and shift all later fields.
            bool hit = _reader.ReadBool() | _reader.ReadBool();
            sum += _reader.ReadInt(10, readSign: false) + _reader.ReadByte();

            hit |= _reader.ReadBool() | _reader.ReadBool();
            sum += _reader.ReadByte() + _reader.ReadByte();
            float time = _reader.ReadFloat(2, 7, readSign: false);
            sum += _reader.ReadUShort();
            // Each value read goes into the sum, so none of the reads is without effect.
            _sum += sum + angles + time + place.X + place.Y + (moved && hit ? 1 : 0);
        }
    }
}
