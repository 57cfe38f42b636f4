using Pelmora.Engine.Running;

namespace Pelmora.Engine.Files;

/// <summary>
/// A file on its way from the web to the disk. Disposing it ends that, and leaves nothing of a file that is not whole.
/// </summary>
public sealed class WebDownload : IDisposable
{
    /// <summary>What the name of a file ends with until it is whole.</summary>
    public const string PartEnding = ".part";

    private readonly CancellationTokenSource _leaving = new();
    private Task<string?> _problem = Task.FromResult<string?>(null);
    private float _progress;

    /// <summary>0 to 1; stays 0 when the host does not tell how long the file is.</summary>
    public float Progress
    {
        get => Volatile.Read(ref _progress);
        internal set => Volatile.Write(ref _progress, value);
    }

    public bool IsDone => _problem.IsCompleted;

    /// <summary>What went wrong; none when the file is there.</summary>
    public string? Problem => IsDone ? _problem.Result : null;

    public void Dispose() => _leaving.Cancel();

    internal void Begin(Func<CancellationToken, Task> receive)
    {
        _problem = MainLoop.Current.Beside(Receive);

        async Task<string?> Receive(CancellationToken closing)
        {
            try
            {
                await receive(_leaving.Token).ConfigureAwait(false);
                return null;
            }
            catch (WebFileException exception)
            {
                return exception.Message;
            }
        }
    }
}
