namespace Game;

/// <summary>Plays a sprite animation without end. Copies run out of step. The game does not use it.</summary>
public sealed class SpriteAnimation : Component
{
    public SpriteSwapper spriteSwapper = new();

    private SpriteRenderer _renderer = null!;
    private float _randomOffset;

    protected override void OnCreate()
    {
        _renderer = GetComponent<SpriteRenderer>()!;
        _randomOffset = Random.Value();
    }

    protected override void OnUpdate() => spriteSwapper.Update(_renderer, (float)Time.time + _randomOffset);
}

/// <summary>Shows itself for one run of a sprite animation. The game does not use it.</summary>
public sealed class SpriteSequence : Component
{
    public SpriteSwapper spriteSwapper = new();

    private SpriteRenderer _renderer = null!;

    public void Play()
    {
        StopRoutines();
        spriteSwapper.Reset(_renderer);
        sceneObject.SetActive(true);
        StartRoutine(PlayOnce());
    }

    protected override void OnCreate()
    {
        _renderer = GetComponent<SpriteRenderer>()!;
        sceneObject.SetActive(false);
    }

    private Steps PlayOnce()
    {
        for (float time = 0; time < spriteSwapper.duration; time += Time.deltaTime)
        {
            spriteSwapper.Update(_renderer, time);
            yield return Wait.Frame;
        }
        sceneObject.SetActive(false);
    }
}
