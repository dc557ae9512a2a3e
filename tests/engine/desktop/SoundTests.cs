using Desktop;
using Engine.Sounds;

namespace Tests.DesktopWindow;

/// <summary>The mixed output and the synthesised sounds, without a sound device.</summary>
public sealed class SoundTests : EngineTest
{
    private const string beep = "asset Beep : Sound room=0 parts=[Tone{pitch=441 hold=0.5}]";

    private Mixer _mixer = null!;
    private AudioSource _source = null!;

    [SetUp]
    public void OpenSound()
    {
        _mixer = new();
        var output = new SoundOutput(_mixer);
        Platform.sound = output;
        new SceneObject("Ear").AddComponent<AudioListener>();
        _source = new SceneObject("Radio").AddComponent<AudioSource>();
        _source.clip = TestSheets.ReadCorrect(beep).Load<AudioClip>("Beep");
        output.library.Get(_source.clip!).Wait();
    }

    [TearDown]
    public void CloseSound()
    {
        Platform.sound = null;
        AudioListener.volume = 1;
    }

    [Test]
    public void SoundsPanToTheirSideAndFadeWithDistance()
    {
        var flat = Hear(atX: 20, spatialBlend: 0);
        var right = Hear(atX: 20, spatialBlend: 1);
        var farther = Hear(atX: 35, spatialBlend: 1);
        Assert.Multiple(() =>
        {
            Assert.That(flat.left, Is.EqualTo(flat.right).Within(0.001));
            Assert.That(right.right, Is.GreaterThan(1.5 * right.left).And.LessThan(flat.right));
            Assert.That(farther.right, Is.LessThan(0.6 * right.right).And.GreaterThan(0));
            Assert.That(Hear(atX: 100, spatialBlend: 1).right, Is.Zero);
        });
    }

    [Test]
    public void VolumesMultiply()
    {
        double loud = Hear().left;
        _source.volume = 0.5f;
        _source.outputGroup = new() { volume = 0.5f };
        AudioListener.volume = 0.5f;
        Assert.That(Hear().left, Is.EqualTo(loud / 8).Within(0.001));
    }

    [TestCase(false, false), TestCase(true, true)]
    public void ASilentSourceKeepsPlaying(bool loop, bool heardAfterItsLength)
    {
        _source.loop = loop;
        _source.volume = 0;
        _source.Play();
        Assert.That(Mix(_source.clip!.length - 0.2), Is.EqualTo((0.0, 0.0)));
        _source.volume = 1;
        Assert.That(Mix(0.25).left, Is.GreaterThan(0));
        Assert.That(Mix(0.2).left > 0, Is.EqualTo(heardAfterItsLength));
    }

    [Test]
    public void SourcesOfOneObjectMixAndKeptOnesSurviveSceneLoads()
    {
        var second = _source.sceneObject.AddComponent<AudioSource>();
        second.clip = _source.clip;
        _source.Play();
        second.Play(0.2f);
        double one = Mix(0.1).left;
        Mix(0.15);
        Assert.That(Mix(0.1).left, Is.GreaterThan(one * 1.2).Or.LessThan(one * 0.8), "the second one joins in when its time has come");

        TestSheets.ReadCorrect("scene Next\n  Thing\n");
        Scenes.Keep(_source.sceneObject);
        Scenes.Load("Next");
        Assert.That(Mix(0.1).left, Is.GreaterThan(0));
        second.Stop();
        _source.Stop();
        Mix(0.02);
        Assert.That(Mix(0.1), Is.EqualTo((0.0, 0.0)));
    }

    [Test]
    public void TheShippedSoundsAreAudibleAndNeverClip()
    {
        Resources.Open(ContentFolder.path, typeof(Game.Tweening).Assembly);
        Assert.Multiple(() =>
        {
            foreach (var clip in Resources.LoadAll<AudioClip>())
            {
                var recording = clip.Record()!;
                int peak = recording.samples.Max(static sample => Math.Abs((int)sample));
                Assert.That(peak, Is.InRange(2000, 32000), clip.name + ": heard, and not cut off");
                Assert.That(
                    (double)recording.count / Recording.rate,
                    Is.EqualTo(clip.length).Within(0.001),
                    clip.name + ": as long as a server believes"
                );
                if (clip is Tune tune)
                    CheckBars(tune);
                else
                    Assert.That(Math.Abs((int)recording.samples[^1]), Is.LessThan(200), clip.name + ": ends without a click");
            }
        });
    }

