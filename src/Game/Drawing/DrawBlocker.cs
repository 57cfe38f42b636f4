using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Drawing;

/// <summary>
/// Stands on buttons that lie over a drawing canvas. A finger that draws and slides onto the button ends its stroke and
/// presses the button; one that slides off it lets go and begins to draw.
/// </summary>
public sealed class DrawBlocker : Component, IPointerEnter, IPointerExit
{
    private FrameTask? _faking;

    /// <summary>The canvas of dialogs within which one can draw. A finger that slides out of that too begins nothing.</summary>
    public string CanvasType { get; set; } = "Standard";

    public void OnPointerEnter(PointerEvent pointer)
    {
        if (pointer.Pressed?.Node.IsBelow(Node) != true)
            PressAnew(pointer);
    }

    public void OnPointerExit(PointerEvent pointer)
    {
        if (pointer.Pressed?.Node.IsBelow(Node) == true && !IsBesideCanvas(pointer.Position))
            PressAnew(pointer);
    }

    private bool IsBesideCanvas(Vector2 screen) =>
        Managers.DialogManager.GetCanvasType(CanvasType) is { Node.Box: { } box } canvas
        && canvas.PointOn(canvas.Node, screen) is { } point && !box.Rect.Contains(point);

    private static bool IsSliding(int finger) =>
        InputState.Current.Find(finger) is { Phase: TouchPhase.Moved or TouchPhase.Still };

    private void PressAnew(PointerEvent pointer)
    {
        if (_faking is not { Running: true } && IsSliding(pointer.Finger))
            _faking = Run(Managers.InputManager.LiftAndPress(pointer));
    }
}
