namespace Pelmora.Drawing.Stickers;

/// <summary>The order of stickers in the drawer: by id, whatever its letters' case.</summary>
public sealed class StickerComparer : IComparer<StickerItem>
{
    public int Compare(StickerItem? one, StickerItem? other) =>
        string.Compare(one?.Id, other?.Id, StringComparison.CurrentCultureIgnoreCase);
}
