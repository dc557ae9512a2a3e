/*
 * Checks that settings keep working when the profile's folder or its log cannot be written. Each
 * test puts an obstacle into the file system, opens the profile over it and then uses
 * StoredSettings, reading the result from memory in one case and from the file in the other.
 */
using App;

namespace Tests;

public class ProfileTests : EngineTest
{
    [Test]
    public void AFolderThatCannotBeWrittenIsReportedOnceAndSettingsStayInMemory()
    {
        var file = Path.GetTempFileName();
        var warnings = new List<string>();
        void Hear(string text, string stackTrace, LogLevel level) => warnings.Add(text);
        Log.onMessage += Hear;
        try
        {
            // No folder can be made beneath a plain file, so the profile's folder cannot come into
            // being.
            Profile.Open(Path.Combine(file, "profile"), "test.log");
            StoredSettings.Set("Sound", 0);
            StoredSettings.Save();
            StoredSettings.Set("Sound", 1);
            StoredSettings.Save();
        }
        finally
        {
            Log.onMessage -= Hear;
            File.Delete(file);
        }
        // Hear collects messages of every level, so a single entry means that the two saves did
        // not report the failure again.
        Assert.That(warnings, Has.Count.EqualTo(1).And.One.Contains(file));
        Assert.That(StoredSettings.GetInt("Sound"), Is.EqualTo(1));
    }

    /// <summary>On Windows the third game with a profile cannot replace the log that the first still writes.</summary>
    [Test]
    public void SettingsAreStoredAlsoWithoutALogFile()
    {
        var folder = Directory.CreateTempSubdirectory("profile").FullName;
        File.WriteAllText(Path.Combine(folder, "test.log"), "");
        // A folder with this name keeps the existing log from being moved there.
        Directory.CreateDirectory(Path.Combine(folder, "test.log.old"));
        Profile.Open(folder, "test.log");
        StoredSettings.Set("Sound", 1);
        StoredSettings.Save();
        StoredSettings.StopSaving();
        Assert.That(File.ReadAllText(Path.Combine(folder, "settings.json")), Does.Contain("Sound"));
        Directory.Delete(folder, recursive: true);
    }
}
