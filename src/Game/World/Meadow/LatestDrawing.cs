/*
 * Fits the newest drawing that has a thumbnail into a sprite once, at the start.
 */
namespace Pelmora.World.Meadow;

/// <summary>Shows what the child has drawn last, as large as its place allows.</summary>
public sealed class LatestDrawing : Component
{
    public Vector2 Room { get; set; } = new(1.3f, 0.96f);

    protected override void OnStart()
    {
        var latest = Managers.ArtOrganizer.GetArtWorkInfo().Where(art => art.Thumb != null).MaxBy(art => art.LastUpdated);
        if (latest?.Thumb is not { } drawing || Find<Sprite>() is not { } sprite)
            return;
        // The part of the texture that the drawing fills, in pixels.
        var (width, height) = (drawing.Uv.Width * drawing.Texture.Width, drawing.Uv.Height * drawing.Texture.Height);
        sprite.Picture = drawing;
        // The smaller scale keeps the proportions: 400 by 300 becomes 1.28 by 0.96.
        sprite.Size = new Vector2(width, height) * MathF.Min(Room.X / width, Room.Y / height);
    }
}
