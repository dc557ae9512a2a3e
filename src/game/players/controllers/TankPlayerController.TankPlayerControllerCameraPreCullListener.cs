namespace Game;

public partial class TankPlayerController
{
    /// <summary>Tells all camera listeners when the picture of its controller is about to be drawn.</summary>
    public abstract class TankPlayerControllerCameraPreCullListener : Component
    {
        /// <summary>Set when the camera is made.</summary>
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
                var next = node.Next;
                node.Value.OnPlayerControllerBeginRender(controller);
                node = next;
            }
        }
    }
}
