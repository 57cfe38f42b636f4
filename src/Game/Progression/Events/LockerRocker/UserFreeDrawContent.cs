/*
 * Shows the thumbnail of the day's free drawing on the listed sprites, if it exists.
 */
namespace Pelmora.Progression.Events.LockerRocker;

/// <summary>A free drawing.</summary>
public sealed class UserFreeDrawContent : UserContent
{
    public IReadOnlyList<Sprite> SpriteRenderers { get; set; } = [];

    public void Setup() => Show(Managers.ArtOrganizer.GetFreeDrawPage(MadeId)?.Thumb, SpriteRenderers);
}
