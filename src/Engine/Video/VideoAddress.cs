using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Video;

/// <summary>Opens films wherever they are: packaged by name, on the disk, or on the web.</summary>
internal static class VideoAddress
{
    private const long LargestDownload = 1L << 30;

    /// <summary>The task fails with <see cref="InvalidDataException"/> when there is no film, or none that can be played.</summary>
    public static Task<VideoFile> Open(string address, CancellationToken cancel)
    {
        if (WebAddress.TryParse(address, out var web) && web.Scheme != Uri.UriSchemeMailto)
            return Task.Run(() => Download(web, cancel), cancel);
        if (File.Exists(address))
            return IsOurs(address) ? Opened(address) : Task.Run(() => Convert(address, cancel), cancel);
        var packaged = Path.Combine(App.Current.Settings.ContentFolder, VideoFile.Folder, Path.GetFileName(address));
        return File.Exists(packaged)
            ? Opened(packaged)
            : Task.FromException<VideoFile>(new InvalidDataException($"There is no film '{address}'."));
    }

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
        return file.ReadAtLeast(mark, mark.Length, false) == mark.Length && mark.SequenceEqual(VideoFile.Mark);
    }

    private static async Task<VideoFile> Download(Uri address, CancellationToken cancel)
    {
        var path = NewTemporaryFile();
        try
        {
            using var web = new HttpClient();
            using var answer = await web.GetAsync(address, HttpCompletionOption.ResponseHeadersRead, cancel);
            answer.EnsureSuccessStatusCode();
            if (answer.Content.Headers.ContentLength > LargestDownload)
                throw new InvalidDataException($"The film at {address} is too large.");
            await using (var file = File.Create(path))
                await answer.Content.CopyToAsync(file, cancel);
            if (IsOurs(path))
                return VideoFile.Open(path, isTemporary: true);

            var film = Convert(path, cancel);
            File.Delete(path);
            return film;
        }
        catch (Exception exception)
        {
            File.Delete(path);
            if (exception is HttpRequestException)
                throw new InvalidDataException($"The film at {address} cannot be loaded: {exception.Message}", exception);
            throw;
        }
    }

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
            File.Delete(converted);
            throw;
        }
    }

    private static string NewTemporaryFile() => Path.Combine(Path.GetTempPath(), $"pelmora-film-{Guid.NewGuid():N}");
}
