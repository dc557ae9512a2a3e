/*
 * Switches a started game to German before the guest login and checks that the news title on the
 * play page is German.
 */
using Game;

namespace Tests.OfMenus;

public sealed class NewsTests : JourneyTest
{
    [Test]
    public void NewsComeInThePlayersLanguage()
    {
        Start();
        player.Run(static () =>
        {
            Localization.instance!.currentLanguage = LanguageCode.DE;
        });
        Do("click Choice/Guest", "await PlayPage/News");
        Assert.That(GetText("PlayPage/News/Band/Title"), Is.EqualTo("Aufziehen und losrollen"));
    }
}
