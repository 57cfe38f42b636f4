namespace Pelmora.Drawing.Undo;

/// <summary>Something that a child did to a drawing and may want to take back.</summary>
public abstract class UndoItem
{
    public abstract void Undo();
    public abstract void Redo();
}
