using Pelmora.Engine.Running;

namespace Pelmora.Engine.Files;

/// <summary>Lets everybody at a file one after another, in the order in which they asked.</summary>
internal sealed class FileTurns : IDisposable
{
    private readonly Dictionary<string, Task> _last = new(StringComparer.Ordinal);

    public static FileTurns Current => App.Current.Get<FileTurns>();

    public Turn Take(string path)
    {
        var file = Path.GetFullPath(path);
        var ended = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        lock (_last)
        {
            var before = _last.GetValueOrDefault(file, Task.CompletedTask);
            _last[file] = ended.Task;
            return new(this, file, before, ended);
        }
    }

    /// <summary>Waits until all that was asked for so far is done.</summary>
    public void WaitForAll()
    {
        Task[] running;
        lock (_last)
            running = [.. _last.Values];
        Task.WaitAll(running);
    }

    public void Dispose() => WaitForAll();

    /// <summary>One place in the line for a file; the next one's turn comes when it is disposed of.</summary>
    public sealed class Turn(FileTurns turns, string file, Task before, TaskCompletionSource ended) : IDisposable
    {
        /// <summary>Done when it is this one's turn.</summary>
        public Task Before => before;

        public void Dispose()
        {
            lock (turns._last)
            {
                if (turns._last.GetValueOrDefault(file) == ended.Task)
                    turns._last.Remove(file);
            }

            ended.SetResult();
        }
    }
}
