namespace Pelmora.Creations.PhotoPages;

/// <summary>A part of the photo that has taken the place of the whole. Without it the photo lies there again.</summary>
/// <param name="placing">none when nothing of the photo was left</param>
public sealed class UndoCutOut(UndoItem? placing, Image photo) : UndoItem
{
    public override void Undo()
    {
        placing?.Undo();
        photo.Node.IsSwitchedOn = true;
    }

    public override void Redo()
    {
        placing?.Redo();
        photo.Node.IsSwitchedOn = false;
    }
}
