using Pelmora.Engine.Files;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Video;

namespace Pelmora.Engagement.Videos;

/// <summary>
/// Finds films by the names that data files give them. Such a file may come from outside, so a name is a file name, never a path.
/// </summary>
public static class VideoFolders
{
    public static string Packaged => Path.Combine(App.Current.Settings.ContentFolder, VideoFile.Folder);

    /// <summary>What the child has downloaded.</summary>
    public static string Downloaded => Path.Combine(App.Current.Settings.DataFolder, VideoFile.Folder);

    /// <summary>The path of a film in one of the folders; none when it is not there.</summary>
    public static string? Find(string folder, string name) => PathOf(folder, name) is { } path && File.Exists(path) ? path : null;

    /// <summary>None when the name would lead elsewhere.</summary>
    public static string? PathOf(string folder, string name)
    {
        try
        {
            return SafeFile.PathOf(folder, name);
        }
        catch (InvalidDataException)
        {
            return null;
        }
    }

    /// <summary>Where a film is played from that the child has not downloaded; empty when there is no such place.</summary>
    public static string PackagedOrRemote(string name, string baseAddress)
    {
        if (Find(Packaged, name) is { } packaged)
            return packaged;
        var remote = baseAddress + name;
        return IsOnWeb(remote) ? remote : "";
    }

    public static bool IsOnWeb(string address) => WebAddress.TryParse(address, out var web) && web.Scheme != Uri.UriSchemeMailto;
}
