using Pelmora.Engine.Video;

namespace Pelmora.ContentBuilder.Videos;

/// <summary>The films beside the bundles, each a file of its own.</summary>
internal sealed class FilmFolder(string outputFolder)
{
    private readonly string _folder = Path.Combine(outputFolder, VideoFile.Folder);

    /// <summary>Tells which films lie there. Comparing them all would take longer than most builds.</summary>
    private readonly string _list = Path.Combine(outputFolder, "build.films");

    /// <summary>What is left for a bundle: all but the film.</summary>
    public static BuiltSource RestOf(BuiltSource built) => built.Assets.All(asset => IsPacked(asset.Kind))
        ? built
        : new(built.Key, [.. built.Assets.Where(asset => IsPacked(asset.Kind))],
            () => [.. built.Load().Where(asset => IsPacked(asset.Kind))]);

    public void Write(IEnumerable<BuiltSource> sources)
    {
        var stale = Directory.Exists(_folder) ? Directory.GetFiles(_folder).ToHashSet() : [];
        var films = sources.Where(built => built.Assets.Any(asset => asset.Kind == FilmBuilder.Kind)).ToArray();
        var keys = films.Select(film => film.Key).ToArray();
        if (stale.Count == films.Length && File.Exists(_list) && File.ReadAllLines(_list).SequenceEqual(keys))
            return;
        foreach (var film in films.SelectMany(built => built.Load()).Where(asset => asset.Kind == FilmBuilder.Kind))
        {
            var path = Path.Combine(_folder, film.Name + ".film");
            if (!stale.Remove(path) || !film.Bytes.Span.SequenceEqual(File.ReadAllBytes(path)))
                BuildCache.Fill(path, temporary => File.WriteAllBytes(temporary, film.Bytes.Span));
        }

        foreach (var path in stale)
            File.Delete(path);
        File.WriteAllLines(_list, keys);
    }

    private static bool IsPacked(string kind) => kind != FilmBuilder.Kind;
}
