/*
 * Checks sounds that play without an object of their own, and an engine sound that follows speed.
 * The first test plays one clip several times, changes the scene and then looks at which
 * AudioSource objects exist and which are enabled. The second moves an object by a known way in
 * one frame.
 */
using Game;

namespace Tests.OfPresentation;

public class GlobalAudioTests : EngineTest
{
    private readonly GlobalAudioSource _click = new()
    {
        clip = new AudioClip { length = 0.5f },
        pitchRange = new(0.9f, 1.1f),
    };

    [Test]
    public void OneShotSoundsOverlapSurviveSceneLoadsAndReuseTheirSources()
    {
        // Makes the scene known, so that Load finds it by name.
        TestSheets.ReadCorrect("scene Next");
        for (int i = 0; i < 3; i++)
            _click.Play();
        Scenes.Load("Next");
        RunFrames();
        var sources = FindSources();
        Assert.That(sources.Count(source => source.isPlaying), Is.EqualTo(3));
        Assert.That(sources.Select(source => source.pitch), Is.Unique.And.All.InRange(0.9f, 1.1f));

        // Long enough for the clip of 0.5 s, even at the lowest pitch. The next sound must then
        // take the first idle source and add none.
        RunFrames(50);
        _click.Play();
        Assert.That(FindSources(), Is.EqualTo(sources).AsCollection);
        Assert.That(sources.Select(source => source.enabled), Is.EqualTo(new[] { true, false, false }));
    }

    [Test]
    public void FasterObjectsSoundLouderAndHigher()
    {
        var engine = new SceneObject("Engine").AddComponent<AudioFadeVelocity>();
        engine.audioSource = engine.sceneObject.AddComponent<AudioSource>();
        engine.volumeRange = new(0, 0.8f);
        engine.pitchRange = new(1, 2);
        // Gives the component a first position to measure from. The step after it is half a unit
        // per second at 64 frames a second and lands in the middle of both ranges.
        RunFrames();
        engine.transform.position += new System.Numerics.Vector3(0.5f / 64, 0, 0);
        RunFrames();
        Assert.That((engine.audioSource.volume, engine.audioSource.pitch), Is.EqualTo((0.4f, 1.5f)).Within(0.001f));
    }

    private static List<AudioSource> FindSources()
    {
        var found = new List<AudioSource>();
        Scenes.FindAll(found, inactive: true);
        return found;
    }
}
