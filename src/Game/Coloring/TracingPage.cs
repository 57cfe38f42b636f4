namespace Pelmora.Coloring;

/// <summary>A picture that a child draws after.</summary>
public sealed class TracingPage : Component
{
    public int CurrentPenSize { get; set; } = 15;
    public void Initialize() { }
    public void HandleUndo() { }
    public void HandleRedo() { }
}
