namespace Pelmora.Progression.Events.LockerRocker;

/// <summary>A page that the child has coloured.</summary>
public sealed class UserColoringContent : UserContent
{
    public IReadOnlyList<Sprite> SpriteRenderers { get; set; } = [];

    public void Setup() => Show(Managers.ArtOrganizer.GetPage(MadeId)?.SaveThumb, SpriteRenderers);
}
