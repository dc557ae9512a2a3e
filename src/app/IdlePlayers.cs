using Engine;
using Game;

namespace App;

/// <summary>Computer players that do nothing by themselves, for tools that drive their tanks.</summary>
public static class IdlePlayers
{
    public static TankPlayer Add()
    {
        TankPlayer.CreateLocalPlayer();
        TankPlayer added = TankPlayer.GetPlayer(TankPlayer.playerCount - 1);
        var controllers = new List<TankPlayerControllerAI>();
        Scenes.FindAll(controllers);
        foreach (TankPlayerControllerAI controller in controllers)
            if (controller.player == added)
                controller.enabled = false;
        return added;
    }
}
