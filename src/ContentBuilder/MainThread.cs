using System.Collections.Concurrent;

namespace Pelmora.ContentBuilder;

/// <summary>
/// The thread that started the build. Graphics cards want all their work from one thread, and macOS wants it from this one.
/// </summary>
internal static class MainThread
{
    private static BlockingCollection<Task>? _wishes;

    /// <summary>Does what other threads ask of this one, until their work is done.</summary>
    public static void Serve(Func<Task> start)
    {
        using var wishes = _wishes = [];
        var work = start().ContinueWith(done =>
        {
            wishes.CompleteAdding();
            return done;
        });
        foreach (var wish in wishes.GetConsumingEnumerable())
            wish.RunSynchronously();
        _wishes = null;
        work.Result.GetAwaiter().GetResult();
    }

    /// <summary>Waits for its turn. The work must not wait for other builders, which may be standing in line behind it.</summary>
    public static T Run<T>(Func<T> work)
    {
        if (_wishes == null)
            return work();
        var wish = new Task<T>(work);
        _wishes.Add(wish);
        return wish.GetAwaiter().GetResult();
    }
}
