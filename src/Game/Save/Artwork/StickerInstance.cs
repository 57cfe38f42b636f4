namespace Pelmora.Save.Artwork;

/// <summary>A placed sticker as drawings keep it.</summary>
public sealed class StickerInstance
{
    public string StickerItemId = "";
    public string StickerGuid = "";
    public Vector2 Pos;
    public Vector3 EulerAngles;

    /// <summary>Its width and height, and no factor.</summary>
    public Vector2 Scale;

    /// <summary>The higher one lies on top.</summary>
    public int OrderIndex;
}
