namespace Pelmora.Engine.Platform;

/// <summary>Where the game's files are on this computer, unless it is told otherwise.</summary>
public static class GameFolders
{
    /// <summary>What the player makes, in the place that this system has for it.</summary>
    public static string Data => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
        "Pelmora");

    /// <summary>The built content: beside the program, or where the build puts it for those who work on the game.</summary>
    public static string Content =>
        Path.Combine(AppContext.BaseDirectory, "content") is var packaged && Directory.Exists(packaged)
            ? packaged
            : FindBuilt("content") ?? packaged;

    /// <summary>What the build has put into a folder of that name, if this runs among the sources.</summary>
    public static string? FindBuilt(string name)
    {
        for (var folder = AppContext.BaseDirectory; folder != null; folder = Path.GetDirectoryName(folder))
        {
            var built = Path.Combine(folder, "bin", name);
            if (Directory.Exists(built))
                return built;
        }

        return null;
    }
}
