namespace Game;

/// <summary>What the tutorial says at one step. A message without words shows nothing.</summary>
public sealed class TutorialMessage : Asset, ILocalizedObject
{
    /// <summary>Used when there is no term for the message.</summary>
    public string message = "";

    /// <summary>Dims everything but the element that the message is about, and keeps the player from using the rest.</summary>
    public bool dimBackground;

    /// <summary>Names the analytics event of the step; may be empty.</summary>
    public string analyticsEvent = "";

    public string localizedMessage => TermKeys.Translate(GetLocalizationKey(), message);

    public string GetLocalizationKey() => name + "_TutorialMessage";

    public void LogTerms(IDictionary<string, string> terms)
    {
        if (message != "")
            TermKeys.AddTermKey(this, terms, GetLocalizationKey(), message);
    }
}
