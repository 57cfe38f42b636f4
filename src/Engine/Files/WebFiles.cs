using System.Net;
using System.Net.Http.Headers;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Files;

/// <summary>
/// Fetches files from the web. The calls return when they are done, so they belong on a worker; closing the game ends them.
/// What goes wrong is a <see cref="WebFileException"/>.
/// </summary>
public sealed class WebFiles : IDisposable
{
    private const int MostBytesOfText = 4 << 20;
    private const long MostBytesOfDownload = 1L << 30;
    private const float DownloadPatienceSeconds = 30;
    private const int TriesWithoutProgress = 3;

    /// <summary>Less counts as nothing, or a host that drips would keep us for days.</summary>
    private const int LeastBytesOfProgress = 16 << 10;

    private readonly HttpClient _web = new() { Timeout = Timeout.InfiniteTimeSpan };
    private readonly CancellationTokenSource _closing = new();

    public static WebFiles Current => App.Current.Get<WebFiles>();

    /// <summary>Tell when a host has been silent for too long.</summary>
    public TimeProvider Timers { get; set; } = TimeProvider.System;

    /// <summary>A short file as it is now.</summary>
    public byte[] Read(Uri address, float seconds)
    {
        try
        {
            return ReadAll(address, TimeSpan.FromSeconds(seconds)).GetAwaiter().GetResult();
        }
        catch (Exception exception) when (IsNoAnswer(exception))
        {
            throw Failure(address, exception);
        }
    }

    /// <summary>
    /// Brings a file of known length and hash (SHA-256, hexadecimal) to the disk. When the connection breaks, it goes on where it
    /// stopped, now or in a later call. The file gets its name only when it is whole and true.
    /// </summary>
    /// <param name="patienceSeconds">how long it waits while nothing arrives</param>
    /// <param name="progressed">hears on any thread how many bytes are there</param>
    /// <param name="cancel">leaves the rest for a later call</param>
    public void Fetch(Uri address, string path, long length, string hash, float patienceSeconds, Action<long> progressed,
        CancellationToken cancel = default)
    {
        var part = path + ".part";
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            // What lies there already may be the beginning of an older file, which is worth a second try.
            for (var triesLeft = LengthOf(part) > 0 ? 2 : 1; triesLeft > 0; triesLeft--)
            {
                Complete(address, part, length, TimeSpan.FromSeconds(patienceSeconds), progressed, cancel);
                if (FileHash.Matches(part, length, hash))
                {
                    File.Move(part, path, true);
                    return;
                }

                File.Delete(part);
            }
        }
        catch (Exception exception) when (IsNoAnswer(exception))
        {
            throw Failure(address, exception);
        }

