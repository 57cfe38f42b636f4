namespace Pelmora.Frame.Dialogs;

/// <summary>Sees to it that a press of the escape key does one thing only.</summary>
public sealed class EscapeKey
{
    private long _answeredInFrame = -1;

    public static EscapeKey Current => App.Current.Get<EscapeKey>();

    /// <summary>The buttons on the screen that the key can press. The latest to show comes first.</summary>
    public List<Component> Buttons { get; } = [];

    public Component? Uppermost => Buttons.MaxBy(button => button.Node.FindInParents<Canvas>()?.Order ?? 0);

    /// <summary>It went down in this frame, and no button has answered yet. For somebody who types, it only ends the typing.</summary>
    public bool AwaitsAnswer => InputState.Current.WasPressed("Escape") && !TextField.TakesKeys && _answeredInFrame != App.Current.Clock.Frame;

    /// <summary>The answer may uncover another button, which has yet to look at the key.</summary>
    public void MarkAnswered() => _answeredInFrame = App.Current.Clock.Frame;
}
