using System.Security.Cryptography;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Files;

/// <summary>
/// Files that must never be lost. A file is replaced whole or not at all, whenever the game is killed, and its last good
/// version is kept beside it, in the folder <see cref="KeptFolder"/>. What writes a file through this class also deletes
/// it through this class.
/// A single byte that changes on the disk is noticed too. A file that people put there is taken as it is, unless it has the
/// very length of the one before: then it passes for damaged.
/// </summary>
public static class SafeFile
{
    public const string KeptFolder = ".kept";

    /// <summary>
    /// The path of a file whose name comes from data or from outside; throws <see cref="InvalidDataException"/> when the name
    /// would lead elsewhere, or is no file name on one of the systems that the game runs on.
    /// </summary>
    public static string PathOf(string folder, string name)
    {
        var isName = name.Length > 0 && name[^1] is not ('.' or ' ')
            && !name.Any(letter => letter < ' ' || @"/\:*?""<>|".Contains(letter));
        return isName ? Path.Combine(folder, name) : throw new InvalidDataException($"'{name}' is no file name.");
    }

    /// <summary>
    /// Replaces the file and returns when it is safe on the disk. Throws <see cref="IOException"/> or
    /// <see cref="UnauthorizedAccessException"/> when that fails; then the file is as it was.
    /// </summary>
    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        using var turn = FileTurns.Current.Take(path);
        turn.Before.Wait();
        Replace(path, bytes, Kept(path, "good"));
    }

    /// <summary>
    /// The same on another thread, where the bytes are made too. Writes to one file happen in the order of these calls.
    /// Whoever asks must look whether the task has failed.
    /// </summary>
    public static Task WriteLater(string path, Func<byte[]> makeBytes)
    {
        var turn = FileTurns.Current.Take(path);
        var written = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        _ = WriteInTurn();
        return written.Task;

        async Task WriteInTurn()
        {
            // The result is known before the turn ends, so whoever has waited for all turns finds all results.
            using (turn)
            {
                await turn.Before.ConfigureAwait(ConfigureAwaitOptions.ForceYielding);
                try
                {
                    Replace(path, makeBytes(), Kept(path, "good"));
                    written.SetResult();
                }
                catch (Exception exception)
                {
                    written.SetException(exception);
                }
            }
        }
    }

    /// <summary>
    /// What the file holds, or nothing when there never was one. <paramref name="read"/> also says whether the file is
    /// damaged, by throwing <see cref="InvalidDataException"/>: then it is set aside, and the version before takes its
    /// place, as it does when the file has gone. Throws <see cref="IOException"/> or
    /// <see cref="UnauthorizedAccessException"/> when the file cannot be opened, since it may still be good and must not be
    /// written over.
    /// </summary>
    public static T? Read<T>(string path, Func<byte[], T> read) where T : class
    {
        using var turn = FileTurns.Current.Take(path);
        turn.Before.Wait();
        if (!File.Exists(path))
            return File.Exists(Kept(path, "good")) ? ReadKept(path, read, $"{path} is gone") : null;

        try
        {
            return read(ReadUnchanged(path));
        }
        catch (InvalidDataException damage)
        {
            return ReadKept(path, read, $"{path} is damaged ({damage.Message})");
        }
    }

    /// <summary>Deletes the file and what was kept of it.</summary>
    public static void Delete(string path)
    {
        using var turn = FileTurns.Current.Take(path);
        turn.Before.Wait();
        // The file goes last: without it, the version before would take its place.
        if (Directory.Exists(Path.GetDirectoryName(Kept(path, "good"))))
        {
            foreach (var kind in new[] { "good", "damaged", "sums" })
                File.Delete(Kept(path, kind));
        }

        if (File.Exists(path))
            File.Delete(path);
    }

    /// <summary>Waits until everything that <see cref="WriteLater"/> was given so far is on the disk.</summary>
    public static void WaitForAll() => FileTurns.Current.WaitForAll();

    private static T? ReadKept<T>(string path, Func<byte[], T> read, string problem) where T : class
    {
        var (good, damaged) = (Kept(path, "good"), Kept(path, "damaged"));
        if (File.Exists(good))
        {
            try
            {
                var bytes = File.ReadAllBytes(good);
                var content = read(bytes);
                Log.Error($"{problem}: the version before takes its place.");
                PutBack(path, bytes, damaged);
                return content;
            }
            catch (InvalidDataException damage)
            {
                problem += $", and so is the version before ({damage.Message})";
            }
        }

        Log.Error($"{problem}, and there is nothing to take its place.");
        if (File.Exists(path))
        {
            Directory.CreateDirectory(Path.GetDirectoryName(damaged)!);
            File.Move(path, damaged, true);
        }

        return null;
    }

    /// <summary>What could be read is worth having, even when nothing can be written.</summary>
    private static void PutBack(string path, byte[] bytes, string damaged)
    {
        try
        {
            Replace(path, bytes, damaged);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path} stays as it is for now: {exception.Message}");
        }
    }

    /// <summary>Leaves no moment in which the path holds neither the old file nor the new one.</summary>
    private static void Replace(string path, ReadOnlySpan<byte> bytes, string keepOldAs)
    {
        var written = Kept(path, "new");
        Directory.CreateDirectory(Path.GetDirectoryName(written)!);
        try
        {
            using (var file = new FileStream(written, FileMode.Create, FileAccess.Write, FileShare.None, 1))
            {
                file.Write(bytes);
                file.Flush(true);
            }

            WriteSums(path, bytes);
            if (File.Exists(path))
            {
                File.Replace(written, path, keepOldAs, true);
            }
            else
            {
                File.Copy(written, Kept(path, "good"), true);
                File.Move(written, path);
            }
        }
        catch
        {
            File.Delete(written);
            throw;
        }
    }

    private static byte[] ReadUnchanged(string path)
    {
        var bytes = File.ReadAllBytes(path);
        if (!File.Exists(Kept(path, "sums")))
            return bytes;
        var sums = File.ReadAllLines(Kept(path, "sums"));
        var hasKnownLength = Array.Exists(sums, sum => sum.StartsWith($"{bytes.Length} ", StringComparison.Ordinal));
        if (hasKnownLength && !sums.Contains(SumOf(bytes)))
            throw new InvalidDataException("some of its bytes have changed");
        return bytes;
    }

    /// <summary>Notes what a file will hold and what it holds now, since the game may be killed before it is replaced.</summary>
    private static void WriteSums(string path, ReadOnlySpan<byte> bytes)
    {
        var before = File.Exists(path) ? SumOf(File.ReadAllBytes(path)) : "";
        File.WriteAllLines(Kept(path, "newsums"), [SumOf(bytes), before]);
        File.Move(Kept(path, "newsums"), Kept(path, "sums"), true);
    }

    private static string SumOf(ReadOnlySpan<byte> bytes) => $"{bytes.Length} {Convert.ToHexString(SHA256.HashData(bytes))}";

    private static string Kept(string path, string kind)
    {
        var file = Path.GetFullPath(path);
        return Path.Combine(Path.GetDirectoryName(file)!, KeptFolder, $"{Path.GetFileName(file)}.{kind}");
    }
}
