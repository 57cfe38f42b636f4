/*
 * Bounds a changed part of a picture as an immutable box, in whatever units the caller uses; each
 * operation returns a new box.
 */
namespace Pelmora.Drawing.Painting;

/// <summary>An upright part of the page that grows with what it takes in.</summary>
internal readonly record struct PageArea(Vector2 Min, Vector2 Max)
{
    /// <summary>
    /// Min lies above Max, so the first With(point) gives exactly that point, still empty for want
    /// of width.
    /// </summary>
    public static readonly PageArea Nothing = new(new(float.MaxValue), new(float.MinValue));

    public bool IsEmpty => Min.X >= Max.X || Min.Y >= Max.Y;

    public static PageArea Whole(Vector2 size) => new(size / -2, size / 2);
    public PageArea With(Vector2 point) => new(Vector2.Min(Min, point), Vector2.Max(Max, point));
    public PageArea With(PageArea other) => new(Vector2.Min(Min, other.Min), Vector2.Max(Max, other.Max));
    public PageArea Within(PageArea other) => new(Vector2.Max(Min, other.Min), Vector2.Min(Max, other.Max));
    /// <summary>
    /// Growing an inverted box could make it look real, so an empty one stays empty.
    /// </summary>
    public PageArea Grown(float by) => IsEmpty ? this : new(Min - new Vector2(by), Max + new Vector2(by));
}
