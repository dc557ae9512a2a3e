using System.Numerics;
using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>For particles in world space: remembers where each was emitted while their system moves on.</summary>
internal sealed class WorldSpaceParticles
{
    private readonly List<(EmittedParticle emitted, Matrix4x4 place)> _living = [];
    private Matrix4x4 _lastPlace;
    private double _known = double.NegativeInfinity;

    public ReadOnlySpan<(EmittedParticle emitted, Matrix4x4 place)> living => CollectionsMarshal.AsSpan(_living);

    /// <summary>Adds the particles emitted since the last frame, spread along the system's movement since then.</summary>
    public void Follow(ParticleSystem system, List<EmittedParticle> buffer)
    {
        double now = Time.time;
        if (now == _known)
            return;
        var place = system.transform.worldMatrix;
        if (system.startTime > _known)
        {
            _known = system.startTime - 0.001;
            _lastPlace = place;
        }
        _oldest = now - system.lifetime.max;
        _living.RemoveAll(static entry => entry.emitted.time < _oldest);
        buffer.Clear();
        ParticleEmission.List(system, Math.Max(_known, _oldest), now, buffer);
        foreach (var emitted in buffer)
        {
            var at = place;
            at.Translation = Vector3.Lerp(_lastPlace.Translation, place.Translation, (float)((emitted.time - _known) / (now - _known)));
            _living.Add((emitted, at));
        }
        _known = now;
        _lastPlace = place;
    }

    // Static, so that the lambda above captures nothing. Only one thread draws.
    private static double _oldest;
}
