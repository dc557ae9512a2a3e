using System.Globalization;
using System.Text.RegularExpressions;

namespace Game;

/// <summary>
/// Translates messages of the network and of servers, which are in English. Their keys are the messages with underscores for spaces. A key
/// may have places for parts that change, such as The_backend_at_{0}_does_not_answer. What the backend tells players is in its PlayerMessages.
/// </summary>
internal static partial class MessageTerms
{
    /// <summary>A message without a term stays as it is.</summary>
    public static string Translate(string message)
    {
        if (Localization.instance is not { } terms)
            return message;
        if (terms[message.Replace(' ', '_')] is { } translated)
            return translated;
        foreach (var key in terms.termKeys)
            if (key.Contains("{0}", StringComparison.Ordinal) && Match(message, key) is { Success: true } match)
                return string.Format(CultureInfo.InvariantCulture, terms[key] ?? message, GetParts(match));
        return message;
    }

    private static Match Match(string message, string key) =>
        Regex.Match(message, $"^{Place().Replace(Regex.Escape(key.Replace('_', ' ')), "(.+)")}$", RegexOptions.CultureInvariant);

    /// <summary>A part may be a message, too, such as the reason for another.</summary>
    private static object[] GetParts(Match match) => [.. match.Groups.Values.Skip(1).Select(static group => Translate(group.Value))];

    /// <summary>A place in an escaped key.</summary>
    [GeneratedRegex(@"\\\{\d}")]
    private static partial Regex Place();
}
