using Pelmora.Engine.Files;

namespace Pelmora.SaveTorture;

/// <summary>One of the files in a game's folder.</summary>
internal sealed record Document(string Folder, string Name)
{
    /// <summary>The saves. The first two have copies in the cloud.</summary>
    public static readonly string[] Saves = ["Player", "Admin", "Device", "World"];

    /// <summary>
    /// One of each form in which the game writes. "Pets" also stands for the lists of their homes and of photos, "Drawing" for
    /// all that is painted on a canvas, and "Photo" for thumbnails and pages that children make. The device's id, the answer
    /// about A/B tests and the key of the secrets go the way of "Reminders", but are written once and not again. Logs and fetched
    /// content may be lost.
    /// </summary>
    public static readonly string[] Names =
    [
        .. Saves, "Pets", "Habitat", "Skin", "Drawing", "Photo", "Preferences", "Reminders", "Secrets",
    ];

    /// <summary>Moments in the saves; the world's has none.</summary>
    public static readonly string[] Dates = ["_lastRewardTime", "_installDate", "LastAlert"];

    public string File => Path.GetFullPath(Path.Combine(Folder, Name switch
    {
        "Admin" => "GameSave/Admin.txt",
        "Pets" => "UserPets/UserPets.txt",
        "Skin" => "Skins/Momo_Tex",
        "Drawing" => "ColoringSaves/FreeDraw/fd_momo.gz",
        "Photo" => "Photos/PetPortrait/momo.png",
        "Habitat" => "GameSave/HabitatSave_HabitatBeach.txt",
        "Preferences" => "Preferences.json",
        "Reminders" => "notifications.bin",
        "Secrets" => "Credentials/Secrets",
        _ => $"GameSave/{Name}Save.txt",
    }));

    public string FileName => Path.GetFileName(File);
    public string SaveFolder => Path.GetDirectoryName(File)!;
    public string KeptFolder => Path.Combine(SaveFolder, SafeFile.KeptFolder);
    public string CloudFile => Path.Combine(CloudIn(Folder), Name == "Admin" ? "ADMIN" : "MEMBERS");

    private bool IsSave => Saves.Contains(Name);
    private bool IsText => IsSave || Name is "Pets" or "Habitat" or "Preferences";

    /// <summary>A game has a cloud while there is this folder.</summary>
    public static string CloudIn(string folder) => Path.Combine(folder, "Cloud");

    public string Kept(string ending) => Path.Combine(KeptFolder, $"{FileName}.{ending}");

    public bool CanSuffer(Harm harm) => harm switch
    {
        Harm.HostileCloud => Name is "Player" or "Admin",
        Harm.Future or Harm.NullInside => IsSave,
        Harm.AbsurdDate => IsSave && Name != "World",
        Harm.WrongType => IsText,
        // Preferences may have any names.
        Harm.Foreign => IsText && Name != "Preferences",
        Harm.Null => IsText || Name is "Reminders" or "Secrets",
        // A new photo takes the place of the old one, whatever has become of that, and of reminders all that can be read are.
        Harm.BothDamaged => Name is not ("Photo" or "Reminders"),
        _ => true,
    };
}
