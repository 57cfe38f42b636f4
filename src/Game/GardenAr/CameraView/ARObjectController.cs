namespace Pelmora.GardenAr.CameraView;

/// <summary>Looks after one kind of things in the room, of which one may be selected.</summary>
public abstract class ARObjectController : Component
{
    private float _startZoomScale = 1;

    public required ARInputController InputController { get; set; }
    public required ARWorldMapController WorldMapController { get; set; }

    protected abstract IResizable? Selected { get; }

    /// <summary>Selects what was touched, if it is of this kind; whatever it is, nothing else stays selected.</summary>
    public abstract void SelectObject(Node? thing);

    public abstract void RemoveSelected();

    protected override void OnStart()
    {
        Listen(InputController.OnZoomCallback, OnZoom);
        Listen(InputController.OnZoomStartCallback, OnZoomStart);
        Listen(InputController.OnRotateCallback, OnRotate);
        Listen(InputController.OnObjectSelectedCallback, SelectObject);
        Listen(InputController.OnRemoveCallback, RemoveSelected);
    }

    private void OnZoomStart() => _startZoomScale = Selected?.Scale ?? _startZoomScale;

    private void OnZoom(float factor) => Selected?.Scale = _startZoomScale * factor;

    private void OnRotate(float angleChange) => Selected?.Rotation += angleChange * 100;
}
