namespace Pelmora.Drawing.Stickers;

/// <summary>A sticker as it was when fingers took hold of it, and what becomes of it when they move.</summary>
/// <param name="Point">where a finger is, seen from the sticker's middle; of two fingers, the way from one to the other</param>
/// <param name="Degrees">how far the sticker was turned</param>
public readonly record struct StickerGrip(Vector2 Point, Vector2 Size, float Degrees)
{
    public const float Smallest = 70;

    /// <summary>The smaller side is never too small, and then the larger one not too large.</summary>
    public static Vector2 Limit(Vector2 size, float smallest = Smallest, float largest = float.MaxValue)
    {
        size = Vector2.Max(size, Vector2.One);
        var (small, large) = (MathF.Min(size.X, size.Y), MathF.Max(size.X, size.Y));
        return size * (small < smallest ? smallest / small : large > largest ? largest / large : 1);
    }

    /// <summary>The corner of the sticker follows a finger outwards and inwards.</summary>
    public Vector2 SizeAt(Vector2 point) => Size + new Vector2((point.Length() - Point.Length()) * MathF.Sqrt(2));

    /// <summary>Two fingers stretch the sticker with them.</summary>
    public Vector2 SizeBetween(Vector2 pinch) => Size * (pinch.Length() / MathF.Max(Point.Length(), 1));

    /// <summary>In degrees, against the clock.</summary>
    public float TurnTo(Vector2 point) =>
        MathF.Atan2(Point.X * point.Y - Point.Y * point.X, Vector2.Dot(Point, point)) * 180 / MathF.PI;
}
