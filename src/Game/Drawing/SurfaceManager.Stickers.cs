namespace Pelmora.Drawing;

// How stickers can be undone: a new one may be moved about as part of its placing, until it is turned, sized, or let go for good,
// or something else is done. From then on, each change counts by itself.
public sealed partial class SurfaceManager
{
    private UndoSticker? _tempStickerUndo;

    /// <summary>What fingers are doing to a sticker.</summary>
    private UndoStickerTransform? _stickerChange;

    /// <summary>Fingers have let go of a sticker.</summary>
    public void RecordStickerChange(Sticker sticker)
    {
        if (_stickerChange is not { } change)
            return;
        _stickerChange = null;
        change.SetEndState(sticker);
        var isBeingPlaced = _tempStickerUndo?.StickerGuid == sticker.StickerGuid && UndoManager.PeekLastUndo == _tempStickerUndo;
        if (!change.Changed || (isBeingPlaced && !change.Reshaped))
            return;
        UndoManager.AddUndoItem(change);
        HandleFinalizeSticker(sticker);
    }

    private void HandlePlacedSticker(Sticker sticker)
    {
        // Whoever drops it beside the page, or back into the tool box, does not want it.
        if (!Rect.Around(Vector2.Zero, Size).Contains(sticker.Node.Box!.Place))
        {
            Stickers!.SeeOff(sticker);
            Stickers.RemoveSticker(sticker);
            return;
        }

        _tempStickerUndo = new(Stickers!, sticker, isRemoval: false);
        UndoManager.AddUndoItem(_tempStickerUndo);
    }

    private void HandleTransformStickerStart(Sticker sticker)
    {
        // A second finger that joins the first goes on with the same change.
        if (_stickerChange?.StickerGuid != sticker.StickerGuid)
            _stickerChange = new(Stickers!, sticker);
    }

    private void HandleTransformStickerEnd(Sticker sticker)
    {
        NoteChange();
        // Another sticker may still wait for its end.
        var placing = _tempStickerUndo?.StickerGuid == sticker.StickerGuid ? _tempStickerUndo : null;
        if (!IsStickerOffCanvas(sticker))
        {
            placing?.UpdateStickerInfo(sticker);
            RecordStickerChange(sticker);
            return;
        }

        Log.Message($"{sticker.StickerItem.Name} sticker off canvas, removing...");
        Stickers!.SeeOff(sticker);
        if (placing != null)
            sticker.Node.Box!.Place = placing.Position;
        else
            _stickerChange?.Undo();
        _stickerChange = null;
        UndoManager.AddUndoItem(new UndoSticker(Stickers!, sticker, isRemoval: true));
        Stickers.DeselectSticker(sticker);
        Stickers.RemoveSticker(sticker);
    }

    private void HandleFinalizeSticker(Sticker sticker)
    {
        if (_tempStickerUndo?.StickerGuid == sticker.StickerGuid)
            _tempStickerUndo = null;
    }

    /// <summary>The bin lies close to the handles, and small fingers miss.</summary>
    private void HandleRemovedSticker(Sticker sticker) =>
        UndoManager.AddUndoItem(new UndoSticker(Stickers!, sticker, isRemoval: true));

    /// <summary>True when nothing worth grabbing is left on the page.</summary>
    private bool IsStickerOffCanvas(Sticker sticker)
    {
        var (place, _, size) = Stickers!.GetStickerTransform(sticker);
        // A strip at its edge is not enough to grab it by. It is a quarter of the width, since a sticker may lie half beside the
        // page.
        var core = Rect.Around(place, new(size.X / 2, MathF.Max(size.Y - size.X / 2, 0)));
        return !core.Overlaps(Rect.Around(Vector2.Zero, Size));
    }
}
