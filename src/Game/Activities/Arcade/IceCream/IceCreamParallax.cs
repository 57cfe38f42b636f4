namespace Pelmora.Activities.Arcade.IceCream;

/// <summary>A layer that shifts while the camera climbs.</summary>
public sealed class IceCreamParallax : Component
{
    private const float DepthFactor = 0.075f;

    private Camera? _camera;
    private Vector3 _lastCameraPosition;

    /// <summary>Above 0 it rushes by like something near, below 0 it lingers like something far.</summary>
    public float Depth { get; set; }

    protected override void OnStart() => _camera = Node.FindInParents<IceCreamLocation>()?.EnvCamera;

    protected override void LateUpdate()
    {
        if (_camera == null || Depth == 0)
            return;
        var position = _camera.Node.Position;
        if (_lastCameraPosition != Vector3.Zero)
            Node.LocalPosition -= Vector3.UnitY * (position.Y - _lastCameraPosition.Y) * Depth * DepthFactor;
        _lastCameraPosition = position;
    }
}
