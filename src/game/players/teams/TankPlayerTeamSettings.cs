namespace Game.TankPlayerTeamComponents;

/// <summary>The name and icon of a team; each new team uses the next free one.</summary>
public sealed class TankPlayerTeamSettings : Asset
{
    public string teamName = "";
    public Sprite? icon;
}
