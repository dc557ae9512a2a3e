namespace Game;

/// <summary>A looping sprite animation. Without frames it shows nothing.</summary>
public sealed class SpriteSwapper
{
    public Sprite[] frames = [];

    /// <summary>Frames per second.</summary>
    public int frameRate = 1;

    /// <summary>Seconds for one cycle.</summary>
    public float duration => 1f / frameRate * frames.Length;

    /// <param name="time">Seconds since the start.</param>
    public void Update(SpriteRenderer renderer, float time) =>
        Show(renderer, frames.Length == 0 ? null : frames[(int)(frameRate * time) % frames.Length]);

    public void Reset(SpriteRenderer renderer) => Show(renderer, frames.Length == 0 ? null : frames[0]);

    private static void Show(SpriteRenderer renderer, Sprite? frame)
    {
        if (renderer.sprite != frame)
            renderer.sprite = frame;
    }
}
