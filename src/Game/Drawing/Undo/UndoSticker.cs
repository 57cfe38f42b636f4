namespace Pelmora.Drawing.Undo;

/// <summary>A sticker that was placed, or one that was taken off, with its last place.</summary>
public sealed class UndoSticker(StickerSurface surface, Sticker sticker, bool isRemoval) : UndoItem
{
    private readonly StickerItem _item = sticker.StickerItem;
    private StickerInstance _placed = surface.Describe(sticker);

    public string StickerGuid => _placed.StickerGuid;
    public Vector2 Position => _placed.Pos;

    /// <summary>Remembers where the sticker is now.</summary>
    public void UpdateStickerInfo(Sticker sticker)
    {
        if (sticker.StickerGuid == StickerGuid)
            _placed = surface.Describe(sticker);
    }

    public override void Undo() => Show(isRemoval);
    public override void Redo() => Show(!isRemoval);

    private void Show(bool isShown)
    {
        var found = surface.FindStickerByGuid(StickerGuid);
        if (!isShown && found != null)
        {
            // The child may have moved or sized it since, and wants it back as it was last seen.
            _placed = surface.Describe(found);
            surface.RemoveSticker(found);
        }
        else if (isShown && found == null)
        {
            surface.CreateStickerInPlace(_placed, _item);
        }
        else if (isShown)
        {
            Log.Warning("UndoSticker.CreateSticker - Found existing sticker with same GUID!");
        }
    }
}
