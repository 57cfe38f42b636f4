/*
 * Turns the divider by its place across the camera's view on each update, from -40 degrees at
 * viewport X 0 to 40 at X 1; at 0.25 it leans -20, and beyond the edges it keeps the end angle.
 */
namespace Pelmora.Presentation.Carousels;

/// <summary>A divider that leans over as it crosses the screen.</summary>
public abstract class LeaningDividerModule : PageDivide_Module
{
    private const float LeanDegrees = 40;

    private Camera? _camera;

    public Node? DividerOld { get; set; }

    protected override void Initialize() => _camera = Managers.DialogManager.GetCanvasType("Standard")?.ShownBy;

    protected override void Update()
    {
        if (DividerOld is { } divider && _camera?.WorldToViewport(divider.Position) is { } seen)
            divider.LocalAngles = new(0, 0, float.Lerp(-LeanDegrees, LeanDegrees, Math.Clamp(seen.X, 0, 1)));
    }
}
