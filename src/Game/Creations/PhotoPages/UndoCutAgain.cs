namespace Pelmora.Creations.PhotoPages;

/// <summary>More that was rubbed out of what had been cut out of the photo. It stays where the child has moved it.</summary>
public sealed class UndoCutAgain(StickerSurface stickers, Sticker sticker, Picture rest) : UndoItem
{
    private readonly StickerItem _item = sticker.StickerItem;
    private readonly string _guid = sticker.StickerGuid;

    // As much of the page as before, so that it stays as large.
    private Picture _other = new()
    {
        Texture = rest.Texture, Uv = sticker.StickerItem.Sticker!.Uv, Size = sticker.StickerItem.Sticker.Size,
    };

    public override void Undo() => Change();
    public override void Redo() => Change();

    private void Change()
    {
        (_item.Sticker, _other) = (_other, _item.Sticker!);
        stickers.FindStickerByGuid(_guid)?.StickerImage.Picture = _item.Sticker;
    }
}
