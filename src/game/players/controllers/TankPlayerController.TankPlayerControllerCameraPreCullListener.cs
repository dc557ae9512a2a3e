/*
 * Passes the global render event on to the controllers' shared listener list, but only for the
 * camera on this component's own object.
 */
namespace Game;

public partial class TankPlayerController
{
    /// <summary>Notifies all camera listeners before the controller's camera renders.</summary>
    public abstract class TankPlayerControllerCameraPreCullListener : Component
    {
        /// <summary>Set when the camera is created.</summary>
        public TankPlayerController? controller { get; set; }

        private Camera _camera = null!;

        protected override void OnCreate()
        {
            _camera = GetComponent<Camera>()!;
            Camera.onBeforeRender += OnBeforeRender;
        }

        protected override void OnRemove() => Camera.onBeforeRender -= OnBeforeRender;

        private void OnBeforeRender(Camera camera)
        {
            if (camera != _camera || controller == null)
                return;
            for (var node = _cameraListeners.First; node != null; )
            {
                // Fetched before the call, because a listener that removes its own node clears
                // node.Next, which would end the loop early.
                var next = node.Next;
                node.Value.OnPlayerControllerBeginRender(controller);
                node = next;
            }
        }
    }
}
