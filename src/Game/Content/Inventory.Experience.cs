namespace Pelmora.Content;

// At an exhibition there are pets and photos before any child has come; see ExperienceAdminData.
public sealed partial class Inventory
{
    private const int PhotoQuality = 90;

    /// <summary>Each pet wears the picture that is named like its id, and one without a picture is left out.</summary>
    public FrameTask LoadExperiencePets(IReadOnlyList<PetDefinition>? pets, IReadOnlyList<PetHabitatAssignment>? homes) =>
        Run(LoadExperiencePetsAsync(pets, homes));

    /// <summary>Puts pictures of the content among the portraits of pets, the first as the newest.</summary>
    public FrameTask LoadExperienceGallery(IReadOnlyList<string>? pictures) => Run(LoadExperienceGalleryAsync(pictures));

    private IEnumerator<Step> LoadExperiencePetsAsync(
        IReadOnlyList<PetDefinition>? pets, IReadOnlyList<PetHabitatAssignment>? homes)
    {
        if (pets == null)
        {
            Log.Error("Experience Default Pets is not found.");
            yield break;
        }

        var builder = Managers.PetBuilder;
        yield return Step.AfterAll([.. pets.Select(pet => Borrow(pet, skin =>
        {
            // The child will dress and rename it, and the data file stays as it is.
            var own = pet.Copy();
            (own.Parts, own.Accessories) = ([.. pet.Parts], [.. pet.Accessories]);
            if (builder.Skins.Write(pet.Id + ".png", skin.EncodePng()).Length > 0)
                builder.AddUserPet(own, save: false);
        }))]);

        builder.SaveUserPets();
        foreach (var home in homes ?? [])
            builder.SetHabitatAssignment(home.PetId, home.HabitatId, save: false);
        builder.SaveHabitatAssignments();
    }

    private IEnumerator<Step> LoadExperienceGalleryAsync(IReadOnlyList<string>? pictures)
    {
        if (pictures == null)
        {
            Log.Error("Experience Gallery Data is not found.");
            yield break;
        }

        foreach (var name in pictures.Reverse())
        {
            yield return Step.After(Borrow(new MediaDefinition { Id = name }, picture =>
                Managers.MediaOrganizer.SaveMedia(MediaType.PetPortrait, picture, keepsTransparency: false,
                    PhotoQuality, name, name)));
            // Photos are ordered by their times.
            yield return Step.NextFrame;
        }
    }

    /// <summary>Has the picture that is named like the entry only for as long as it is used.</summary>
    private FrameTask Borrow(BaseData entry, Action<Texture> use) =>
        LoadForData<Texture>("Sprite Texture", entry.Id, entry, picture =>
        {
            use(picture);
            Managers.AssetBundleHelperManager.UnloadAssetFromMap<Texture>(entry.Id);
        });
}
