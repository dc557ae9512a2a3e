namespace Game.TankPlayerTeamComponents;

/// <summary>The name and icon of a team; each new team uses the next free one.</summary>
public sealed class TankPlayerTeamSettings : Asset, ILocalizedObject
{
    public string teamName = "";
    public Sprite? icon;

    public string localizedName => TermKeys.Translate(termKey, teamName);

    private string termKey => name + "_TeamName";

    public void LogTerms(IDictionary<string, string> terms) => TermKeys.AddTermKey(this, terms, termKey, teamName);
}
