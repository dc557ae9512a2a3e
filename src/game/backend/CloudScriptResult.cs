namespace BackendPlatform;

/// <summary>What a function of the economy answered: the text of "success", or why it failed.</summary>
public sealed class CloudScriptResult
{
    public bool error;
    public string resultMessage = "";
}
