using System.Collections.Concurrent;
using System.IO.Pipes;
using System.Text;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Platform;

/// <summary>
/// Keeps a data folder for one running game, since two would overwrite each other's saves. Whoever starts it again only
/// brings the running one to the front, and hands it the link to open.
/// </summary>
public sealed class OnlyGame : IDisposable
{
    private const int LongestLink = 4096;

    private readonly ConcurrentQueue<string> _calls = [];
    private readonly CancellationTokenSource _end = new();
    private readonly FileStream? _claim;

    private OnlyGame(FileStream? claim, string pipe)
    {
        _claim = claim;
        // Not now: the window waits for this.
        Task.Run(() => Listen(pipe));
    }

    /// <summary>None when another game has the folder; that one has been called then.</summary>
    public static OnlyGame? Claim(string dataFolder, string link)
    {
        var path = Path.GetFullPath(dataFolder);
        var pipe = "pelmora-" + path.Aggregate(14695981039346656037, (hash, letter) => (hash ^ letter) * 1099511628211).ToString("x16");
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
            Call(pipe, link);
            return null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The child plays all the same, and each save that fails says so.
            Console.Error.WriteLine($"{path} cannot be kept for this game alone: {exception.Message}");
            return new(null, pipe);
        }
    }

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
        _claim?.Dispose();
    }

    private static void Call(string pipe, string link)
    {
        try
        {
            using var client = new NamedPipeClientStream(".", pipe, PipeDirection.Out, PipeOptions.CurrentUserOnly);
            client.Connect(2000);
            client.Write(Encoding.UTF8.GetBytes(link));
        }
        catch (Exception exception) when (exception is IOException or TimeoutException or UnauthorizedAccessException)
        {
            Log.Warning($"The running game does not answer: {exception.Message}");
        }
    }

    private async Task Listen(string pipe)
    {
        try
        {
            var link = new byte[LongestLink];
            while (true)
            {
                await using var server = new NamedPipeServerStream(
                    pipe, PipeDirection.In, 1, PipeTransmissionMode.Byte, PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
                await server.WaitForConnectionAsync(_end.Token);
                var length = await server.ReadAtLeastAsync(link, link.Length, false, _end.Token);
                _calls.Enqueue(Encoding.UTF8.GetString(link, 0, length));
            }
        }
        catch (OperationCanceledException)
        {
            // The game ends.
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Links from outside will not reach this game: {exception.Message}");
        }
    }
}
