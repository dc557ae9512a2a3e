namespace Game;

/// <summary>Gives way to the player's own member as soon as that is there.</summary>
internal static class Pending
{
    extension(TankPlayer.TankPlayerReference reference)
    {
        public Settings.Tank? tankSettings => null;
    }
}
