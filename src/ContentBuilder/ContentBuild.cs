using System.Collections.Concurrent;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.ContentBuilder.Videos;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder;

/// <summary>Builds a content folder into bundles, and only those in which something has changed.</summary>
public sealed class ContentBuild(string contentFolder, string outputFolder, IReadOnlyList<IBuilder> builders)
{
    private sealed record Result(Source Source, BuiltSource Built);

    private readonly ConcurrentBag<ContentException> _errors = [];
    private HashSet<string>? _templates;

    /// <summary>Other content that is always there beside this one, so its templates may be used.</summary>
    public ContentBuild? Foundation { get; init; }

    /// <summary>What is wrong, by file and line. With errors, the output folder stays as it was.</summary>
    public IReadOnlyList<ContentException> Errors =>
        [.. _errors.OrderBy(error => error.Path, StringComparer.Ordinal).ThenBy(error => error.Line)];

    public bool Run()
    {
        var stampPath = Path.Combine(outputFolder, "build.stamp");
        Directory.CreateDirectory(outputFolder);
        using var turn = BuildCache.WaitForTurn(Path.Combine(outputFolder, "build.lock"));
        var stamp = MakeStamp();
        if (File.Exists(stampPath) && File.ReadAllText(stampPath) == stamp)
            return true;

        var folder = new ContentFolder(contentFolder, builders);
        folder.Read();
        foreach (var error in folder.Errors)
            _errors.Add(error);

        var results = new Result?[folder.Sources.Count];
        var turns = Enumerable.Range(0, results.Length).ToLookup(i => BuilderOf(folder.Sources[i]).ComesLast);
        var places = turns[false].ToLookup(i => BuilderOf(folder.Sources[i]).OneByOne);
        var cores = new ParallelOptions { MaxDegreeOfParallelism = Environment.ProcessorCount };
        Parallel.ForEach(places[false], cores, i => results[i] = Build(folder.Sources[i]));
        foreach (var i in places[true])
            results[i] = Build(folder.Sources[i]);
        // What comes last would only trip over the same mistakes again.
        if (_errors.IsEmpty)
            Parallel.ForEach(turns[true], cores, i => results[i] = Build(folder.Sources[i]));
        var built = results.OfType<Result>().ToArray();
        CheckNames(built);
        if (!_errors.IsEmpty || Pack(built) is not { } bundles)
            return false;

        new BundleFolder(outputFolder).Write(bundles);
        new FilmFolder(outputFolder).Write(built.Select(result => result.Built));
        BuildCache.Prune();
        File.WriteAllText(stampPath, stamp);
        return true;
    }

    private bool HasTemplate(string name)
    {
        if (_templates == null)
        {
            var folder = new ContentFolder(contentFolder, builders);
            folder.Read();
            _templates = [.. folder.Sources.Where(source => source.Ending == ".xml").Select(source => source.Name)];
        }

        return _templates.Contains(name) || Foundation?.HasTemplate(name) == true;
    }

    private IBuilder BuilderOf(Source source) => builders.First(builder => builder.Endings.Contains(source.Ending));

    private Result? Build(Source source)
    {
        try
        {
            return new(source, BuildCache.Get(source, BuilderOf(source)));
        }
        catch (ContentException exception)
        {
            _errors.Add(exception);
            return null;
        }
        catch (Exception exception)
        {
            throw new InvalidOperationException($"The builder failed at {source.Path}.", exception);
        }
    }

    private IReadOnlyList<BuiltBundle>? Pack(IReadOnlyList<Result> results)
    {
        try
        {
            return [.. results.GroupBy(
                result => result.Source.Bundle,
                result => (result.Source, FilmFolder.RestOf(result.Built)),
                (bundle, sources) => new BuiltBundle(bundle, [.. Atlas.PackAll(sources)]))];
        }
        catch (ContentException exception)
        {
            _errors.Add(exception);
            return null;
        }
    }

    private void CheckNames(IReadOnlyList<Result> results)
    {
        var known = new Dictionary<(string Kind, string Name), Source>();
        foreach (var result in results)
        {
            foreach (var asset in result.Built.Assets)
            {
                if (!known.TryAdd(asset, result.Source))
                    _errors.Add(result.Source.Wrong($"there is another {asset.Kind} '{asset.Name}' in {known[asset].Path}"));
            }
        }

        var uses = new TemplateUses(results.Select(result => result.Source));
        foreach (var error in uses.Check(name => known.ContainsKey((Template.Kind, name)) || Foundation?.HasTemplate(name) == true))
            _errors.Add(error);
    }

    /// <summary>Tells at a glance whether anything has changed since the last build.</summary>
    private string MakeStamp()
    {
        var code = new[] { typeof(ContentBuild), typeof(Bundle) }.Select(type => $"{type.Assembly.ManifestModule.ModuleVersionId}");
        var files = Directory.Exists(contentFolder) ? ContentFolder.FilesOf(new(contentFolder)) : [];
        return BuildCache.HashOf([.. code, .. files.Select(file => $"{file.FullName} {file.Length} {file.LastWriteTimeUtc.Ticks}")]);
    }
}