        throw new WebFileException($"{address} is not the file that it should be", 0, null);
    }

    /// <summary>Begins to bring a file to the disk whose length and hash nobody knows beforehand.</summary>
    public WebDownload Download(Uri address, string path)
    {
        var download = new WebDownload();
        download.Begin(cancel => Receive(address, path, cancel, share => download.Progress = share));
        return download;
    }

    public void Dispose()
    {
        _closing.Cancel();
        _web.Dispose();
    }

    private static long LengthOf(string path) => File.Exists(path) ? new FileInfo(path).Length : 0;

    private static bool IsNoAnswer(Exception exception) =>
        exception is HttpRequestException or IOException or UnauthorizedAccessException or OperationCanceledException
            or ObjectDisposedException;

    private static WebFileException Failure(Uri address, Exception exception) => new(
        exception is OperationCanceledException ? $"{address} does not answer" : $"{address}: {exception.Message}",
        (int)((exception as HttpRequestException)?.StatusCode ?? 0),
        exception);

    private async Task<byte[]> ReadAll(Uri address, TimeSpan time)
    {
        using var limit = new CancellationTokenSource(time, Timers);
        using var closing = _closing.Token.Register(limit.Cancel);
        using var response = await _web.GetAsync(address, HttpCompletionOption.ResponseHeadersRead, limit.Token)
            .ConfigureAwait(false);
        response.EnsureSuccessStatusCode();
        await response.Content.LoadIntoBufferAsync(MostBytesOfText, limit.Token).ConfigureAwait(false);
        return await response.Content.ReadAsByteArrayAsync(limit.Token).ConfigureAwait(false);
    }

    private void Complete(Uri address, string part, long length, TimeSpan patience, Action<long> progressed,
        CancellationToken cancel)
    {
        var (furthest, triesLeft) = (LengthOf(part), TriesWithoutProgress);
        progressed(furthest);
        while (LengthOf(part) < length)
        {
            try
            {
                Continue(address, part, length, patience, progressed, cancel).GetAwaiter().GetResult();
            }
            catch (Exception exception) when (IsNoAnswer(exception)
                && !_closing.IsCancellationRequested && !cancel.IsCancellationRequested)
            {
                // As long as it gets further, it is worth going on. A silent host has had all its patience at once.
                if (LengthOf(part) >= furthest + LeastBytesOfProgress)
                    furthest = LengthOf(part);
                else if (exception is OperationCanceledException || --triesLeft == 0)
                    throw;
            }
        }
    }

    /// <summary>The same for whoever waits on a worker.</summary>
    internal async Task Receive(Uri address, string path, CancellationToken cancel, Action<float>? progressed = null)
    {
        var patience = TimeSpan.FromSeconds(DownloadPatienceSeconds);
        // The file gets its name only when it is whole, so whoever finds it can rely on it.
        var part = path + WebDownload.PartEnding;
        using var limit = new CancellationTokenSource(patience, Timers);
        using var closing = _closing.Token.Register(limit.Cancel);
        using var leaving = cancel.Register(limit.Cancel);
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            using var response = await _web.GetAsync(address, HttpCompletionOption.ResponseHeadersRead, limit.Token)
                .ConfigureAwait(false);
            response.EnsureSuccessStatusCode();
            var length = response.Content.Headers.ContentLength ?? 0;
            using (var file = new FileStream(part, FileMode.Create, FileAccess.Write, FileShare.Read, bufferSize: 0))
            {
                using var stream = await response.Content.ReadAsStreamAsync(limit.Token).ConfigureAwait(false);
                var buffer = new byte[64 << 10];
                while (await stream.ReadAsync(buffer, limit.Token).ConfigureAwait(false) is > 0 and var count)
                {
                    if (file.Position + count > MostBytesOfDownload)
                        throw new IOException("The file is too large.");
                    file.Write(buffer, 0, count);
                    limit.CancelAfter(patience);
                    if (length > 0)
                        progressed?.Invoke(file.Position / (float)length);
                }
            }

            File.Move(part, path, true);
        }
        catch (Exception exception) when (IsNoAnswer(exception))
        {
            if (File.Exists(part))
                File.Delete(part);
            throw Failure(address, exception);
        }
    }

    private async Task Continue(Uri address, string part, long length, TimeSpan patience, Action<long> progressed,
        CancellationToken cancel)
    {
        var from = LengthOf(part);
        using var limit = new CancellationTokenSource(patience, Timers);
        using var closing = _closing.Token.Register(limit.Cancel);
        using var leaving = cancel.Register(limit.Cancel);
        using var request = new HttpRequestMessage(HttpMethod.Get, address);
        if (from > 0)
            request.Headers.Range = new RangeHeaderValue(from, null);
        using var response = await _web.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, limit.Token)
            .ConfigureAwait(false);
        response.EnsureSuccessStatusCode();

        // A host that knows no ranges sends everything once more.
        var goesOn = response.StatusCode == HttpStatusCode.PartialContent && response.Content.Headers.ContentRange?.From == from;
        using var file =
            new FileStream(part, goesOn ? FileMode.Append : FileMode.Create, FileAccess.Write, FileShare.Read, bufferSize: 0);
        using var stream = await response.Content.ReadAsStreamAsync(limit.Token).ConfigureAwait(false);
        var buffer = new byte[64 << 10];
        var lengthAtProgress = file.Position;
        while (file.Position < length)
        {
            var count = await stream.ReadAsync(buffer, limit.Token).ConfigureAwait(false);
            if (count == 0)
                throw new EndOfStreamException("The answer ends too soon.");
            file.Write(buffer, 0, count);
            progressed(file.Position);
            if (file.Position < lengthAtProgress + LeastBytesOfProgress)
                continue;
            lengthAtProgress = file.Position;
            limit.CancelAfter(patience);
        }
    }
}

/// <summary>Something could not be fetched.</summary>
public sealed class WebFileException(string message, int responseCode, Exception? cause) : IOException(message, cause)
{
    /// <summary>What the host has answered; 0 when it has not.</summary>
    public int ResponseCode => responseCode;
}
