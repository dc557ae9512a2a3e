/*
 * Reads a count on each update and rebuilds the localized text only when it differs from the one
 * last shown; the subclasses supply the count.
 */
using UIDesigner;

namespace Game;

/// <summary>Shows a number of the match in a format.</summary>
public abstract class MatchCountText : TextAttachment, ILocalizedObject
{
    public LocalizedString prefix = new();

    /// <summary>
    /// -1 differs from 0, so a first count of zero is written too.
    /// </summary>
    private int _shown = -1;

    protected abstract int count { get; }

    protected override void OnUpdate()
    {
        if (_shown == count)
            return;
        _shown = count;
        text = TextFormat.Apply(prefix, count);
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
