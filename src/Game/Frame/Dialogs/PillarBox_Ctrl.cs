using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Frame.Dialogs;

/// <summary>
/// Two bars at the sides of a very wide window. A finger that slides between a bar and the middle counts as lifted and put
/// down again, so that nothing is dragged on under a bar.
/// </summary>
public sealed class PillarBox_Ctrl : DialogController, IPointerDown, IPointerUp, IPointerEnter, IPointerExit
{
    private bool _pointerDown;

    public void OnPointerDown(PointerEvent pointer) => _pointerDown = true;
    public void OnPointerUp(PointerEvent pointer) => _pointerDown = false;

    public void OnPointerEnter(PointerEvent pointer)
    {
        if (pointer.IsDown && pointer.Pressed?.Node.IsBelow(Node) != true)
            Run(Managers.InputManager.LiftAndPress(pointer));
    }

    public void OnPointerExit(PointerEvent pointer)
    {
        // Beside the window there is nothing that the finger could go on with.
        if (_pointerDown && pointer.IsDown
            && Rect.Between(Vector2.Zero, App.Current.Get<Screen>().Size).Contains(pointer.Position))
            Run(Managers.InputManager.LiftAndPress(pointer));
    }

    protected override void OnInitialize() => Managers.DialogManager.EnableCanvasAspectRatioForceFitting(true);
    protected override void OnTerminate() => Managers.DialogManager.EnableCanvasAspectRatioForceFitting(false);
}

/// <summary>Is as wide as what a window has beyond 16:9 on one side.</summary>
public sealed class Pillar : Component
{
    protected override void Update()
    {
        var size = Node.Parent?.UseBox().Size ?? default;
        var width = CanvasControl.BarWidth(size);
        if (Node.UseBox().ExtraSize.X != width)
            Node.UseBox().ExtraSize = new(width, 0);
    }
}
