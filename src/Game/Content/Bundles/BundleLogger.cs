/*
 * Collects what happens while content bundles are loaded and turns it into a readable text. A
 * bundle is first entered with AddNewDownload, which starts its time, and FinishDownloading later
 * fills in size, end, response code and error. ToString sorts these entries by response code and
 * size into failed, downloaded and cached ones, and adds the messages. Versions, cache names and
 * the bundle count are set from outside and should be in place before the text is made.
 */
using System.Globalization;
using System.Text;

namespace Pelmora.Content.Bundles;

/// <summary>The report of one update of the content, for people who wonder why it failed.</summary>
public sealed class BundleLogger
{
    /// <summary>
    /// Must stay above Separator: static fields are initialized in the order of the text, and
    /// Separator reads this one.
    /// </summary>
    private static readonly string Line = new('-', 45);
    private static readonly string Separator = string.Concat(Enumerable.Repeat(Environment.NewLine, 3)) + Line;

    public string FromVersion { get; set; } = "";
    public string ToVersion { get; set; } = "";
    public float StartTime { get; } = Now;
    public float EndTime { get; set; }
    public int BundleCount { get; set; }
    public string CacheRemoved { get; set; } = "";
    public string CacheAdded { get; set; } = "";
    public bool InitUpdate { get; set; }
    public Dictionary<string, BundleLog> Loads { get; } = [];
    public Dictionary<string, BundleLog> AlreadyLoaded { get; } = [];
    public List<string> Messages { get; } = [];

    /// <summary>From then on no more messages are taken.</summary>
    public bool LoadComplete { get; set; }

    /// <summary>
    /// Unscaled seconds of the game's clock, not a time of day. Logger and entries both use it, so
    /// their times can be compared.
    /// </summary>
    internal static float Now => (float)App.Current.Clock.UnscaledSeconds;

    /// <summary>
    /// The first entry for a name stays, with its hash and start time; adding the name again
    /// changes nothing.
    /// </summary>
    public void AddNewDownload(string bundle, string hash) => Loads.TryAdd(bundle, new(bundle, hash));
    /// <summary>
    /// Kept apart from Loads, so these bundles do not count among the loaded ones in the report.
    /// </summary>
    public void AddAlreadyLoaded(string bundle, string hash) => AlreadyLoaded.TryAdd(bundle, new(bundle, hash));

    public void FinishDownloading(string bundle, ulong bytes, long responseCode, string error)
    {
        // A bundle that was never entered is ignored, so AddNewDownload has to come first.
        if (!Loads.TryGetValue(bundle, out var load))
            return;
        (load.Mb, load.EndTime, load.ResposeCode, load.Error) = (bytes / 1024f / 1024f, Now, responseCode, error);
    }

    public void AddMessage(string location, string message)
    {
        if (!LoadComplete)
            Messages.Add(string.Create(CultureInfo.InvariantCulture, $"{Now} - [{location}] - {message}"));
    }

    public override string ToString()
    {
        // The three lists do not overlap, and together they hold every load. Code 200 is a
        // download, code 0 with 0 Mb is the cache, and the rest has failed: 404, for example, or
        // code 0 after 1.5 Mb had come.
        var failed = Loads.Values.Where(load => load is { ResposeCode: not 200 } and not { ResposeCode: 0, Mb: 0 }).ToList();
        var fetched = Loads.Values.Where(load => load.ResposeCode == 200).ToList();
        var cached = Loads.Values.Where(load => load is { ResposeCode: 0, Mb: 0 }).ToList();

        var text = new StringBuilder().AppendLine("*** UPDATE ASSET BUNDLES LOG ***");
        var moment = InitUpdate
            ? "Loading Bundles during Game Initialization: "
            : "Loading Bundles during Transition to Activity Map: ";
        // The time at which the text is made, not that at which the update began.
        text.AppendLine(moment + App.Current.Clock.LocalNow.ToString(CultureInfo.InvariantCulture));
        text.AppendLine($"Loading {BundleCount} bundles");
        text.AppendLine(FromVersion == ToVersion
            ? $"Loading Existing Version: {ToVersion}"
            : $"Updating to Version: {ToVersion} from: {FromVersion}{Environment.NewLine}");
        // The order of the cases matters: without an added cache the first one applies, whatever
        // was removed. The last is left for when both names are filled.
        text.AppendLine((CacheAdded, CacheRemoved) switch
        {
            ("", _) => $"Cache at: {ToVersion} Already existed. Restoring Previously Cached Data Version.",
            (_, "") => $"New Cache was added at: {CacheAdded}",
            _ => $"Cache at: {CacheRemoved} was removed to make room for new cache: {CacheAdded}",
        });
        text.AppendLine($"{Loads.Count} Bundles Loaded");

        text.AppendLine().AppendLine(Line).AppendLine($"FAILED LOADS: {failed.Count}");
        failed.ForEach(load => text.AppendLine($"{Label(load)}{load.Hash}\t{load.Error}"));
        text.AppendLine(Separator).AppendLine($"WEB DOWNLOADS: {fetched.Count}");
        // The invariant culture keeps the decimal point the same on every computer.
        fetched.ForEach(load => text.AppendLine(
            string.Create(CultureInfo.InvariantCulture,
                $"{Label(load)}{load.Mb:N1} Mb\t\t{load.TotalTime:N2} sec.\t\t{load.Hash}")));
        text.AppendLine(Separator).AppendLine($"LOADED FROM CACHE: {cached.Count}");
        cached.ForEach(load => text.AppendLine(Label(load) + load.Hash));
        text.AppendLine(Separator).AppendLine("MESSAGES");
        Messages.ForEach(message => text.AppendLine(message));
        return text.ToString();
    }

    /// <summary>Lets the next column begin at the same place in every line.</summary>
    private static string Label(BundleLog load) => $"\t{load.Name}{new string('\t', Math.Max(0, 11 - load.Name.Length / 4))}";
}

/// <summary>One bundle of the report.</summary>
public sealed class BundleLog(string name, string hash)
{
    public string Name => name;
    public string Hash => hash;
    public float Mb { get; set; }
    public float StartTime { get; } = BundleLogger.Now;
    public float EndTime { get; set; }

    /// <summary>0 until it ends.</summary>
    public long ResposeCode { get; set; }
    public string Error { get; set; } = "";
    /// <summary>
    /// Means something only after FinishDownloading has set the end; until then EndTime is 0 and
    /// the result is not a duration.
    /// </summary>
    public float TotalTime => EndTime - StartTime;
}
