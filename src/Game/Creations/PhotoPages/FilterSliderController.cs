/*
 * Turns a finger's place on a rail into the place and tilt of a handle, and into a filter value
 * from 0 to 1 for the page's location. SetData has to run first: until it has stored the dialog,
 * presses and drags are ignored. After that both go through Follow, which finds the point on the
 * canvas, to PlaceHandle, which SetData also uses to start in the middle.
 */
using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Creations.PhotoPages;

/// <summary>
/// The slider beside the camera: the higher its handle, the more lines the page has. The handle goes round the picture in an
/// arch.
/// </summary>
public sealed class FilterSliderController : Component
{
    private const float ArchDepth = 50;
    private const float ArchPlace = -45;
    private const float ArchDegrees = 10;
    private const float PlaceOnPhone = 132;

    private DialogController? _control;
    private CreateAPageLocation? _location;
    private Node _handle = null!;
    private Node _rect = null!;

    /// <summary>How far the handle goes up, and down.</summary>
    public float Height { get; set; } = 350;

    /// <param name="rect">what a finger slides on</param>
    public void SetData(DialogController dialog, Node rect, Node handle, Node container)
    {
        (_control, _rect, _handle) = (dialog, rect, handle);
        // Fetched before PlaceHandle runs, which hands it the first value, 0.5.
        _location = Managers.LocationManager.GetCurrentLocation<CreateAPageLocation>();
        if (Managers.Game.ScreenType != ScreenAspectType.Tablet)
            container.UseBox().Place = container.UseBox().Place with { X = PlaceOnPhone };
        PlaceHandle(Vector2.Zero, isInput: false);
    }

    public void OnPointerDown(PointerEvent pointer) => Follow(pointer);
    public void OnDrag(PointerEvent pointer) => Follow(pointer);
    public void OnBeginDrag(PointerEvent pointer) => Log.Message("OnBeginDrag called.");
    public void OnEndDrag(PointerEvent pointer) => Log.Message("OnEndDrag called.");

    private void Follow(PointerEvent pointer)
    {
        // Without a canvas the point is zero, so the handle goes to the middle.
        if (_control != null)
            PlaceHandle(Managers.DialogManager.GetCanvasType(_control.Canvas)?.PointOn(_rect, pointer.Position)
                ?? default, isInput: true);
    }

    /// <summary>
    /// With a Height of 350, a y of 175 gives an arch of 0.5 squared, 0.25: x is -32.5, the tilt
    /// -2.5 degrees and the filter value 525 / 700 = 0.75. A Height of zero skips the divisions and
    /// gives 0; it must not be negative, or Math.Clamp throws.
    /// </summary>
    private void PlaceHandle(Vector2 point, bool isInput)
    {
        var y = Math.Clamp(point.Y, -Height, Height);
        var arch = Height > 0 ? Easing.Ease(EaseType.EaseInQuad, 0, 1, MathF.Abs(y) / Height) : 0;
        _handle.UseBox().Place = new(ArchDepth * arch + ArchPlace, y);
        _handle.LocalAngles = new(0, 0, y > 0 ? -ArchDegrees * arch : ArchDegrees * arch);
        _location?.SetFilterValue(Height > 0 ? (y + Height) / (2 * Height) : 0, isInput);
    }
}
