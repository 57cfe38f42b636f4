namespace Pelmora.ContentBuilder;

/// <summary>Where the game's sources lie; the builder is a tool of theirs and always runs among them.</summary>
public static class Repository
{
    public static string Folder { get; } = Find();

    private static string Find()
    {
        var folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Pelmora.slnx")))
        {
            folder = Path.GetDirectoryName(folder)
                ?? throw new DirectoryNotFoundException("The builder runs among the game's sources.");
        }

        return folder;
    }
}
