using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Pelmora.Testing;

/// <summary>
/// A request as it came over the wire. The target is path and query, still escaped; headers are found in any letter case.
/// </summary>
public sealed record WebCall(string Method, string Target, IReadOnlyDictionary<string, string> Headers, string Body)
{
    public string Path => Target.Split('?')[0];

    public string? Header(string name) => Headers.GetValueOrDefault(name);

    public override string ToString() => $"{Method} {Target}";
}

/// <summary>What a <see cref="LoopbackServer"/> answers, and what goes wrong on the way.</summary>
public sealed record WebAnswer(int Status, byte[] Body)
{
    public WebAnswer(int status, string body = "") : this(status, Encoding.UTF8.GetBytes(body))
    {
    }

    /// <summary>The line stays open and silent.</summary>
    public static WebAnswer Never { get; } = new(200) { After = new TaskCompletionSource().Task };

    public static WebAnswer Json(string body, int status = 200) =>
        new(status, body) { Headers = ["Content-Type: application/json"] };

    public string[] Headers { get; init; } = [];

    /// <summary>Nothing is sent until this has ended: a test makes an answer slow without a clock.</summary>
    public Task After { get; init; } = Task.CompletedTask;

    /// <summary>Only so much of the body is sent.</summary>
    public int CutAfterBytes { get; init; } = int.MaxValue;

    /// <summary>After what is sent, the line stays open until the caller hangs up.</summary>
    public bool Stalls { get; init; }

    public bool TellsLength { get; init; } = true;
}

/// <summary>A web server on this computer that keeps what it was asked and answers as it is told.</summary>
public sealed class LoopbackServer : IDisposable
{
    private readonly TcpListener _listener = new(IPAddress.Loopback, 0);
    private readonly CancellationTokenSource _closing = new();
    private readonly List<WebCall> _calls = [];
    private readonly Func<WebCall, WebAnswer> _answer;

    /// <param name="answer">is called on the server's threads, for one request at a time; what it throws becomes a status
    /// 500</param>
    public LoopbackServer(Func<WebCall, WebAnswer> answer)
    {
        _answer = answer;
        _listener.Start();
        Address = $"http://{_listener.LocalEndpoint}";
        _ = Task.Run(Serve);
    }

    /// <summary>Without a slash at its end.</summary>
    public string Address { get; }

    /// <summary>The requests so far, in the order of their arrival.</summary>
    public IReadOnlyList<WebCall> Calls
    {
        get
        {
            lock (_calls)
                return [.. _calls];
        }
    }

    public void Dispose()
    {
        lock (_calls)
            _closing.Cancel();
        _listener.Stop();
    }

    private async Task Serve()
    {
        try
        {
            while (true)
                _ = Attend(await _listener.AcceptTcpClientAsync(_closing.Token));
        }
        catch (Exception exception) when (exception is OperationCanceledException or SocketException or InvalidOperationException)
        {
            // The server has closed.
        }
    }

    private async Task Attend(TcpClient visitor)
    {
        using (visitor)
        {
            try
            {
                var stream = visitor.GetStream();
                if (await Read(stream) is { } call)
                    await Write(stream, AnswerTo(call));
            }
            catch (Exception exception) when (exception is IOException or OperationCanceledException)
            {
                // The caller has hung up, or the server has closed.
            }
        }
    }

    private WebAnswer AnswerTo(WebCall call)
    {
        lock (_calls)
        {
            _closing.Token.ThrowIfCancellationRequested();
            _calls.Add(call);
            try
            {
                return _answer(call);
            }
            catch (Exception exception)
            {
                Console.Error.WriteLine($"The test's server failed at {call}: {exception}");
                return new(500, exception.ToString());
            }
        }
    }

    private async Task<WebCall?> Read(Stream stream)
    {
        // In Latin-1 a letter is a byte, so one reader serves for the lines and for a body of a told length.
        using var reader = new StreamReader(stream, Encoding.Latin1, detectEncodingFromByteOrderMarks: false, leaveOpen: true);
        if ((await reader.ReadLineAsync(_closing.Token))?.Split(' ') is not [var method, var target, _])
            return null;

        var headers = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
        while ((await reader.ReadLineAsync(_closing.Token))?.Split(':', 2) is [var name, var value])
            headers[name] = value.Trim();
        var body = new char[int.Parse(headers.GetValueOrDefault("Content-Length", "0"))];
        if (body.Length > 0)
            await reader.ReadBlockAsync(body, _closing.Token);
        return new(method, target, headers, Encoding.UTF8.GetString(Encoding.Latin1.GetBytes(body)));
    }

    private async Task Write(Stream stream, WebAnswer answer)
    {
        await answer.After.WaitAsync(_closing.Token);
        string[] length = answer.TellsLength ? [$"Content-Length: {answer.Body.Length}"] : [];
        string[] head =
        [
            $"HTTP/1.1 {answer.Status} {(HttpStatusCode)answer.Status}", .. answer.Headers, .. length, "Connection: close", "",
            "",
        ];
        await stream.WriteAsync(Encoding.ASCII.GetBytes(string.Join("\r\n", head)), _closing.Token);
        await stream.WriteAsync(answer.Body.AsMemory(0, Math.Min(answer.CutAfterBytes, answer.Body.Length)), _closing.Token);
        if (answer.Stalls)
            await stream.ReadAtLeastAsync(new byte[1], 1, throwOnEndOfStream: false, _closing.Token);
    }
}
