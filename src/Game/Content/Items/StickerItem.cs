namespace Pelmora.Content.Items;

/// <summary>A sticker, or a picture without colours to draw on.</summary>
public sealed class StickerItem : BaseInventoryData
{
    public StickerItem(StickerData data) => (Id, Group, Data) = (data.Id, data.Group, data);

    public StickerData Data { get; }
    public string StickerId => Data.Id;
    public string Name => Data.Asset;
    public Picture? Sticker { get; set; }
    public Picture? Thumb => Sticker;

    /// <summary>The small picture on its button.</summary>
    public Picture? StickerIcon { get; set; }

    /// <summary>The child has drawn it out of its drawer, and it drops where the finger lets it go.</summary>
    public bool DragOut { get; set; }

    /// <summary>Where the finger has held it, in shares of its button from the middle.</summary>
    public Vector3 DragOffset { get; set; }
}
