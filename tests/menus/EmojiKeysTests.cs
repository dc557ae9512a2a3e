/*
 * Plays the choice of emojis with clicks, then starts the program again on the same profile to
 * show that the choice was stored.
 */
namespace Tests.OfMenus;

public sealed class EmojiKeysTests : JourneyTest
{
    [Test]
    public void ClicksChangeTheEmojisOnTheKeysAlsoForTheNextStart()
    {
        Start();
        Do("click Choice/Guest", "wait 1", "click PlayPage/Emojis", "wait 0.5");
        Do("click OtherEmoji/Click", "wait 0.2");
        Assert.That(ReadKeys(), Is.EqualTo("Smile Thumb Wow Sad Angry Wink"), "in place of the last one");
        // Removes Smile again and leaves five emojis; Wink, pushed out of nothing, stays last.
        Do("click ChosenEmoji/Click", "wait 0.2");
        Assert.That(ReadKeys(), Is.EqualTo("Thumb Wow Sad Angry Wink"));
        Start();
        Do("await PlayPage/Emojis");
        Assert.That(ReadKeys(), Is.EqualTo("Thumb Wow Sad Angry Wink"));
    }

    private string ReadKeys() =>
        player.Run(static () =>
            string.Join(' ', Hub.emojis.selectedEmojis.OfType<Game.Emoji>().Select(static emoji => emoji.settings.name[7..]))
        );
}