    [Test]
    public void TheOwnTankIsHeardAmongFortyAndNothingDistorts()
    {
        (_source.spatialBlend, _source.loop) = (1, true); // what loops keeps its exact pitch
        _source.Play();
        double alone = FindBeep(MixSamples(0.2));
        _source.Stop();
        for (int i = 1; i < 40; i++)
        {
            var other = new SceneObject("Other").AddComponent<AudioSource>();
            other.transform.position = new(0, i % 2 == 0 ? 9 : -9, 0);
            (other.clip, other.spatialBlend, other.loop, other.pitch) = (_source.clip, 1, true, 1.1f + i * 0.05f);
            other.Play();
        }
        MixSamples(0.1);
        _source.Play();
        var mix = MixSamples(0.2);
        Assert.That(mix.Max(MathF.Abs), Is.LessThan(0.7f));
        Assert.That(FindBeep(mix) / alone, Is.EqualTo(1).Within(0.1));
    }

    /// <summary>The strength of 441 hertz, which have 100 samples to a wave.</summary>
    private static double FindBeep(float[] mix)
    {
        var sum = default(System.Numerics.Complex);
        for (int i = 0; i < mix.Length; i += 2)
            sum += mix[i] * System.Numerics.Complex.Exp(new(0, Math.Tau * (i / 2) / 100));
        return sum.Magnitude;
    }

    private static void CheckBars(Tune tune)
    {
        foreach (var voice in tune.voices)
        foreach (var (part, notes) in voice.notes)
            Assert.That(notes.bars, Is.EqualTo(tune.CountBars(part)), $"{tune.name}: bars of {voice.instrument.name} in {part}");
    }

    [Test]
    public void MelodiesAreParsedIntoTimedNotes()
    {
        var content = TestSheets.ReadCorrect(
            """
            asset Horn : Instrument  parts=[Tone{pitch=1}]
            asset Song : Tune  tempo=60  beats=4  order=[A]  voices=[{instrument=Horn notes={A="a4 - c5+e5! . | % | x"}}]
            """
        );
        var song = content.Load<Tune>("Song")!;
        var notes = song.voices[0].notes["A"].notes;
        Assert.That(song.length, Is.EqualTo(12));
        Assert.That(
            notes.Select(static note => (note.start, note.length, (int)MathF.Round(note.hertz))),
            Is.EqualTo(
                new[]
                {
                    (0, 0.5f, 440),
                    (0.5f, 0.25f, 523),
                    (0.5f, 0.25f, 659),
                    (1, 0.5f, 440),
                    (1.5f, 0.25f, 523),
                    (1.5f, 0.25f, 659),
                    (2, 1, 1),
                }
            )
        );
        Assert.That(
            TestSheets.Read("asset Song : Tune voices=[{notes={A=\"a4 h4\"}}]").errors.ToList()[0].text,
            Does.Contain("'h4' is no note, in bar 1")
        );
    }

    private (double left, double right) Hear(float atX = 0, float spatialBlend = 0)
    {
        _source.transform.position = new(atX, 0, 0);
        _source.spatialBlend = spatialBlend;
        _source.Play();
        var heard = Mix(0.2);
        _source.Stop();
        Mix(0.05);
        return heard;
    }

    /// <summary>Runs the game and the mixer, and returns the loudness of each stereo channel.</summary>
    private (double left, double right) Mix(double seconds)
    {
        var mix = MixSamples(seconds);
        double Measure(int side) => Math.Sqrt(mix.Where((_, index) => index % 2 == side).Average(static sample => (double)sample * sample));
        return (Measure(0), Measure(1));
    }

    private float[] MixSamples(double seconds)
    {
        RunFrames(1, seconds);
        var mix = new float[(int)(seconds * Recording.rate) * 2];
        _mixer.Mix(mix);
        return mix;
    }
}
