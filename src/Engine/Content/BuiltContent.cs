namespace Pelmora.Engine.Content;

/// <summary>Where the built content lies: beside a packaged program, or in "bin" at the top of the source tree.</summary>
public static class BuiltContent
{
    /// <param name="name">"content" is the game's, "test-content" that of the tests</param>
    /// <exception cref="DirectoryNotFoundException">There is none.</exception>
    public static string Find(string name = "content")
    {
        var beside = Path.Combine(AppContext.BaseDirectory, name);
        if (File.Exists(Path.Combine(beside, BundleManifest.FileName)))
            return beside;

        for (var folder = AppContext.BaseDirectory; folder != null; folder = Path.GetDirectoryName(folder))
        {
            var built = Path.Combine(folder, "bin", name);
            if (File.Exists(Path.Combine(built, BundleManifest.FileName)))
                return built;
        }

        throw new DirectoryNotFoundException($"There is no built content '{name}' near {AppContext.BaseDirectory}.");
    }
}
