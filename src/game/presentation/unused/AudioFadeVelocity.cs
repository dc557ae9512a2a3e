using System.Numerics;

namespace Game;

/// <summary>Raises the volume and pitch of a sound with its object's speed. The game does not use it.</summary>
public sealed class AudioFadeVelocity : Component
{
    public AudioSource? audioSource;

    /// <summary>In units per second, from the lowest to the highest volume.</summary>
    public FloatRange velocityRange = new(0, 1);
    public FloatRange volumeRange;
    public FloatRange pitchRange;

    private Vector3 _lastPosition;

    protected override void OnEnable() => _lastPosition = transform.position;

    protected override void OnUpdate()
    {
        if (audioSource == null || Time.deltaTime == 0)
            return;
        var position = transform.position;
        float share = velocityRange.InverseLerp(Vector3.Distance(_lastPosition, position) / Time.deltaTime);
        audioSource.volume = volumeRange.Lerp(share);
        audioSource.pitch = pitchRange.Lerp(share);
        _lastPosition = position;
    }
}
