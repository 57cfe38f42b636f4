namespace Pelmora.Drawing.Stickers;

/// <summary>
/// A sticker on the page. Its node has its place and size; a part of it turns, so that the handles stay upright.
/// </summary>
public sealed class Sticker : Component
{
    private const float HandleReach = 75;

    /// <summary>Further out than this much more, a touch means the paper, however large the sticker is.</summary>
    private const float LongestReach = 180;

    /// <summary>Around a small sticker, the bin still leaves room for a finger.</summary>
    private const float SmallestRing = 300;
    private const float SmallestHandle = 80;
    private const float LargestByHandle = 800;

    /// <summary>Turns with the sticker.</summary>
    public required Node StickerRot { get; set; }
    public required Image StickerImage { get; set; }

    /// <summary>Is to be seen while the sticker is in hand.</summary>
    public required Node StickerControls { get; set; }

    /// <summary>Lies around the sticker, and carries the bin.</summary>
    public required Node Ring { get; set; }

    /// <summary>Carries the handles around the sticker.</summary>
    public required Node HandleContainer { get; set; }

    /// <summary>What fingers aim at around the sticker; it grows with it.</summary>
    public List<Node> Handles { get; set; } = [];

    public StickerItem StickerItem { get; private set; } = null!;
    public string StickerGuid { get; private set; } = "";

    /// <summary>A finger on the ring makes no side longer. What came larger must not jump when it is held.</summary>
    public float LargestSide { get; private set; }

    /// <summary>
    /// Seen from the middle of the sticker. Its handles stay in there, and of a very large one they lie over its picture.
    /// </summary>
    public Rect SpaceForHandles
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            PlaceHandles();
        }
    } = Rect.Around(Vector2.Zero, new(float.MaxValue));

    private float Aspect => StickerItem.Sticker is { Size: { X: > 0, Y: > 0 } size } ? size.X / size.Y : 1;

    /// <summary>Half the diagonal: the circle in which a finger grabs the sticker itself.</summary>
    private float CoreRadius => Node.Box!.Size.Length() / 2;

    public void InitSticker(StickerItem item, string guid, float width)
    {
        (StickerItem, StickerGuid) = (item, guid);
        StickerImage.Picture = item.Sticker;
        SetScale(width / Aspect);
        LargestSide = MathF.Max(MathF.Max(width, width / Aspect), LargestByHandle);
    }

    /// <summary>Makes it so high; the width follows from the picture.</summary>
    public void SetScale(float height)
    {
        Node.UseBox().Size = new(height * Aspect, height);
        PlaceHandles();
    }

    // Points are in the sticker's own space.
    public bool IsPointInCore(Vector2 point) => point.Length() <= CoreRadius;
    public bool IsPointInHandle(Vector2 point) =>
        !IsPointInCore(point) && point.Length() <= CoreRadius + MathF.Min(CoreRadius, LongestReach) + HandleReach;

    private void PlaceHandles()
    {
        var (space, wanted) = (SpaceForHandles, MathF.Max(CoreRadius * 2, SmallestRing));
        var (min, max) = (Vector2.Max(space.Min, new(wanted / -2)), Vector2.Min(space.Max, new(wanted / 2)));
        var size = MathF.Max(MathF.Min(max.X - min.X, max.Y - min.Y), SmallestRing);
        var reach = Vector2.Max(space.Size - new Vector2(size), Vector2.Zero) / 2;
        var middle = Vector2.Clamp((min + max) / 2, space.Center - reach, space.Center + reach);
        foreach (var circle in new[] { Ring, HandleContainer })
            (circle.UseBox().Size, circle.UseBox().Place) = (new(size), middle);
        foreach (var handle in Handles)
            handle.UseBox().Size = new(MathF.Max(size * 0.15f + 25, SmallestHandle));
    }
}
