using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Frame.Dialogs;

/// <summary>Sees to it that a press of the escape key does one thing only, and nothing that a finger could not do.</summary>
public sealed class EscapeKey
{
    private long _answeredInFrame = -1;

    public static EscapeKey Current => App.Current.Get<EscapeKey>();

    /// <summary>The buttons on the screen that the key can press. The latest to show comes first.</summary>
    public List<Component> Buttons { get; } = [];

    /// <summary>
    /// The button that the key presses: the uppermost one. None when something lies over that, since no finger could press it
    /// either.
    /// </summary>
    public Component? Uppermost =>
        Buttons.MaxBy(button => button.Node.FindInParents<Canvas>()?.Order ?? 0) is { } button && IsInReach(button.Node)
            ? button
            : null;

    /// <summary>
    /// The key went down in this frame, and no button has answered it yet. While somebody types, it only ends the typing.
    /// </summary>
    public bool AwaitsAnswer =>
        InputState.Current.WasPressed("Escape") && !TextField.TakesKeys && _answeredInFrame != App.Current.Clock.Frame;

    /// <summary>
    /// To be called by the button that answers: it may uncover another one, which must not answer the same press.
    /// </summary>
    public void MarkAnswered() => _answeredInFrame = App.Current.Clock.Frame;

    private static bool IsInReach(Node button) =>
        button.FindInParents<Canvas>() is { } canvas
        && PointerRouter.Current.Find(canvas.ScreenPoint(button))?.Node.IsBelow(button) == true;
}
