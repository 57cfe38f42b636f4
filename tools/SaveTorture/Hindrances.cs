namespace Pelmora.SaveTorture;

/// <summary>What keeps a running game from its files.</summary>
public enum Hindrance
{
    Free,

    /// <summary>The place where a new version is written first is taken.</summary>
    Blocked,

    /// <summary>Another program has the file open.</summary>
    Held,
    ReadOnly,

    /// <summary>The folder can be neither read nor written.</summary>
    Closed,
    FullDisk,
}

/// <summary>Puts hindrances in a game's way.</summary>
internal static class Hindrances
{
    private const long SmallDiskBytes = 256 << 20;
    private const UnixFileMode Reading = UnixFileMode.UserRead | UnixFileMode.UserExecute;

    public static bool IsSmall(string folder) => Directory.Exists(folder) && new DriveInfo(folder).TotalSize <= SmallDiskBytes;

    /// <summary>The result takes the hindrance away again.</summary>
    public static Action Put(Hindrance hindrance, Document document)
    {
        switch (hindrance)
        {
            case Hindrance.Blocked:
                File.Delete(document.Kept("new"));
                return Directory.CreateDirectory(document.Kept("new")).Delete;
            case Hindrance.Held:
                return File.Open(document.File, FileMode.Open, FileAccess.Read, FileShare.None).Dispose;
            case Hindrance.ReadOnly or Hindrance.Closed:
                Permit(hindrance == Hindrance.ReadOnly ? Reading : UnixFileMode.None, document.KeptFolder, document.SaveFolder);
                return () => Permit(Reading | UnixFileMode.UserWrite, document.SaveFolder, document.KeptFolder);
            case Hindrance.FullDisk:
                var filling = Path.Combine(document.Folder, "Filling");
                Fill(filling);
                return () => File.Delete(filling);
            default:
                return () => { };
        }
    }

    private static void Permit(UnixFileMode mode, params string[] folders)
    {
        if (OperatingSystem.IsWindows())
            throw new PlatformNotSupportedException();
        foreach (var folder in folders)
            File.SetUnixFileMode(folder, mode);
    }

    private static void Fill(string path)
    {
        using var file = new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0);
        var block = new byte[4096];
        try
        {
            while (file.Length < SmallDiskBytes)
            {
                // A disk that packs its files would never fill with zeros.
                Random.Shared.NextBytes(block);
                file.Write(block);
            }
        }
        catch (IOException)
        {
            // It is full.
        }
    }
}
