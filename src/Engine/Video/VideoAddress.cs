/*
 * Turns an address into an open VideoFile: a web address is downloaded, otherwise a file on the
 * disk is tried before a packaged film of that name. A file that begins with the film's mark is
 * opened directly, and anything else goes through VideoImport first. Downloads and conversions run
 * on another thread and leave temporary files, which vanish when the film is closed.
 */
using Pelmora.Engine.Files;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Video;

/// <summary>Opens films wherever they are: packaged by name, on the disk, or on the web.</summary>
internal static class VideoAddress
{
    /// <summary>
    /// The task fails with an <see cref="IOException"/> or <see cref="InvalidDataException"/> when there is no film, or none that
    /// can be played.
    /// </summary>
    public static Task<VideoFile> Open(string address, CancellationToken cancel)
    {
        if (WebAddress.TryParse(address, out var web) && web.Scheme != Uri.UriSchemeMailto)
        {
            // Fetched on the caller's thread, before the task begins.
            var files = WebFiles.Current;
            return Task.Run(() => Download(files, web, cancel), cancel);
        }

        if (File.Exists(address))
            return IsOurs(address) ? Opened(address) : Task.Run(() => Convert(address, cancel), cancel);
        // Only the file name counts here: "sea/Waves" looks for "Waves" in the film folder.
        var packaged = Path.Combine(App.Current.Settings.ContentFolder, VideoFile.Folder, Path.GetFileName(address));
        return File.Exists(packaged)
            ? Opened(packaged)
            : Task.FromException<VideoFile>(new InvalidDataException($"There is no film '{address}'."));
    }

    /// <summary>
    /// Opens at once on the caller's thread, but hands failures on in the task, as the slower ways
    /// do.
    /// </summary>
    private static Task<VideoFile> Opened(string path)
    {
        try
        {
            return Task.FromResult(VideoFile.Open(path));
        }
        catch (Exception exception) when (exception is InvalidDataException or IOException or UnauthorizedAccessException)
        {
            return Task.FromException<VideoFile>(exception);
        }
    }

    private static bool IsOurs(string path)
    {
        using var file = File.OpenRead(path);
        Span<byte> mark = stackalloc byte[8];
        // A file shorter than the mark gives fewer bytes instead of throwing, and so counts as not
        // ours.
        return file.ReadAtLeast(mark, mark.Length, false) == mark.Length && mark.SequenceEqual(VideoFile.Mark);
    }

    private static async Task<VideoFile> Download(WebFiles web, Uri address, CancellationToken cancel)
    {
        var path = NewTemporaryFile();
        await web.Receive(address, path, cancel).ConfigureAwait(false);
        try
        {
            // From here on the open film owns the file and deletes it on closing.
            if (IsOurs(path))
                return VideoFile.Open(path, isTemporary: true);

            var film = Convert(path, cancel);
            // The converted film is a file of its own, so the download is no longer needed.
            File.Delete(path);
            return film;
        }
        catch
        {
            File.Delete(path);
            throw;
        }
    }

    /// <summary>
    /// Blocks until the whole film is converted, so callers run it inside a task.
    /// </summary>
    private static VideoFile Convert(string path, CancellationToken cancel)
    {
        var converted = NewTemporaryFile();
        try
        {
            VideoImport.Convert(path, converted, cancel);
            return VideoFile.Open(converted, isTemporary: true);
        }
        catch
        {
            // A half-written film is of no use; if the file is already gone, this does nothing.
            File.Delete(converted);
            throw;
        }
    }

    private static string NewTemporaryFile() => Path.Combine(Path.GetTempPath(), $"pelmora-film-{Guid.NewGuid():N}");
}
