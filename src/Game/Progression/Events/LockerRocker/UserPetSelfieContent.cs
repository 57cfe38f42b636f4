/*
 * Puts the day's saved pet photo on the listed sprites, which stay unchanged when none is found.
 */
namespace Pelmora.Progression.Events.LockerRocker;

/// <summary>A photo with a pet.</summary>
public sealed class UserPetSelfieContent : UserContent
{
    public IReadOnlyList<Sprite> SpriteRenderers { get; set; } = [];

    public void Setup() => Show(Managers.MediaOrganizer.LoadMedia(MediaType.PetSelfie, MadeId)?.Media, SpriteRenderers);
}
