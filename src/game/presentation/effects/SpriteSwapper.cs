namespace Game;

/// <summary>Pictures that follow each other like a film, again and again.</summary>
public sealed class SpriteSwapper
{
    public Sprite[] frames = [];

    /// <summary>In a second.</summary>
    public int frameRate = 1;

    /// <summary>In seconds, once through.</summary>
    public float duration => 1f / frameRate * frames.Length;

    /// <param name="time">Seconds since the first picture.</param>
    public void Update(SpriteRenderer renderer, float time) => Show(renderer, frames[(int)(frameRate * time) % frames.Length]);

    public void Reset(SpriteRenderer renderer) => Show(renderer, frames[0]);

    private static void Show(SpriteRenderer renderer, Sprite frame)
    {
        if (renderer.sprite != frame)
            renderer.sprite = frame;
    }
}
