using Pelmora.Engine.Files;

namespace Pelmora.SaveTorture;

/// <summary>One of the documents in a game's folder, and where its files are.</summary>
internal sealed record Document(string Folder, string Name)
{
    /// <summary>The first two have copies in the cloud.</summary>
    public static readonly string[] Names = ["Player", "Admin", "Device", "World"];

    public string SaveFolder => Path.Combine(Folder, "GameSave");
    public string KeptFolder => Path.Combine(SaveFolder, SafeFile.KeptFolder);
    public string FileName => Name == "Admin" ? "Admin.txt" : Name + "Save.txt";
    public string File => Path.Combine(SaveFolder, FileName);
    public string CloudFile => Path.Combine(CloudIn(Folder), Name == "Admin" ? "ADMIN" : "MEMBERS");

    /// <summary>A game has a cloud while there is this folder.</summary>
    public static string CloudIn(string folder) => Path.Combine(folder, "Cloud");

    public string Kept(string ending) => Path.Combine(KeptFolder, $"{FileName}.{ending}");
}
