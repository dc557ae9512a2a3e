/*
 * Runs through the sprite frames once from each activation, as a routine that advances every
 * frame, and then hands the effect back to its recycler.
 */
namespace Game;

/// <summary>Plays a sprite animation once. The game does not use it.</summary>
public sealed class SpriteEffect : Effect
{
    public SpriteRenderer spriteRenderer = null!;
    public SpriteSwapper spriteSwapper = new();

    public override void OnActivate()
    {
        base.OnActivate();
        StartRoutine(PlaySpriteAnimation());
    }

    private Steps PlaySpriteAnimation()
    {
        float duration = spriteSwapper.duration;
        // Five frames at 10 a second end after 0.5 seconds, before the swapper starts over;
        // without frames the duration is 0 and the loop is skipped.
        for (float elapsed = 0; elapsed < duration; elapsed += Time.deltaTime)
        {
            spriteSwapper.Update(spriteRenderer, elapsed);
            yield return Wait.Frame;
        }
        recycler.DeactivateObject(this);
    }
}
