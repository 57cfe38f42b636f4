namespace Pelmora.Creations.PhotoPages;

/// <summary>A part of the photo that has taken the place of the whole. Without it the photo lies there again.</summary>
/// <param name="placing">none when nothing of the photo was left</param>
public sealed class UndoCutOut(UndoItem? placing, Image photo) : UndoItem
{
    private readonly Texture? _whole = photo.Picture?.Texture;

    public override void Undo()
    {
        placing?.Undo();
        ShowPhoto(true);
    }

    public override void Redo()
    {
        placing?.Redo();
        ShowPhoto(false);
    }

    /// <summary>The child may have taken another one since.</summary>
    private void ShowPhoto(bool isShown)
    {
        if (photo.Picture?.Texture == _whole)
            photo.Node.IsSwitchedOn = isShown;
    }
}
