namespace Pelmora.Drawing;

// How stickers can be undone: a new one may be moved about as part of its placing, until it is let go for good.
public sealed partial class SurfaceManager
{
    private UndoSticker? _tempStickerUndo;

    private void HandlePlacedSticker(Sticker sticker)
    {
        _tempStickerUndo = new(Stickers!, sticker, isRemoval: false);
        UndoManager.AddUndoItem(_tempStickerUndo);
    }

    private void HandleTransformStickerEnd(Sticker sticker)
    {
        NoteChange();
        // Another sticker may still wait for its end.
        var placing = _tempStickerUndo?.StickerGuid == sticker.StickerGuid ? _tempStickerUndo : null;
        if (!IsStickerOffCanvas(sticker))
        {
            placing?.UpdateStickerInfo(sticker);
            return;
        }

        Log.Message($"{sticker.StickerItem.Name} sticker off canvas, removing...");
        if (placing != null)
        {
            sticker.Node.Box!.Place = placing.Position;
            UndoManager.AddUndoItem(new UndoSticker(Stickers!, sticker, isRemoval: true));
        }

        Stickers!.DeselectSticker(sticker);
        Stickers.RemoveSticker(sticker);
    }

    private void HandleFinalizeSticker(Sticker sticker)
    {
        if (_tempStickerUndo != null && UndoManager.PeekLastUndo == _tempStickerUndo)
            UndoManager.CancelLastUndo();
        _tempStickerUndo = null;
        UndoManager.AddUndoItem(new UndoSticker(Stickers!, sticker, isRemoval: false));
    }

    /// <summary>The bin lies close to the handles, and small fingers miss.</summary>
    private void HandleRemovedSticker(Sticker sticker) => UndoManager.AddUndoItem(new UndoSticker(Stickers!, sticker, isRemoval: true));

    /// <summary>True when nothing worth grabbing is left on the page.</summary>
    private bool IsStickerOffCanvas(Sticker sticker)
    {
        var (place, _, size) = Stickers!.GetStickerTransform(sticker);
        // Of a wide one nothing would be left of the height, and less than that would take it while its middle is still on the page.
        var core = Rect.Around(place, new(size.X / 2, MathF.Max(size.Y - size.X / 2, 0)));
        return !core.Overlaps(Rect.Around(Vector2.Zero, Size));
    }
}
