/*
 * Checks the values that user settings start with, and that setting the sound stores, announces
 * and applies it.
 */
using Game;

namespace Tests.OfMenus;

public class UserSettingsTests : EngineTest
{
    [Test]
    public void DefaultSettingsHaveSoundAndALowFrameRate()
    {
        UserSettings.Initialize();
        Assert.That(
            (UserSettings.music, UserSettings.sound, UserSettings.showJoysticks, UserSettings.highFPS),
            Is.EqualTo((true, true, true, false))
        );
        Assert.That((AudioListener.volume, Device.frameRate), Is.EqualTo((1f, 30)));
    }

    [Test]
    public void OnlyAChangedSettingIsStoredAndNotified()
    {
        var told = new List<bool>();
        UserSettings.onSoundChanged += told.Add;
        UserSettings.sound = false;
        AudioListener.volume = 1; // changed by other code meanwhile
        // Setting the same value again must silence the listener once more, though it adds no
        // second entry to told.
        UserSettings.sound = false;
        UserSettings.onSoundChanged -= told.Add;
        Assert.That((told, StoredSettings.GetInt("Sound", 1), AudioListener.volume), Is.EqualTo((new List<bool> { false }, 0, 0f)));
        // The setting is static and outlasts this method, so it is turned back on.
        UserSettings.sound = true;
    }
}
