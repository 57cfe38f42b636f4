namespace Pelmora.Drawing.Undo;

/// <summary>A stroke of paint, by its place among all strokes.</summary>
public sealed class UndoStroke(IColoringSurface surface, int strokeIndex) : UndoItem
{
    public override void Undo() => surface.RestoreToStroke(strokeIndex - 1);
    public override void Redo() => surface.RestoreToStroke(strokeIndex);
}
