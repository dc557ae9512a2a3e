using System.Numerics;

namespace Game;

/// <summary>
/// Lets players feel their own tank move at once. What the authority has not answered yet is done again in every frame, on
/// top of the last state that it confirmed.
/// </summary>
internal sealed class TankPrediction(PlayerTank tank)
{
    // At 60 frames a second half a second: enough for a message that had to be sent again (see PacketRetransmitter).
    private const int maxOpenInputs = 32;
    private const float visibleDistance = 0.05f;

    /// <summary>Answers in this match that put a tank elsewhere than its owner expected.</summary>
    public static int positionAdjustmentCount;

    /// <summary>Inputs in this match that had to be dropped because too many were open.</summary>
    public static int droppedInputCount;

    private readonly CachedInputStack _inputs = new(maxOpenInputs);
    private readonly Vector2[] _expectedPositions = new Vector2[maxOpenInputs]; // after each input, when it was last done
    private int _answers; // since then
    private Vector2 _remotePosition;
    private Vector2 _remoteVelocity;
    private Quaternion _remoteRotation;

    public void Clear() => _inputs.Clear();

    /// <summary>Starts from where the tank is now, at rest.</summary>
    public void Reset()
    {
        _remotePosition = tank.localPosition;
        _remoteRotation = tank.transform.rotation;
        _remoteVelocity = default;
    }

    /// <summary>False while too much is open: the input is dropped, and the tank waits.</summary>
    public bool Add(CompressedInput input)
    {
        if (_inputs.full)
        {
            droppedInputCount++;
            return false;
        }
        _inputs.Add(input);
        return true;
    }

    /// <summary>Only the newest input may fire: the others did so in their own frames.</summary>
    public void Replay()
    {
        tank.ResetToRemoteState(_remotePosition, _remoteRotation, _remoteVelocity);
        for (int i = 0; i < _inputs.inputs; i++)
        {
            tank.ProcessTankInput(_inputs[i], replay: i < _inputs.inputs - 1);
            _expectedPositions[i] = tank.localPosition;
        }
        _answers = 0;
    }

    /// <summary>Each answer belongs to the oldest open input.</summary>
    public void OnAnswered(TankComponents.UpdateRemoteStateMessage answer)
    {
        _remotePosition = answer.position;
        _remoteRotation = answer.rotation;
        _remoteVelocity = answer.velocity;
        if (_inputs.inputs == 0)
            return;
        _inputs.AcknowledgeFirstInput();
        if (Vector2.Distance(_expectedPositions[_answers++], answer.position) > visibleDistance)
            positionAdjustmentCount++;
    }
}
