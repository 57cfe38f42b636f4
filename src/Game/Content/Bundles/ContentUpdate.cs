using System.Collections.Concurrent;
using System.Text;
using Pelmora.Engine.Files;
using Pelmora.Engine.Platform;

namespace Pelmora.Content.Bundles;

/// <summary>
/// A newer version of the content, on its way to this computer. The host is a folder of plain files on the web: "1.0.0.txt" names
/// the version of the content for that version of the game, and the folder of that name holds what the content builder makes.
/// Finding, fetching and finishing are for a worker.
/// </summary>
internal sealed class ContentUpdate
{
    private const float AnswerSeconds = 5;
    private const int LongestVersion = 100;

    /// <summary>What the child makes comes first: this much of the disk is left for it.</summary>
    private const long SpareBytes = 64 << 20;

    private readonly Uri _folder;
    private readonly ContentVersion _arriving;
    private readonly ContentVersion? _before;

    // What the game has not come with; of that, what the version before has fetched, and what nobody has.
    private readonly BundleManifestEntry[] _newer;
    private readonly BundleManifestEntry[] _inherited;
    private readonly BundleManifestEntry[] _wanted;
    private readonly ConcurrentDictionary<string, long> _bytesArrived = [];
    private CancellationTokenSource _stopping = new();
    private Task _rest = Task.CompletedTask;

    private ContentUpdate(string version, Uri folder, ContentVersion arriving, ContentVersion? before)
    {
        (Version, _folder, _arriving, _before) = (version, folder, arriving, before);
        _newer = arriving.Beyond(ContentVersion.Packaged);
        var absent = Array.FindAll(_newer, bundle => !arriving.Verifies(bundle));
        _inherited = Array.FindAll(absent, bundle => before != null && before.Holds(bundle) && before.Verifies(bundle));
        _wanted = [.. absent.Except(_inherited)];
    }

    public string Version { get; }
    public IReadOnlyList<BundleManifestEntry> Bundles => _arriving.Bundles;

    /// <summary>A bundle could not be fetched.</summary>
    public bool IsMissingSomething { get; private set; }

    /// <summary>What is still missing is left for another time.</summary>
    public bool IsStopped => _stopping.IsCancellationRequested;

    /// <summary>The share of the bytes to be fetched that has come; it never falls.</summary>
    public float Progress => _wanted.Length == 0 ? 1 : (float)_bytesArrived.Values.Sum() / _wanted.Sum(bundle => bundle.Length);

    /// <summary>Whether the disk takes what has still to come.</summary>
    public bool HasRoom()
    {
        var bytesToCome = _wanted.Concat(_inherited)
            .Sum(bundle => (double)bundle.Length - _bytesArrived.GetValueOrDefault(bundle.Name));
        try
        {
            return new DriveInfo(Data.PDP_PATH).AvailableFreeSpace >= bytesToCome + SpareBytes;
        }
        catch (Exception exception) when (exception is ArgumentException or IOException or UnauthorizedAccessException)
        {
            // A folder on the network does not tell.
            return true;
        }
    }

    /// <summary>
    /// None when the host has nothing newer, or only a version that was refused. Throws <see cref="WebFileException"/> when it
    /// cannot be asked, and <see cref="InvalidDataException"/> when its answer is of no use.
    /// </summary>
    public static ContentUpdate? Find(string host, string current, string refused)
    {
        if (!WebAddress.TryParse(host.TrimEnd('/') + "/", out var address))
            throw new WebFileException($"'{host}' is no address", 0, null);
        var version =
            Encoding.UTF8.GetString(WebFiles.Current.Read(new(address, App.Current.Settings.Version + ".txt"), AnswerSeconds))
                .TrimStart('\uFEFF').Trim();
        if (version == current || version == refused)
            return null;
        // The network of a hotel answers everything with its own page.
        if (version.Length > LongestVersion)
            throw new InvalidDataException($"{address} names no version.");

        var cache = RemoteManager.FolderOf(version);
        var folder = new Uri(address, Uri.EscapeDataString(version) + "/");
        var source = new Uri(folder, BundleManifest.FileName);
        var manifest = BundleManifest.Parse(WebFiles.Current.Read(source, AnswerSeconds), source.ToString());
        return new(version, folder, new(cache, manifest), ContentVersion.Cached(current));
    }

    /// <summary>Whether the bundle has to be fetched.</summary>
    public bool Needs(BundleManifestEntry bundle) => _wanted.Contains(bundle);

    public Uri AddressOf(BundleManifestEntry bundle) =>
        new(_folder, string.Join('/', bundle.Name.Split('/').Select(Uri.EscapeDataString)) + ".bundle");

    public void Stop() => _stopping.Cancel();

    /// <summary>Fetches beside the game what nobody has waited for. The next start finds it on the disk.</summary>
    public void GoOn(float patienceSeconds)
    {
        (_stopping, IsMissingSomething) = (new(), false);
        _rest = Task.Run(() =>
            Array.TrueForAll(_wanted, bundle => _arriving.Verifies(bundle) || Fetch(bundle, patienceSeconds) == null));
    }

    /// <summary>Returns when nothing is written any more.</summary>
    public void End()
    {
        Stop();
        Task.WaitAny(_rest);
    }

    /// <returns>why it has not come, or nothing</returns>
    public WebFileException? Fetch(BundleManifestEntry bundle, float patienceSeconds)
    {
        try
        {
            WebFiles.Current.Fetch(AddressOf(bundle), _arriving.PathOf(bundle), bundle.Length, bundle.Checksum, patienceSeconds,
                bytes =>
                    _bytesArrived[bundle.Name] = Math.Clamp(bytes, _bytesArrived.GetValueOrDefault(bundle.Name), bundle.Length),
                _stopping.Token);
            return null;
        }
        catch (WebFileException exception)
        {
            IsMissingSomething = true;
            return exception;
        }
    }

    /// <summary>
    /// All bundles are here: from now on the version counts. Throws <see cref="InvalidDataException"/> when the game could not
    /// start with it.
    /// </summary>
    public void Finish()
    {
        foreach (var bundle in _inherited)
        {
            var path = _arriving.PathOf(bundle);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
#pragma warning disable RS0030 // Nothing here counts before the manifest is written.
            File.Copy(_before!.PathOf(bundle), path, overwrite: true);
#pragma warning restore RS0030
        }

        Array.ForEach(_newer, TryOut);
        _arriving.WriteManifest();
    }

    /// <summary>A checksum only says that it has come as it was sent.</summary>
    private void TryOut(BundleManifestEntry entry)
    {
        using var bundle = Bundle.Open(_arriving.PathOf(entry), entry.Name);
        if (entry.Name != BundleManifest.MapBundle)
            return;
        var map = bundle.Entries.FirstOrDefault(asset => asset.Name == BundleManifest.MapName)
            ?? throw new InvalidDataException("Its map is missing.");
        RecordJson.Read<MasterAssetToBundleMap>(bundle.Read(map).Bytes);
    }
}
