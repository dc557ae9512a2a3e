/*
 * Checks when an audio source counts as playing, using only game time advanced by frames. Each
 * test configures the fresh one-second source from MakeSource, and MeasurePlaying runs frames
 * until the sound has ended.
 */
namespace Tests.OfEngine;

/// <summary>Audio sources keep their playback time without a sound device, as on a server.</summary>
public sealed class AudioSourceTests : EngineTest
{
    private AudioSource _source = null!;

    [SetUp]
    public void MakeSource()
    {
        _source = new SceneObject("Radio").AddComponent<AudioSource>();
        _source.clip = new() { length = 1 };
    }

    /// <summary>
    /// The expected time is the delay plus the clip length divided by the pitch, so pitch 2 gives
    /// 0.5 and a delay of 0.5 gives 1.5.
    /// </summary>
    [TestCase(1, 0, 1)]
    [TestCase(2, 0, 0.5)]
    [TestCase(0.5f, 0, 2)]
    [TestCase(1, 0.5f, 1.5)]
    public void ASoundLastsAsLongAsItsClip(float pitch, float delay, double seconds)
    {
        _source.pitch = pitch;
        _source.Play(delay);
        Assert.That(MeasurePlaying(), Is.EqualTo(seconds).Within(0.02));
    }

    [Test]
    public void APitchChangeKeepsThePlaybackPosition()
    {
        _source.Play();
        RunFrames(32);
        _source.pitch = 0.25f;
        // The remaining 0.5 seconds of the clip take 0.5 / 0.25 = 2 seconds.
        Assert.That(MeasurePlaying(), Is.EqualTo(2).Within(0.05), "half of it, at a quarter of the pace");
    }

    [Test]
    public void ALoopEndsOnlyWhenStoppedOrDeactivated()
    {
        _source.loop = true;
        _source.Play();
        RunFrames(200);
        Assert.That(_source.isPlaying);
        _source.sceneObject.SetActive(false);
        Assert.That(_source.isPlaying, Is.False);
        _source.sceneObject.SetActive(true);
        Assert.That(_source.isPlaying, Is.False, "unless it plays whenever it appears");
        _source.playOnCreate = true;
        // Playback set by playOnCreate also begins when the component is enabled again, not only
        // at creation.
        _source.enabled = false;
        _source.enabled = true;
        Assert.That(_source.isPlaying);
        _source.Stop();
        Assert.That(_source.isPlaying, Is.False);
    }

    /// <summary>
    /// Counts in whole frames, so the callers allow a tolerance. The source must not loop, or this
    /// would not return.
    /// </summary>
    private double MeasurePlaying()
    {
        double start = Time.time;
        while (_source.isPlaying)
            RunFrames();
        return Time.time - start;
    }
}
