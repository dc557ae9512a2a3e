using System.Numerics;

namespace Game;

/// <summary>
/// Client-side prediction and reconciliation: the owner's tank moves at once, without waiting for the server. Each frame starts
/// from the last state that the authority confirmed and replays all unacknowledged inputs.
/// </summary>
internal sealed class TankPrediction(PlayerTank tank)
{
    // Half a second at 60 frames per second, enough for a lost message to be retransmitted (see PacketRetransmitter).
    private const int maxOpenInputs = 32;
    private const float visibleDistance = 0.05f;

    /// <summary>Mispredictions in this match: the authority's state differed visibly from the predicted one.</summary>
    public static int positionAdjustmentCount;

    /// <summary>The largest of them, in units.</summary>
    public static float largestPositionAdjustment;

    /// <summary>Inputs dropped in this match because too many were unacknowledged.</summary>
    public static int droppedInputCount;

    private readonly CachedInputStack _inputs = new(maxOpenInputs);
    private readonly Vector2[] _expectedPositions = new Vector2[maxOpenInputs]; // after each input, from the last replay
    private readonly InputClock _clock = new();
    private NetworkTime _answeredInputTime; // when the last acknowledged input was made
    private int _answers; // acknowledgements since the last replay
    private Vector2 _remotePosition;
    private Vector2 _remoteVelocity;
    private Quaternion _remoteRotation;

    public void Clear() => _inputs.Clear();

    /// <summary>Uses the tank's current position as the confirmed state, at rest.</summary>
    public void Reset()
    {
        _remotePosition = tank.localPosition;
        _remoteRotation = tank.transform.rotation;
        _remoteVelocity = default;
    }

    /// <summary>Returns false if too many inputs are unacknowledged. The input is dropped and the tank does not move.</summary>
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

    /// <summary>Only the newest input may fire; the older ones fired when they were new.</summary>
    public void Replay()
    {
        tank.ResetToRemoteState(_remotePosition, _remoteRotation, _remoteVelocity);
        for (int i = 0; i < _inputs.inputs; i++)
        {
            var time = _clock.Predict(_inputs[i].creationTime - _answeredInputTime);
            tank.ProcessTankInput(_inputs[i], time, replay: i < _inputs.inputs - 1);
            _expectedPositions[i] = tank.localPosition;
        }
        _answers = 0;
    }

    /// <summary>Acknowledgements arrive in order, so each belongs to the oldest unacknowledged input.</summary>
    public void OnAnswered(TankComponents.UpdateRemoteStateMessage answer)
    {
        _remotePosition = answer.position;
        _remoteRotation = answer.rotation;
        _remoteVelocity = answer.velocity;
        if (_inputs.inputs == 0)
            return;
        _clock.Advance(_inputs[0].GetDeltaTime(), answer.creationTime);
        _answeredInputTime = _inputs[0].creationTime;
        _inputs.AcknowledgeFirstInput();
        float distance = Vector2.Distance(_expectedPositions[_answers++], answer.position);
        if (distance <= visibleDistance)
            return;
        positionAdjustmentCount++;
        largestPositionAdjustment = MathF.Max(largestPositionAdjustment, distance);
    }
}
