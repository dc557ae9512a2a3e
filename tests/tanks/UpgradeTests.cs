using BackendPlatform;
using Game;

namespace Tests.OfTanks;

public class UpgradeTests
{
    private const string plates = """
        asset Rust : TankBuff                   maxHealth={buffValue=-50}
        asset Plate : Upgrade                   statsIncrement={maxHealth=10}  ignoredBuffs=[Rust]
        asset Plates : UpgradeProgression       upgrades=[Plate Plate]
        asset Tank_Plated : Tank_Legs           upgradeProgression=Plates
        """;

    /// <summary>The player owns level five of a progression that has only two.</summary>
    [Test]
    public void BoughtUpgradesApplyToTheNextTankOnAllPeers()
    {
        using var match = new TankMatch(clients: 2, more: plates, tank: "Tank_Plated");
        match.server.Run(static () =>
        {
            TankMatch.backend.inventories["1"] =
            [
                new InventoryItem
                {
                    itemId = "Tank_Plated",
                    remainingUses = 2,
                    customData = new() { ["UpgradeLevel"] = "5" },
                },
            ];
        });
        match.clients[0].Run(static () => TankMatch.localPlayer.RefreshUserData());
        match.Destroy(1, killer: 0);
        match.Advance(seconds: 0.5);
        match.server.Run(static () =>
        {
            TankMatch.GetPlayer(1).SpawnTank(0, 0, force: true);
        });
        match.Advance(seconds: 2);
        match.server.Run(static () =>
        {
            TankMatch.GetTank(1).AddBuff(Resources.Load<TankBuff>("Rust")!);
        });
        match.Advance(seconds: 0.5);
        foreach (var peer in (Peer[])[match.server, .. match.clients])
            Assert.That(
                peer.Run(static () => (TankMatch.GetTank(1).upgradeLevel, TankMatch.GetTank(1).stats.maxHealth)),
                Is.EqualTo((2, 120)),
                peer.name
            );
    }
}
