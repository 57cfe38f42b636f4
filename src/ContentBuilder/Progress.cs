using System.Diagnostics;

namespace Pelmora.ContentBuilder;

/// <summary>Tells every few seconds how far a build is. One that is over sooner says nothing.</summary>
internal sealed class Progress : IDisposable
{
    private static readonly TimeSpan Pause = TimeSpan.FromSeconds(3);

    private readonly ManualResetEventSlim _end = new();
    private readonly Thread _teller;

    // A timer would have to queue behind the builders for a thread.
    public Progress(Action<string>? tell)
    {
        var time = Stopwatch.StartNew();
        _teller = new(() =>
        {
            while (!_end.Wait(Pause))
                tell?.Invoke(
                    $"Making content, {time.Elapsed.TotalSeconds:0} s: {(Packs.IsInstalling ? "fetching the picture packs" : State)}");
        });
        _teller.Start();
    }

    public string State { get; set; } = "waiting for another build";

    public void Dispose()
    {
        _end.Set();
        _teller.Join();
        _end.Dispose();
    }
}
