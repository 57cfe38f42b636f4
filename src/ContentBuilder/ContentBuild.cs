using System.Collections.Concurrent;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.ContentBuilder.Videos;
using Pelmora.Engine.Content;
using Pelmora.Engine.Platform;

namespace Pelmora.ContentBuilder;

/// <summary>Builds a content folder into bundles, and only those in which something has changed.</summary>
public sealed class ContentBuild(string contentFolder, string outputFolder, IReadOnlyList<IBuilder> builders)
{
    private sealed record Result(Source Source, BuiltSource Built);

    /// <summary>One or two always wait, for the graphics card or for each other. Many more would only take memory.</summary>
    private static readonly int WorkerCount = Math.Min(Environment.ProcessorCount, 12) + 2;

    private readonly ConcurrentBag<ContentException> _errors = [];
    private HashSet<string>? _templates;

    /// <summary>Other content that is always there beside this one, so its templates may be used.</summary>
    public ContentBuild? Foundation { get; init; }

    /// <summary>Gets a line every few seconds that says how far the build is.</summary>
    public Action<string>? Tell { get; init; }

    /// <summary>What is wrong, by file and line. With errors, the output folder stays as it was.</summary>
    public IReadOnlyList<ContentException> Errors =>
    [
        // All that is made of a faulty source trips over the same mistake.
        .. _errors.DistinctBy(error => error.Describe("")).OrderBy(error => error.Path, StringComparer.Ordinal)
            .ThenBy(error => error.Line),
    ];

    public bool Run()
    {
        var stampPath = Path.Combine(outputFolder, "build.stamp");
        Directory.CreateDirectory(outputFolder);
        using var progress = new Progress(Tell);
        using var turn = BuildCache.WaitForTurn(Path.Combine(outputFolder, "build.lock"));
        var stamp = MakeStamp();
        if (File.Exists(stampPath) && File.ReadAllText(stampPath) == stamp)
            return true;

        var folder = new ContentFolder(contentFolder, builders);
        folder.Read();
        foreach (var error in folder.Errors)
            _errors.Add(error);

        var built = BuildAll(folder.Sources, progress);
        progress.State = "packing the bundles";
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

    private Result[] BuildAll(IReadOnlyList<Source> sources, Progress progress)
    {
        // Each kind is spread over the whole build: so the graphics card works beside the processor from start to end, the
        // hungry ones do not all come at once, and the share that is done tells how long the rest will take.
        var waiting = new ConcurrentQueue<int>(Enumerable.Range(0, sources.Count)
            .GroupBy(i => BuilderOf(sources[i]))
            .SelectMany(kind => kind.Select((i, place) => (Source: i, Turn: (float)place / (kind.Count() + 1))))
            .OrderBy(item => item.Turn)
            .Select(item => item.Source));
        var results = new Result?[sources.Count];
        var done = 0;
        MainThread.Serve(() => Task.WhenAll(
            Enumerable.Range(0, WorkerCount).Select(_ => Task.Factory.StartNew(Work, TaskCreationOptions.LongRunning))));
        return [.. results.OfType<Result>()];

        void Work()
        {
            while (waiting.TryDequeue(out var i))
            {
                progress.State = $"{done * 100 / sources.Count}% done, at {sources[i].Name}";
                try
                {
                    results[i] = Build(sources[i]);
                }
                catch
                {
                    waiting.Clear();
                    throw;
                }

                Interlocked.Increment(ref done);
            }
        }
    }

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
        catch (Exception exception) when (exception is not (ToolMissingException or GraphicsUnavailableException))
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
        foreach (var error in uses.Check(name => known.ContainsKey((Template.Kind, name))
            || Foundation?.HasTemplate(name) == true))
            _errors.Add(error);
    }

    /// <summary>Tells at a glance whether anything has changed since the last build.</summary>
    private string MakeStamp()
    {
        var code =
            new[] { typeof(ContentBuild), typeof(Bundle) }.Select(type => $"{type.Assembly.ManifestModule.ModuleVersionId}");
        var files = Directory.Exists(contentFolder) ? ContentFolder.FilesOf(new(contentFolder)) : [];
        return BuildCache.HashOf(
            [.. code, .. files.Select(file => $"{file.FullName} {file.Length} {file.LastWriteTimeUtc.Ticks}")]);
    }
}
