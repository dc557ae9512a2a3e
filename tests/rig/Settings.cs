using System.Globalization;

namespace Rig;

/// <summary>What a run of the rig is like. Each value is an option of the same name.</summary>
internal sealed class Settings
{
    public int players = 80;

    /// <summary>How long it measures, after everybody has come.</summary>
    public int seconds = 60;

    /// <summary>Milliseconds one way, and up to how many more.</summary>
    public int delay = 65;
    public int jitter = 20;

    /// <summary>Percent of the datagrams.</summary>
    public int loss = 2;

    /// <summary>Frames a second of each player.</summary>
    public int frames = 60;

    /// <summary>1: a host, who plays too, as in a local network. 0: a dedicated server.</summary>
    public int hosted = 1;

    public static Settings Read(string[] arguments)
    {
        var settings = new Settings();
        for (int i = 0; i + 1 < arguments.Length; i += 2)
        {
            var field = typeof(Settings).GetField(arguments[i].TrimStart('-')) ?? throw new ArgumentException("No option " + arguments[i]);
            field.SetValue(settings, int.Parse(arguments[i + 1], CultureInfo.InvariantCulture));
        }
        return settings;
    }

    public string[] Write() =>
        [.. typeof(Settings).GetFields().SelectMany(field => new[] { "--" + field.Name, field.GetValue(this)!.ToString()! })];
}
