namespace Game.TankPlayerTeamComponents;

/// <summary>A name and an icon for teams; each new team takes the next one.</summary>
public sealed class TankPlayerTeamSettings : Asset
{
    public string teamName = "";
    public Sprite? icon;
}
