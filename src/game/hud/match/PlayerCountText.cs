using System.Globalization;
using UIDesigner;

namespace Game;

/// <summary>Shows a number of the match in a format.</summary>
public abstract class MatchCountText : TextAttachment, ILocalizedObject
{
    public LocalizedString prefix = new();

    private int _shown = -1;

    protected abstract int count { get; }

    public void LogTerms(IDictionary<string, string> terms) => prefix.LogKey(terms);

    protected override void OnUpdate()
    {
        if (_shown == count)
            return;
        _shown = count;
        text = string.Format(CultureInfo.CurrentCulture, prefix.text, count);
    }
}

public sealed class PlayerCountText : MatchCountText
{
    protected override int count => PlayerCount.players;
}

public sealed class TeamCountText : MatchCountText
{
    protected override int count => PlayerCount.teams;
}
