using System.Globalization;

namespace Rig;

/// <summary>The options of the load test. Each field is a command line option of the same name.</summary>
internal sealed class Settings
{
    public int players = 80;

    /// <summary>Length of the measurement, after all players have joined.</summary>
    public int seconds = 60;

    /// <summary>Latency in milliseconds, one way.</summary>
    public int delay = 65;

    /// <summary>Random extra latency, up to this many milliseconds.</summary>
    public int jitter = 20;

    /// <summary>Packet loss in percent.</summary>
    public int loss = 2;

    /// <summary>The frame rate of the players.</summary>
    public int frames = 60;

    /// <summary>Cogs that each tank collects per second, for stars and abilities.</summary>
    public int cogs = 10;

    /// <summary>1: a host who plays, too. 0: a dedicated server.</summary>
    public int hosted = 1;

    /// <summary>1: a dedicated server of a real backend, which takes up to 64 players. They log in and join with tickets.</summary>
    public int backend;

    /// <summary>Seconds after which one of a backend's players leaves and joins again, until the end. 0: all stay.</summary>
    public int change;

    /// <summary>1: floods the server in several ways, to see that two players notice nothing.</summary>
    public int hostile;

    /// <summary>A host on its usual port admits everybody who connects.</summary>
    public bool needsTickets => hostile == 0 || hosted == 0;

    public static Settings Read(string[] arguments)
    {
        var settings = new Settings();
        for (int i = 0; i + 1 < arguments.Length; i += 2)
        {
            var field = typeof(Settings).GetField(arguments[i].TrimStart('-')) ?? throw new ArgumentException("No option " + arguments[i]);
            field.SetValue(settings, int.Parse(arguments[i + 1], CultureInfo.InvariantCulture));
        }
        if (settings.hostile > 0)
        {
            settings.players = 2;
            settings.loss = 0;
        }
        return settings;
    }

    public string[] Write() =>
        [.. typeof(Settings).GetFields().SelectMany(field => new[] { "--" + field.Name, field.GetValue(this)!.ToString()! })];
}
