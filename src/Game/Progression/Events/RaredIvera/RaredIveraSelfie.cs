/*
 * Shows the pet photo named in the misc record on the door and, when tapped, leaves through the
 * room's GoAndPlay to take another, handing over the key under which LoadSelfie looks.
 */
namespace Pelmora.Progression.Events.RaredIvera;

/// <summary>A photo of the child's pet on the door. A touch takes another one.</summary>
public sealed class RaredIveraSelfie : Component
{
    /// <summary>In the misc record: the photo.</summary>
    private const string PhotoKey = "RaredIveraSelfie2023";

    private string _selfieId = "";

    /// <summary>Its first material has the photo.</summary>
    public required Drawable SelfieRenderer { get; set; }

    public void OnTap()
    {
        // Nothing happens while a task or a reveal has the room; UpdateVisuals itself does not
        // check this.
        if (Managers.LocationManager.GetCurrentLocation<RaredIveraLocation>() is { ActivityButtonPressed: false })
            UpdateVisuals();
    }

    public void UpdateVisuals()
    {
        if (Managers.LocationManager.GetCurrentLocation<RaredIveraLocation>() is not { } hub)
            return;
        // The first of the recent pets, else the first in the list; with no pet at all the id is
        // empty.
        var pet = RecentPets.Tidy().FirstOrDefault() ?? Managers.PetBuilder.PetsList.FirstOrDefault()?.Id ?? "";
        hub.GoAndPlay(new(ActivityLauncherType.PetSelfie)
        {
            ContentID = _selfieId,
            CharacterId = pet,
            DestinationData = { [DestinationKey.MiscSaveTo] = PhotoKey, [DestinationKey.BackOverride] = hub.Name },
        });
    }

    public void LoadSelfie()
    {
        _selfieId = Keepsake.Read(PhotoKey);
        // When no photo is found, the material stays as it is.
        if (Managers.MediaOrganizer.LoadMedia(MediaType.PetSelfie, _selfieId) is { } photo)
            ApplyTexture(photo.Media.Texture);
    }

    public void ApplyTexture(Texture texture) => Keepsake.Paint(SelfieRenderer.OwnMaterials()[0], texture, Color.White);

    protected override void OnCreated()
    {
        if (Keepsake.IsGameUp)
            LoadSelfie();
    }
}
