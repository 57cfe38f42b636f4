namespace Pelmora.Progression.Events.LockerRocker;

/// <summary>A photo with a pet.</summary>
public sealed class UserPetSelfieContent : UserContent
{
    public IReadOnlyList<Sprite> SpriteRenderers { get; set; } = [];

    /// <param name="host">runs what this has to wait for</param>
    public IEnumerator<Step> Setup(Component host)
    {
        var id = MadeId;
        if (id.Length == 0)
            yield break;
        yield return Step.After(host.Run(Managers.MediaOrganizer.LoadMedia(MediaType.PetSelfie, oldestFirst: false, limit: 0, DateTime.MinValue, DateTime.MinValue,
            photos => Show(Array.Find(photos, photo => photo.Id == id)?.Media, SpriteRenderers))));
    }
}
