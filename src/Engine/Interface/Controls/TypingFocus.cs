namespace Pelmora.Engine.Interface.Controls;

/// <summary>Knows which text field hears the keys.</summary>
internal sealed class TypingFocus
{
    public TextField? Field { get; set; }
}
