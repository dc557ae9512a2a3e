namespace Game;

/// <summary>Creates the avatar of a tank that nobody drives, to be looked at in a menu.</summary>
internal static class DisplayedTank
{
    /// <param name="parent">Moved by the avatar's movement, as a tank of a match would be.</param>
    public static Avatar.Tank Create(Settings.Tank tank, Transform parent)
    {
        var avatar = SceneObject.Copy(tank.GetWeaponCollection(level: 0, upgradeLevel: 0).avatarTemplate, parent);
        avatar.Initialize(tank.tankSkin);
        avatar.transform.localPosition = default;
        avatar.transform.localRotation = System.Numerics.Quaternion.Identity;
        avatar.movement.stats = tank.levelProgression.levels[0].stats.stats;
        avatar.movement.transform = parent;
        avatar.SetOutlineColor(Color.black);
        LeaveNothingBehind(avatar);
        if (avatar.GetComponent<TankMovementAudioManager>() is { } audio)
            audio.overallDriveVolume = audio.overallIdleVolume = 0;
        return avatar;
    }

    /// <summary>No dust and no tracks: the ground below moves along.</summary>
    private static void LeaveNothingBehind(Avatar.Tank avatar)
    {
        foreach (var dust in FindBelow<TankMovementParticle>(avatar))
            dust.sceneObject.SetActive(false);
        foreach (var trail in FindBelow<TankMovementTrail>(avatar))
            trail.enabled = false; // beside the tread or wheel itself
    }

    internal static List<T> FindBelow<T>(Avatar.Tank avatar)
        where T : class
    {
        var found = new List<T>();
        avatar.GetComponentsBelow(found);
        return found;
    }
}
