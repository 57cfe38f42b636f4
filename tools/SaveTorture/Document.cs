using Pelmora.Engine.Files;

namespace Pelmora.SaveTorture;

/// <summary>One of the files in a game's folder.</summary>
internal sealed record Document(string Folder, string Name)
{
    /// <summary>The saves. The first two have copies in the cloud.</summary>
    public static readonly string[] Saves = ["Player", "Admin", "Device", "World"];

    /// <summary>What children make has files of other forms: a list, a picture, a packed text.</summary>
    public static readonly string[] Names = [.. Saves, "Pets", "Skin", "Drawing"];

    public string File => Path.Combine(Folder, Name switch
    {
        "Admin" => "GameSave/Admin.txt",
        "Pets" => "UserPets/UserPets.txt",
        "Skin" => "Skins/Momo_Tex",
        "Drawing" => "ColoringSaves/FreeDraw/fd_momo.gz",
        _ => $"GameSave/{Name}Save.txt",
    });

    public string FileName => Path.GetFileName(File);
    public string SaveFolder => Path.GetDirectoryName(File)!;
    public string KeptFolder => Path.Combine(SaveFolder, SafeFile.KeptFolder);
    public string CloudFile => Path.Combine(CloudIn(Folder), Name == "Admin" ? "ADMIN" : "MEMBERS");

    private bool IsSave => Saves.Contains(Name);
    private bool IsPicture => Name is "Skin" or "Drawing";

    /// <summary>A game has a cloud while there is this folder.</summary>
    public static string CloudIn(string folder) => Path.Combine(folder, "Cloud");

    public string Kept(string ending) => Path.Combine(KeptFolder, $"{FileName}.{ending}");

    public bool CanSuffer(Harm harm) => harm switch
    {
        Harm.HostileCloud => Name is "Player" or "Admin",
        Harm.Future or Harm.NullInside => IsSave,
        // Without its file a picture is no longer listed.
        Harm.Null or Harm.WrongType or Harm.Deleted => !IsPicture,
        _ => true,
    };

    /// <summary>Only the canvas, which is not here, knows not to save over a drawing that it could not open.</summary>
    public bool CanMeet(Hindrance hindrance) => !IsPicture || hindrance is not (Hindrance.Held or Hindrance.Closed);
}
