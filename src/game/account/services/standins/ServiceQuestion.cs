namespace Game;

/// <summary>What a stand-in asks the player.</summary>
public sealed class ServiceQuestion
{
    public string icon = "KeyIcon";
    public string title = "";
    public string text = "";

    /// <summary>The caption's term; empty when the question can only be left.</summary>
    public string accept = "";

    /// <summary>The caption's term.</summary>
    public string refuse = "";

    /// <summary>Shows a line to write in. The player can only accept once something stands there.</summary>
    public bool asksText;

    /// <summary>Above 0: seconds until the question is accepted by itself.</summary>
    public float duration;

    internal static string GetText(string termKey) => TermKeys.Translate(termKey, termKey);
}

/// <summary>Answers with what was written, which is empty without a line to write in; null when the player refused.</summary>
public delegate void AskPlayer(ServiceQuestion question, Action<string?> onAnswered);
