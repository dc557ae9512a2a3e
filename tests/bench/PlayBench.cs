/*
 * Hosts a match on a map and times its frames in three states that build on each other: before the
 * player has a tank, with a tank that drives, and with one that also fires. Spawn and Play act
 * only through simulated input, and take the function that runs a frame, so a caller can supply
 * another one. Spawn has to succeed before the driving frames mean anything.
 */
using System.Numerics;
using Engine;
using Game;
using Utilities.Networking;

namespace Bench;

/// <summary>Measures a host's whole frame without drawing: idle, driving and aiming, and firing.</summary>
internal static class PlayBench
{
    public static void Run()
    {
        App.Play.OpenContent();
        NetworkTransportManager.configuration = NetworkTransportManagerConfiguration.GetHostConfiguration(port: 0);
        Scenes.Load("Map_02");
        while (TankPlayer.playerCount == 0)
            Frame.Run(1 / 60.0);
        Measurement.Print("player without a tank", static () => Frame.Run(1 / 60.0));
        Spawn(Frame.Run);
        Measurement.Print("player who drives and aims", () => Play(1 / 60.0, fires: false, Frame.Run));
        Measurement.Print("player who fires, too", () => Play(1 / 60.0, fires: true, Frame.Run));
        Scenes.Load("");
    }

    /// <summary>Spawns with a click on the middle of the screen.</summary>
    public static void Spawn(Action<double> runFrame)
    {
        Input.mousePosition = Input.screenSize / 2;
        for (int i = 0; i < 180; i++)
        {
            // The button is down in the second frame only, so the game sees it go down and up
            // again. The rest of the three seconds is time for the tank to appear.
            Input.SetMouseButton(0, i == 1);
            runFrame(1 / 60.0);
        }
        if (TankPlayerController.localPlayerController!.tank == null)
            throw new InvalidOperationException("The player has no tank.");
    }

    public static void Play(double seconds, bool fires, Action<double> runFrame)
    {
        // The game time is the angle, so a circle takes about 6.3 seconds. At angle 0 only W is
        // held and the mouse is 200 to the right of the middle; at 0.8 both W and D are held.
        var (sine, cosine) = Math.SinCos(Time.time);
        Input.SetKey(Key.W, cosine > 0.3);
        Input.SetKey(Key.S, cosine < -0.3);
        Input.SetKey(Key.D, sine > 0.3);
        Input.SetKey(Key.A, sine < -0.3);
        Input.mousePosition = Input.screenSize / 2 + new Vector2((float)cosine, (float)sine) * 200;
        Input.mouseDelta = Vector2.One;
        Input.SetMouseButton(0, fires);
        runFrame(seconds);
    }
}
