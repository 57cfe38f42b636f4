using System.Buffers;
using System.Collections.Concurrent;
using System.Diagnostics;
using System.IO.Pipes;
using System.Net.Sockets;
using System.Text;
using System.Text.Unicode;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Platform;

/// <summary>
/// Keeps a data folder for one running game, since two would overwrite each other's saves. Whoever starts it again only
/// brings the running one to the front, and hands it the link to open.
/// </summary>
public sealed class OnlyGame : IDisposable
{
    private const int LongestLink = 4096;
    private const PipeOptions Options = PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly;
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    private readonly ConcurrentQueue<string> _calls = [];
    private readonly CancellationTokenSource _end = new();
    private readonly FileStream? _claim;
    private readonly Task _listening;

    private OnlyGame(FileStream? claim, string pipe)
    {
        _claim = claim;
        // On another thread, since the window only opens after this.
        _listening = Task.Run(() => Listen(pipe));
    }

    /// <summary>
    /// None when another game has the folder and has answered the call. One that was killed or is closing keeps the folder a
    /// little longer, and is waited for; throws an <see cref="IOException"/> when it neither answers nor goes.
    /// </summary>
    public static OnlyGame? Claim(string dataFolder, string link)
    {
        var path = WithoutLinks(Path.GetFullPath(dataFolder));
        var pipe = "pelmora-" + path.Aggregate(14695981039346656037, (hash, letter) => (hash ^ letter) * 1099511628211)
            .ToString("x16");
        var start = Stopwatch.GetTimestamp();
        do
        {
            if (TryClaim(path, pipe) is { } only)
                return only;
            if (Task.Run(() => Call(pipe, link)).GetAwaiter().GetResult())
                return null;
        }
        while (Stopwatch.GetElapsedTime(start) < Patience);

        throw new IOException("The game is already running, but does not answer. Close it, then start it again.");
    }

    /// <summary>A game that is started from now on waits for the folder, instead of handing its link to this one.</summary>
    public void StopAnswering() => _end.Cancel();

    /// <summary>The link of a start that was left to this game; empty when there was none with it.</summary>
    public bool WasCalled(out string link)
    {
        var wasCalled = _calls.TryDequeue(out var call);
        link = call ?? "";
        return wasCalled;
    }

    public void Dispose()
    {
        _end.Cancel();
        // The next game to have the folder listens under the same name.
        _listening.Wait();
        _claim?.Dispose();
    }

    /// <summary>The same folder by the same name, however it was reached: the game that has it listens under that name.</summary>
    private static string WithoutLinks(string path)
    {
        if (Path.GetDirectoryName(path) is not { } above)
            return path;
        above = WithoutLinks(above);
        var folder = new DirectoryInfo(Path.Combine(above, Path.GetFileName(path)));
        // A link that leads nowhere, or round in a circle, does not exist.
        return folder is { Exists: true, LinkTarget: { } target }
            ? WithoutLinks(Path.GetFullPath(target, above))
            : folder.FullName;
    }

    private static OnlyGame? TryClaim(string path, string pipe)
    {
        var file = Path.Combine(path, "running");
        try
        {
            Directory.CreateDirectory(path);
            // Reading is enough to hold it, and works where nothing can be written.
            var (mode, access) = File.Exists(file) ? (FileMode.Open, FileAccess.Read) : (FileMode.OpenOrCreate, FileAccess.Write);
            return new(new FileStream(file, mode, access, FileShare.None), pipe);
        }
        catch (IOException) when (File.Exists(file))
        {
            return null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The child plays all the same, and each save that fails says so.
            Console.Error.WriteLine($"{path} cannot be kept for this game alone: {exception.Message}");
            return new(null, pipe);
        }
    }

    /// <summary>The system takes a call even for a game that is dying, so only an answer counts.</summary>
    private static async Task<bool> Call(string pipe, string link)
    {
        var message = new byte[LongestLink];
        // A link that is too long is left out. Cut off, it might lead somewhere else.
        if (Utf8.FromUtf16(link, message, out _, out _) != OperationStatus.Done)
            Array.Clear(message);
        using var limit = new CancellationTokenSource(Patience);
        try
        {
            await using var client = new NamedPipeClientStream(".", pipe, PipeDirection.InOut, Options);
            await client.ConnectAsync(100, limit.Token);
            await client.WriteAsync(message, limit.Token);
            return await client.ReadAsync(new byte[1], limit.Token) > 0;
        }
        catch (Exception exception) when (exception is IOException or TimeoutException or OperationCanceledException
            or UnauthorizedAccessException)
        {
            return false;
        }
    }

    private async Task Answer(NamedPipeServerStream server)
    {
        var link = new byte[LongestLink];
        try
        {
            await server.ReadExactlyAsync(link, _end.Token);
            _calls.Enqueue(Encoding.UTF8.GetString(link).TrimEnd('\0'));
            await server.WriteAsync(new byte[1], _end.Token);
        }
        catch (IOException exception)
        {
            Log.Message($"Another start of the game has hung up: {exception.Message}");
        }
    }

    private async Task Listen(string pipe)
    {
        try
        {
            while (true)
            {
                await using var server =
                    new NamedPipeServerStream(pipe, PipeDirection.InOut, 1, PipeTransmissionMode.Byte, Options);
                await server.WaitForConnectionAsync(_end.Token);
                await Answer(server);
            }
        }
        catch (OperationCanceledException)
        {
            // The game ends.
        }
        // The last two come where the folder for temporary files, in which the pipe lies, is missing or has a long path.
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException
            or SocketException or ArgumentException)
        {
            Log.Warning($"Links from outside will not reach this game: {exception.Message}");
        }
    }
}
