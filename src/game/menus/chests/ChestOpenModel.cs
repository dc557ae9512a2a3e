namespace Game;

/// <summary>A chest that opens: its lid, its glow and sparks, and its sound.</summary>
public sealed class ChestOpenModel : Component
{
    public ChestOpenModelLid lid = null!;
    public ParticleSystem[] openParticles = [];
    public AudioSource? openAudioSource;

    /// <summary>Seconds until the cards may come out.</summary>
    public float openCallbackDelay;

    public void Open(Action? callback)
    {
        lid.Open();
        foreach (var particles in openParticles)
        {
            particles.Stop();
            particles.Play();
        }
        openAudioSource.OrNull()?.Play();
        StartRoutine(CallBack(callback));
    }

    private Steps CallBack(Action? callback)
    {
        yield return Wait.Seconds(openCallbackDelay);
        callback?.Invoke();
    }
}
