using System.Text;
using Pelmora.Engine.Files;
using Pelmora.Engine.Platform;

namespace Pelmora.Content.Bundles;

/// <summary>
/// A newer version of the content, on its way to this computer. The host is a folder of plain files on the web: "1.0.0.txt" names
/// the version of the content for that version of the game, and the folder of that name holds what the content builder makes.
/// All work is for a worker.
/// </summary>
internal sealed class ContentUpdate
{
    private const float AnswerSeconds = 5;

    private readonly Uri _folder;
    private readonly ContentVersion _arriving;
    private readonly ContentVersion? _packaged;
    private readonly ContentVersion? _before;

    private ContentUpdate(string version, Uri folder, ContentVersion arriving, ContentVersion? packaged, ContentVersion? before) =>
        (Version, _folder, _arriving, _packaged, _before) = (version, folder, arriving, packaged, before);

    public string Version { get; }
    public IReadOnlyList<BundleManifestEntry> Bundles => _arriving.Bundles;

    /// <summary>A bundle could not be fetched.</summary>
    public bool IsMissingSomething { get; private set; }

    /// <summary>None when the host has nothing newer. Throws <see cref="WebFileException"/> when it cannot be asked.</summary>
    public static ContentUpdate? Find(string host, string current)
    {
        if (!WebAddress.TryParse(host.TrimEnd('/') + "/", out var address))
            throw new WebFileException($"'{host}' is no address", 0, null);
        var version = Encoding.UTF8.GetString(WebFiles.Current.Read(new(address, App.Current.Settings.Version + ".txt"), AnswerSeconds)).Trim();
        if (version == current)
            return null;

        var folder = new Uri(address, Uri.EscapeDataString(version) + "/");
        var source = new Uri(folder, BundleManifest.FileName);
        var manifest = BundleManifest.Parse(WebFiles.Current.Read(source, AnswerSeconds), source.ToString());
        var arriving = new ContentVersion(RemoteManager.FolderOf(version), manifest);
        return new(version, folder, arriving, ContentVersion.Packaged, ContentVersion.Find(RemoteManager.FolderOf(current)));
    }

    /// <summary>Whether the bundle has still to be fetched.</summary>
    public bool Needs(BundleManifestEntry bundle) =>
        !_arriving.HasFileOf(bundle) && _packaged?.Holds(bundle) != true && _before?.Holds(bundle) != true;

    public Uri AddressOf(BundleManifestEntry bundle) => new(_folder, bundle.Name + ".bundle");

    /// <returns>why it has not come, or nothing</returns>
    public WebFileException? Fetch(BundleManifestEntry bundle, float patienceSeconds)
    {
        try
        {
            WebFiles.Current.Fetch(AddressOf(bundle), _arriving.PathOf(bundle), bundle.Length, bundle.Checksum, patienceSeconds);
            return null;
        }
        catch (WebFileException exception)
        {
            IsMissingSomething = true;
            return exception;
        }
    }

    /// <summary>All bundles are here: from now on the version counts.</summary>
    public void Finish()
    {
        // What the version before has fetched goes with it.
        foreach (var bundle in Bundles.Where(bundle => !_arriving.HasFileOf(bundle) && _packaged?.Holds(bundle) != true))
            File.Copy(_before!.PathOf(bundle), _arriving.PathOf(bundle));
        _arriving.WriteManifest();
    }
}
