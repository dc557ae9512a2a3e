/*
 * Builds the filled messages for MessageTests, which calls Create twice: it writes the first set
 * and reads into the second, after emptying it. The sets are paired by position, so Create must
 * give the same types in the same order each time. It has to run inside a match started with the
 * assets text, because it loads assets and looks up player 1 and tank 1 as it builds. A type may
 * have several lines: the two WeaponFiredMessage lines swap 0 and 1 between weaponIndex and
 * muzzleIndex, so that each field is filled once.
 */
using System.Numerics;
using Game;
using Game.Drops;
using Game.Messages;
using Game.ObjectiveIndicatorComponents.Messages;
using Game.TankComponents;
using Game.TankPlayerComponents;
using Game.TankPlayerComponents.Messages;

namespace Tests.OfNetwork;

/// <summary>
/// One line for each message type, anywhere in the table. Fill every field that travels, whole numbers with the highest value
/// that must fit. References may name anything, as nobody looks them up.
/// </summary>
internal static class MessageSamples
{
    /// <summary>What the samples load by name.</summary>
    public const string assets = """
        asset Haste : TankBuff
        asset Smile : EmojiSettings
        asset OakChest : Drops.Chest
        asset OakEngram : Engram
        """;

    /// <summary>
    /// Goes wherever a message names an object by reference or index. A field packed into too few
    /// bits would return another number, and a high one shows that where a small one would slip
    /// through: 5 survives in three bits, a number above 7 does not. Messages with a
    /// playerIsLocalOwner flag take the receiver instead, so that the flag is true to the player it
    /// replaces.
    /// </summary>
    private const int highestId = NetworkWorld.maxDynamicObjects - 2;

    /// <summary>The receiver's own player.</summary>
    private static TankPlayer.TankPlayerReference receiver => new(OfPlayers.PlayerMatch.GetPlayer(1));

