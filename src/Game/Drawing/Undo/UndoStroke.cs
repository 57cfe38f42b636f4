namespace Pelmora.Drawing.Undo;

/// <summary>A stroke of paint, by its place among all strokes.</summary>
/// <param name="rubbedOut">what of the wand's an eraser has taken with it</param>
public sealed class UndoStroke(IColoringSurface surface, int strokeIndex, UndoEffect? rubbedOut = null) : UndoItem
{
    public override void Undo()
    {
        surface.RestoreToStroke(strokeIndex - 1);
        rubbedOut?.Undo();
    }

    public override void Redo()
    {
        surface.RestoreToStroke(strokeIndex);
        rubbedOut?.Redo();
    }
}
