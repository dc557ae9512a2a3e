/*
 * Checks that a client shakes its own camera when the server destroys its tank. The test kills the
 * tank on the server, lets the delayed network carry the news, and reads controller and camera
 * inside client.Run, where the static lookups yield the client's objects.
 */
using Game;

namespace Tests.OfPlayers;

/// <summary>The camera of a client with latency.</summary>
public sealed class ClientControllerTests
{
    /// <summary>
    /// TransformShake sits on Lens, a child of Eye, so a shake shows as a local position of the
    /// lens other than zero.
    /// </summary>
    public const string controllers = """
        template TankPlayerControllerInput
          + TankPlayerController                              cameraTemplate=Eye
        template Eye
          + TankPlayerControllerCamera                        cameraFollow=CameraFollow  listener=TankPlayerControllerCameraPreCullListener  cameraShake=TransformShake
              tankDestroyedShake={translation=((1, 1, 0) (2, 2, 0)) duration=1}
          + CameraFollow                                      camera=Lens/Camera
          Lens
            + Camera
            + TankPlayerControllerCameraPreCullListener
            + TransformShake
        """;

    [Test]
    public void TheCameraShakesWhenTheServerDestroysTheOwnTank()
    {
        using var match = new PlayerMatch(clients: 1, delay: 0.075, more: ("controllers.sheet", controllers));
        var client = match.clients[0];
        match.Spawn(1);
        match.Advance(seconds: 2);
        Assert.That(client.Run(static () => (controller.tank != null, IsShaken())), Is.EqualTo((true, false)));
        match.Destroy(1, killer: 0);
        // Past the delay of 0.075 s, yet well inside the shake of 1 s.
        match.Advance(seconds: 0.3);
        Assert.That(client.Run(static () => (controller.tank != null, IsShaken())), Is.EqualTo((false, true)));
    }

    private static TankPlayerController controller => TankPlayerController.localPlayerController!;

    private static bool IsShaken() => controller.cameraFollowCamera!.transform.localPosition != default;
}
