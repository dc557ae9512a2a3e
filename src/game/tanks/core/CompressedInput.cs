using System.Numerics;

namespace Game;

/// <summary>
/// The player's input for one simulation step, quantised for the network. The owner's prediction uses the quantised values too, so
/// that client and server get the same result.
/// </summary>
public struct CompressedInput : IEquatable<CompressedInput>
{
    public const int moveRotationBits = 9;
    public const int aimRotationBits = 9;
    public const int deltaTimeBits = 10;

    /// <summary>In seconds.</summary>
    public const float shortestStep = 0.001f;

    private const int longestStepMS = 127;

    private readonly uint _moveRotation;
    private readonly bool _moveInput;
    private readonly uint _aimRotation;
    private readonly bool _aimInput;
    private readonly bool _firingInput;
    private int _deltaTime; // milliseconds

    // What each peer notes for itself. It is not sent.
    private Vector2 _floorMovement; // of the conveyor belts under the tank

    /// <summary>When the owner made it.</summary>
    public NetworkTime creationTime;

    /// <param name="floorMovement">Velocity of the floor under the tank.</param>
    /// <param name="deltaTime">Seconds.</param>
    public CompressedInput(Vector2 move, Vector2 aim, Vector2 floorMovement, bool firing, float deltaTime)
    {
        _moveInput = move.LengthSquared() > 0;
        if (_moveInput)
            _moveRotation = BitPacker.GetUIntRotationForVector2(move, moveRotationBits);
        _aimInput = aim.LengthSquared() > 0;
        if (_aimInput)
            _aimRotation = BitPacker.GetUIntRotationForVector2(aim, aimRotationBits);
        _firingInput = firing;
        _deltaTime = Math.Clamp(Maths.RoundToInt(deltaTime * 1000), 0, longestStepMS);
        _floorMovement = floorMovement;
    }

    public CompressedInput(BitReader reader)
    {
        _moveInput = reader.ReadBool();
        if (_moveInput)
            _moveRotation = reader.ReadUInt(moveRotationBits);
        _aimInput = reader.ReadBool();
        if (_aimInput)
            _aimRotation = reader.ReadUInt(aimRotationBits);
        _firingInput = reader.ReadBool();
        _deltaTime = Math.Min(reader.ReadInt(deltaTimeBits, readSign: false), longestStepMS);
    }

    public readonly void Write(BitWriter writer)
    {
        writer.Write(_moveInput);
        if (_moveInput)
            writer.Write(_moveRotation, moveRotationBits);
        writer.Write(_aimInput);
        if (_aimInput)
            writer.Write(_aimRotation, aimRotationBits);
        writer.Write(_firingInput);
        writer.Write(_deltaTime, deltaTimeBits, writeSign: false);
    }

    public readonly Vector2 GetMoveInput() =>
        _moveInput ? BitPacker.GetNormalizedVector2ForRotation(_moveRotation, moveRotationBits) : Vector2.Zero;

    public readonly Vector2 GetAimInput() =>
        _aimInput ? BitPacker.GetNormalizedVector2ForRotation(_aimRotation, aimRotationBits) : Vector2.Zero;

    public readonly bool GetFiringInput() => _firingInput;

    public readonly int GetDeltaTimeMS() => _deltaTime;

    public readonly float GetDeltaTime() => _deltaTime * 0.001f;

    public void LimitDeltaTime(int milliseconds) => _deltaTime = Math.Min(_deltaTime, milliseconds);

    /// <summary>Distance that the floor carries the tank in this step.</summary>
    public readonly Vector2 GetFloorMovement() => _floorMovement * GetDeltaTime();

    public void SetFloorMovement(Vector2 velocity) => _floorMovement = velocity;

    /// <summary>Compares the input only, not its duration.</summary>
    public readonly bool Equals(CompressedInput other) =>
        (_moveRotation, _moveInput, _aimRotation, _aimInput, _firingInput)
        == (other._moveRotation, other._moveInput, other._aimRotation, other._aimInput, other._firingInput);

    public override readonly bool Equals(object? other) => other is CompressedInput input && Equals(input);

    public override readonly int GetHashCode() => HashCode.Combine(_moveRotation, _moveInput, _aimRotation, _aimInput, _firingInput);

    public static bool operator ==(CompressedInput left, CompressedInput right) => left.Equals(right);

    public static bool operator !=(CompressedInput left, CompressedInput right) => !left.Equals(right);
}