    // csharpier-ignore - a line for each type
    public static object[] Create() =>
    [
        new AddResourcesMessage { resources = 65535 },
        new ChangeInvisibleMessage { invisible = true },
        new ChangePlayerMessage { player = new(highestId) },
        new ChangeSpottedEnemyRequest { spottedEnemy = true },
        new ChangeTankSettingsRequest { settings = Load<Game.Settings.Tank>("Tank_Twin") },
        new ChangeTankUpgradeLevelRequest { upgradeLevel = TankPlayer.maxUpgradeLevel },
        new ChestDropped { drop = Load<Chest>("OakChest"), tier = Enum.GetValues<TankTier>()[^1], x = -1.5f, y = 300.25f, slotIndex = 3, locked = true },
        new ClearSpectateTarget(),
        new ControlPointChangeActiveMessage(),
        new ControlPointUpdateResourcesMessage { maxResourceDrops = 15, remainingResourceDrops = 15 },
        new CollectResources(),
        new CreateTeamRequest(null) { teamName = "Boats" },
        new DestroyedPlayerTank { info = new(new TankPlayer.TankPlayerReference(highestId), "Bix") },
        new DestructibleStaticObjectDamageMessage { healthBits = 7, player = new(highestId), health = 127, predicted = true },
        new DestructibleStaticObjectResetMessage(),
        new DoorSetFlashingMessage { flashing = true },
        new EngramDropped { drop = Load<Engram>("OakEngram"), tier = Enum.GetValues<TankTier>()[^1], x = -1.5f, y = 300.25f },
        new Game.Deprecated.ControlPointActivateMessage(),
        new Game.Deprecated.ControlPointBeginCaptureMessage { team = new(highestId) },
        new Game.Deprecated.ControlPointDepletionMessage { maxResourceDrops = 15, remainingResourceDrops = 15 },
        new Game.Deprecated.ControlPointFinishCaptureMessage(),
        new Game.Deprecated.ControlPointUpdateCaptureProgressMessage { normalizedCaptureProgress = 1 },
        new Game.TankComponents.EmptyRequest(),
        new Game.TankPlayerComponents.Messages.EmptyRequest(),
        new Game.TankPlayerTeamComponents.Messages.Player { player = new(highestId) },
        new Game.TankPlayerTeamComponents.Messages.PlayerRequest { player = receiver },
        new Game.TankPlayerTeamComponents.Messages.Team { team = new(highestId) },
        new Game.LeaderboardComponents.UpdateParticipantRank { rank = 255 },
        new Game.LeaderboardComponents.UpdateParticipantScore { score = 32767 },
        new Game.TournamentComponents.SetNextTournamentIndex { nextTournamentIndexBits = 2, nextTournamentIndex = 3 },
        new Game.TournamentComponents.SetStateStartTime(),
        new Game.TournamentComponents.UpdateParticipantRank { rank = 255 },
        new Game.TournamentComponents.UpdateParticipantScore { score = 32767 },
        new ItemDropItemCollectedMessage { tank = new(highestId), index = 255 },
        new LevelUpMessage(),
        new StaticTriggerableVolumeChangeActiveMessage { active = true, player = new(highestId) },
        new NameRequest { name = "Zoë" },
        new NetworkTransportManagerAcknowledgeConnectionMessage(new SkirmoraServerVars(), static _ => { }),
        new NetworkWorldCenterProviderGrid.UpdateCenterMessage(static _ => { }) { relativeCenter = new(-300, 2) },
        new NetworkWorldId.NetworkWorldPingClientRequestMessage(null),
        new NetworkWorldId.NetworkWorldPingClientResponseMessage(null),
        new NetworkWorldId.NetworkWorldUpdateClientServerTimeMessage(null) { latency = 65535 },
        new NetworkWorldVaildateObjectMessage { validationData = new(highestId) },
        new Redzone.UpdateState { currentState = new(254, 254), previousState = Redzone.RedzoneState.none, targetCount = 255, resetSectorClock = true },
        new SetName { id = OfPlayers.PlayerMatch.GetPlayer(1).id, name = "Zoë" },
        new SetPlayers { players = 127 },
        new SetSpectateTarget { targetIndex = highestId, normalizedDistance = 1 },
        new SetSpottedEnemy { spottedEnemy = true },
        new SetStars { stars = 255 },
        new SetTank { tankReference = new(highestId) },
        new SetTankSettings { settings = Load<Game.Settings.Tank>("Tank_Twin") },
        new SetTeams { teams = 127 },
        new SetTeam { team = new(highestId) },
        new SpawnTankFailed { reason = Enum.GetValues<SpawnTankFailedReason>()[^1] },
        new SpawnTankRequest { x = -1.5f, y = 300.25f },
        new SpectatePlayerRequest { player = new(highestId) },
        new StarEarned { stars = 65535 },
        new StartViewingTeamsRequest(null),
        new StopViewingTeamsRequest(null),
        new TankAbilityManager.StopAbilityMessage(),
        new TankAbilityManager.UpdateAbilityResourcesMessage { resources = 65535 },
        new TankAbilityManager.UseAbilityMessage(),
        new TankBuffManager.AddBuffMessage { activeBuff = new() { buff = Load<TankBuff>("Haste"), networkId = 63, localId = -1, addTime = NetworkTime.now + TankBuffManager.buffDelay } },
        new TankBuffManager.RemoveBuffMessage { networkId = 63 },
        new TeamRequest { team = new(highestId) },
        new UpdateEmojiMessage { emoji = Load<EmojiSettings>("Smile") },
        new UpdateHealthMessage { player = receiver, playerIsLocalOwner = true, predicted = true, health = 1023 },
        new UpdateInputMessage { input = new(Vector2.UnitX, -Vector2.UnitY, floorMovement: default, firing: true, deltaTime: 0.127f) },
        new UpdatePlayerPosition { indicator = new() { lastSyncedPosition = new(9, 8) }, lastSyncedPosition = new(9, 8), position = new(11, 6) },
        new UpdateTankHealth { normalizedHealth = 1 },
        new UpdateRemoteStateMessage { position = new(-1.5f, 300.25f), velocity = new(4, -5), rotation = Euler.AboutZ(200) },
        new UpdateShieldMessage { player = receiver, playerIsLocalOwner = true, predicted = true, shield = 255 },
        Turn(new UpdateTransformMessage { position = new(-6, 17) }),
        new UseEmojiRequest { emoji = Load<EmojiSettings>("Smile") },
        new WeaponFiredMessage { weaponCollection = weapons, weaponIndex = 0, muzzleIndex = 1 },
        new WeaponFiredMessage { weaponCollection = weapons, weaponIndex = 1, muzzleIndex = 0 },
        new WeaponStateMessage { weaponCollection = weapons, weaponIndex = 1, state = new() { state = WeaponState.Reloading, shotNumber = 255, currentStateTimeMS = 65535, nextShotCooldownMS = 65534, nextReloadCooldownMS = 65533, muzzleIndex = 3 } },
    ];

    /// <summary>
    /// Looked up anew at each use, so it works only while a match with tank 1 is running and must
    /// not become a static field that is set before the match starts. Unlike the made-up ids this
    /// is a living object, so both calls of Create have to run on the same peer with the tank still
    /// there.
    /// </summary>
    private static WeaponCollection weapons => OfTanks.TankMatch.GetTank(1).weaponCollection;

    /// <summary>
    /// The ! checks nothing at run time. If Resources.Load gives null for a name, the null goes
    /// into the sample and FindFaults counts the field as empty, which then points to the name and
    /// not to the message. A name must be in the assets text or be known to the match by other
    /// means, as Tank_Twin is. The constraint to Asset agrees with IsValue in MessageTests, which
    /// compares fields of such types.
    /// </summary>
    private static T Load<T>(string name)
        where T : Asset => Resources.Load<T>(name)!;

    /// <summary>
    /// An object initializer cannot call a method, so the rotations are set here and the message is
    /// handed back to stand in the list like the others.
    /// </summary>
    private static UpdateTransformMessage Turn(UpdateTransformMessage message)
    {
        // Two different angles, so that a reader that swaps the rotations is caught; with equal
        // ones the mix-up would pass.
        message.SetRotations(Euler.AboutZ(200), Euler.AboutZ(300));
        return message;
    }
}
