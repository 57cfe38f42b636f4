namespace Pelmora.Drawing.Undo;

/// <summary>The last things that were done to a drawing. What falls out of the list stays on the page for good.</summary>
public sealed class UndoManager
{
    private const int MaxItems = 10;

    /// <summary>The newest comes first.</summary>
    private readonly List<UndoItem> _undoStack = [];
    private readonly Stack<UndoItem> _redoStack = new();
    private bool _isAnyForGood;

    public bool UndoAvailable => _undoStack.Count > 0;
    public bool RedoAvailable => _redoStack.Count > 0;

    /// <summary>Not all that was done has been taken back.</summary>
    public bool IsAnyDone => UndoAvailable || _isAnyForGood;

    public UndoItem? PeekLastUndo => _undoStack.FirstOrDefault();

    public void AddUndoItem(UndoItem item)
    {
        if (_undoStack.Count >= MaxItems)
        {
            _undoStack.RemoveAt(_undoStack.Count - 1);
            _isAnyForGood = true;
        }

        _undoStack.Insert(0, item);
        _redoStack.Clear();
        Signal.Send(SignalType.UndoItemAdded);
    }

    public void Undo()
    {
        if (_undoStack.Count == 0)
            return;
        var item = _undoStack[0];
        _undoStack.RemoveAt(0);
        item.Undo();
        _redoStack.Push(item);
    }

    public void Redo()
    {
        if (!_redoStack.TryPop(out var item))
            return;
        item.Redo();
        _undoStack.Insert(0, item);
    }

    /// <summary>Forgets the newest item, as if it had never been done.</summary>
    public void CancelLastUndo()
    {
        if (_undoStack.Count > 0)
            _undoStack.RemoveAt(0);
    }

    public void Clear()
    {
        _isAnyForGood = false;
        _undoStack.Clear();
        _redoStack.Clear();
    }
}
