/*
 * Carries plain values that the hub reads in its second batch from DefaultExpAdminData, a name the
 * attribute gives because it differs from the class.
 */
namespace Pelmora.Content.DataFiles;

/// <summary>Settings for playing at an exhibition.</summary>
[DataAsset("DefaultExpAdminData", Batch = DataBatch.Second)]
public sealed class ExperienceAdminData : DataFile
{
    public int SessionLength;
    /// <summary>
    /// Keys in the data file are field names, so this spelling must change in both places or in
    /// neither.
    /// </summary>
    public int InatciveGamePlayTimer;
    public int InactiveDialogTimer;
    public bool SoundOn;
    public bool MusicOn;
    public string ActiveTheme = "";
    public List<string> DefaultGallery = [];
    public List<PetDefinition> DefaultPets = [];
    public List<PetHabitatAssignment> DefaultHabitats = [];
}
