namespace Pelmora.Creations.PhotoPages;

/// <summary>A part of a photo that has taken the place of the whole.</summary>
/// <param name="placing">none when nothing was left</param>
public sealed class UndoCutOut(UndoItem? placing, Action<bool> showWhole) : UndoItem
{
    public override void Undo()
    {
        placing?.Undo();
        showWhole(true);
    }

    public override void Redo()
    {
        showWhole(false);
        placing?.Redo();
    }
}
