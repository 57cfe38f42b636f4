using System.Diagnostics.CodeAnalysis;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Files;

/// <summary>
/// Files that must never be lost. A file is replaced whole or not at all, whenever the game is killed, and a copy of it is
/// kept beside it, in the folder <see cref="KeptFolder"/>. What writes a file through this class also deletes it through
/// this class.
/// A single byte that changes on the disk is noticed too. A file that people put there is taken as it is, unless it has the
/// very length of the one before: then it passes for damaged.
/// </summary>
public static class SafeFile
{
    public const string KeptFolder = ".kept";

    // The endings of what is kept of a file: its copy, the sums of both, what is on its way, and what was set aside.
    private const string Good = "good", Sums = "sums";
    private const string New = "new", NewGood = "newgood", NewSums = "newsums";
    private const string Damaged = "damaged", Lost = "lost", LostGood = "lostgood", Before = "before";

    private const int MostTries = 10;
    private const int MillisecondsBetweenTries = 100;

    // The error codes that say so: those of Windows, then of Linux and macOS.
    private static readonly int[] HeldByOthers = [unchecked((int)0x80070020), unchecked((int)0x80070021), 11, 35];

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
    /// <see cref="UnauthorizedAccessException"/> when that fails; then the file is as it was. It also throws for a file that was
    /// there but could not be read. Who went on from its copy may write it as soon as it opens; others have to read it first.
    /// </summary>
    /// <param name="holds">
    /// For what nobody can make again. When the disk does not take it, it stays in memory, is read and listed as if it were
    /// there, and <see cref="WriteHeld"/> tries again.
    /// </param>
    public static void Write(string path, ReadOnlySpan<byte> bytes, bool holds = false)
    {
        using var turn = FileTurns.Current.Take(path);
        turn.Before.Wait();
        Replace(path, bytes, holds);
    }

    /// <summary>
    /// The same on another thread, where the bytes are made too. Writes to one file happen in the order of these calls. The
    /// caller must look whether the task has failed.
    /// </summary>
    /// <inheritdoc cref="Write"/>
    public static Task WriteLater(string path, Func<byte[]> makeBytes, bool holds = false) =>
        WorkLater(path, () => Replace(path, makeBytes(), holds));

    /// <summary>How many files are only in memory, since the disk has not taken them.</summary>
    public static int HeldCount => HeldFiles.Current.Count;

    /// <summary>Whether this one is only in memory.</summary>
    public static bool Holds(string path) => HeldFiles.Current.Find(path) != null;

    /// <summary>Tries again, on other threads, to write what the disk has not taken.</summary>
    public static void WriteHeld()
    {
        foreach (var path in HeldFiles.Current.Paths)
        {
            WorkLater(path, () =>
            {
                // Meanwhile there may be a newer one on the disk.
                if (HeldFiles.Current.Find(path) is not { } held)
                    return;
                try
                {
                    Replace(path, held.Bytes);
                }
                catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
                {
                    // It stays held, and the log has told why.
                }
            });
        }
    }

    private static Task WorkLater(string path, Action work)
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
                    work();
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
    /// damaged, by throwing <see cref="InvalidDataException"/>: then <paramref name="whenDamaged"/> hears what it holds and
    /// what is wrong, it is set aside, and its copy takes its place, as it does when the file has gone. Throws
    /// <see cref="IOException"/> or <see cref="UnauthorizedAccessException"/> when the file cannot be opened, since it may
    /// still be good.
    /// </summary>
    public static T? Read<T>(string path, Func<byte[], T> read, Action<byte[], string>? whenDamaged = null) where T : class
    {
        using var turn = FileTurns.Current.Take(path);
        turn.Before.Wait();
        try
        {
            return ReadOrRestore(path, read, whenDamaged);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            FileRescues.Current.Plan(path, () => LeaveAlone(path, isCopyOfUse: true));
            throw;
        }
    }

    /// <summary>
    /// The same for somebody who only looks: whatever state the file is in, nothing on the disk changes and nothing is thrown.
    /// Nothing when neither the file nor its copy can be read.
    /// </summary>
    public static T? Peek<T>(string path, Func<byte[], T> read) where T : class
    {
        using var turn = FileTurns.Current.Take(path);
        turn.Before.Wait();
        try
        {
            if (HeldFiles.Current.Find(path) is { } held)
                return read(held.Bytes);
            if (BytesOf(path) is { } bytes)
                return ReadUnchanged(path, bytes, read, onlyLooks: true);
        }
        catch (InvalidDataException damage)
        {
            Log.Warning($"{path} is damaged ({damage.Message}).");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{path} cannot be opened: {exception.Message}");
        }

        try
        {
            return ReadGood(path, read)?.Content;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>
    /// Like <see cref="Read"/>, but while another program holds the file, its copy serves. Nothing when that does not open
    /// either: whoever begins anew then can do no harm, since the file is not written over.
    /// </summary>
    public static T? ReadOrCopy<T>(string path, Func<byte[], T> read) where T : class
    {
        try
        {
            return Read(path, read);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            var copy = ReadCopyIfOpen(path, read);
            Log.Error(
                $"{path} cannot be opened, and {(copy == null ? "there is no copy" : "its copy serves for now")}: {exception.Message}");
            return copy;
        }
    }

    public static bool HasCopy(string path) => File.Exists(Kept(path, Good));

    /// <summary>
    /// What the copy holds, for a file that cannot be opened; nothing when there is no good one. Throws like
    /// <see cref="Read"/> when the copy cannot be opened either.
    /// </summary>
    public static T? ReadCopy<T>(string path, Func<byte[], T> read) where T : class
    {
        using var turn = FileTurns.Current.Take(path);
        turn.Before.Wait();
        var copy = ReadGood(path, read)?.Content;
        if (FileRescues.Current.Wants(path))
            FileRescues.Current.Plan(path, copy == null ? () => LeaveAlone(path, isCopyOfUse: false) : () => KeepBefore(path));
        return copy;
    }

    /// <summary>The same, but nothing also when the copy cannot be opened: for somebody who can do without it.</summary>
    public static T? ReadCopyIfOpen<T>(string path, Func<byte[], T> read) where T : class
    {
        try
        {
            return ReadCopy(path, read);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>Deletes the file and what was kept of it. What does not go stays, and the log tells.</summary>
    public static void Delete(string path)
    {
        using var turn = FileTurns.Current.Take(path);
        turn.Before.Wait();
        TryToTidy(path, () =>
        {
            HeldFiles.Current.Forget(path);
            // The file goes last: without it, the copy would take its place.
            if (Directory.Exists(Path.GetDirectoryName(Kept(path, Good))))
            {
                foreach (var kind in new[] { Good, Sums, New, NewGood, NewSums, Damaged, Lost, LostGood, Before })
                    File.Delete(Kept(path, kind));
            }

            if (File.Exists(path))
                File.Delete(path);
        });
    }

    /// <summary>Whether there is such a file. A file that has gone comes back, as long as its copy is whole.</summary>
    public static bool Exists([NotNullWhen(true)] string? path)
    {
        if (path != null && !File.Exists(path) && HasCopy(path))
            ReadOrCopy(path, bytes => bytes);
        return File.Exists(path) || path != null && Holds(path);
    }

    /// <summary>When the file was last written, in UTC.</summary>
    public static DateTime TimeOf(string path) => HeldFiles.Current.Find(path)?.Written ?? File.GetLastWriteTimeUtc(path);

    /// <summary>
    /// The paths of all files in a folder, which is made when it is missing, with those that have gone and come back as in
    /// <see cref="Exists"/>. None, and a line in the log, when it does not open.
    /// </summary>
    public static string[] FilesIn(string folder)
    {
        try
        {
            var kept = Path.Combine(folder, KeptFolder);
            foreach (var copy in Directory.Exists(kept) ? Directory.GetFiles(kept, $"*.{Good}") : [])
                Exists(Path.Combine(folder, Path.GetFileNameWithoutExtension(copy)));
            Directory.CreateDirectory(folder);
            folder = Path.TrimEndingDirectorySeparator(Path.GetFullPath(folder));
            return [.. Directory.GetFiles(folder)
                .Union(HeldFiles.Current.Paths.Where(path => Path.GetDirectoryName(path) == folder))];
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{folder} cannot be opened, so it passes for empty: {exception.Message}");
            return [];
        }
    }

    /// <summary>Waits until everything that <see cref="WriteLater"/> was given so far is on the disk.</summary>
    public static void WaitForAll() => FileTurns.Current.WaitForAll();

    private static T? ReadOrRestore<T>(string path, Func<byte[], T> read, Action<byte[], string>? whenDamaged) where T : class
    {
        var held = HeldFiles.Current.Find(path);
        var present = held?.Bytes ?? BytesOf(path);
        FileRescues.Current.Forget(path);
        if (present is not { } bytes)
            return IsCopyThere(path) ? Restore(path, read, $"{path} is gone") : null;

        try
        {
            return held != null ? read(bytes) : ReadUnchanged(path, bytes, read);
        }
        catch (InvalidDataException damage)
        {
            whenDamaged?.Invoke(bytes, damage.Message);
            return Restore(path, read, $"{path} is damaged ({damage.Message})");
        }
    }

    private static T ReadUnchanged<T>(string path, byte[] bytes, Func<byte[], T> read, bool onlyLooks = false)
    {
        var sums = SumsOf(path);
        if (sums.Allow(bytes))
            return read(bytes);

        var copy = BytesOf(Kept(path, Good));
        // Two files that agree are believed rather than their sums.
        if (copy != null && copy.SequenceEqual(bytes))
            return read(bytes);
        if (sums.HaveLengthOf(bytes))
            throw new InvalidDataException("some of its bytes have changed");
        if (copy != null && copy.StartsWith(bytes))
            throw new InvalidDataException("it is cut off");

        var content = read(bytes);
        if (onlyLooks)
            return content;
        Log.Warning($"{path} was changed by others and is taken as it is.");
        TryToTidy(path, () =>
        {
            // The next write replaces the copy, and with it the last that is left of what the file held before.
            if (copy != null)
                File.Move(Kept(path, Good), Kept(path, Before), true);
            File.Delete(Kept(path, Sums));
        });
        return content;
    }

    private static (T Content, byte[] Bytes)? ReadGood<T>(string path, Func<byte[], T> read)
    {
        if (BytesOf(Kept(path, Good)) is not { } bytes)
            return null;
        try
        {
            return SumsOf(path).Allow(bytes) ? (read(bytes), bytes) : throw new InvalidDataException("it has changed");
        }
        catch (InvalidDataException damage)
        {
            Log.Warning($"The copy of {path} is damaged ({damage.Message}).");
            return null;
        }
    }

    private static T? Restore<T>(string path, Func<byte[], T> read, string problem) where T : class
    {
        if (ReadGood(path, read) is var (content, bytes))
        {
            Log.Error($"{problem}: its last good copy takes its place.");
            TryToTidy(path, () =>
            {
                if (File.Exists(path))
                    File.Copy(path, Kept(path, Damaged), true);
                // Lists of drawings and photos are sorted by the time of their files.
                var written = File.GetLastWriteTimeUtc(Kept(path, Good));
                Replace(path, bytes, holds: true);
                File.SetLastWriteTimeUtc(path, written);
                File.SetLastWriteTimeUtc(Kept(path, Good), written);
            });
            return content;
        }

        Log.Error($"{problem}, and there is nothing to take its place.");
        FileRescues.Current.Plan(path, () => SetAside(path));
        TryToTidy(path, () => FileRescues.Current.CarryOut(path));
        return null;
    }

    /// <summary>
    /// Somebody may still get something out of a damaged file and its copy, so the next small mishap does not write over them.
    /// </summary>
    private static void SetAside(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Kept(path, Lost))!);
        if (File.Exists(path))
            File.Move(path, Kept(path, Lost), true);
        if (IsCopyThere(path))
            File.Move(Kept(path, Good), Kept(path, LostGood), true);
    }

    /// <summary>Keeps what a file holds that could not be read, before what the game has made of its copy replaces it.</summary>
    private static void KeepBefore(string path)
    {
        if (BytesOf(path) is { } bytes)
            File.WriteAllBytes(Kept(path, Before), bytes);
    }

    /// <summary>Refuses to write over a file that could not be read, when the game has gone on without what it holds.</summary>
    private static void LeaveAlone(string path, bool isCopyOfUse)
    {
        if (BytesOf(path) != null || isCopyOfUse && IsCopyThere(path))
            throw new IOException($"{path} could not be read and may still be good, so it is not written over.");
    }

    /// <summary>What could be read is worth having, even when nothing can be written.</summary>
    private static void TryToTidy(string path, Action tidy)
    {
        try
        {
            tidy();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{path} stays as it is for now: {exception.Message}");
        }
    }

    /// <summary>Virus scanners and backups hold a file for a moment, and Windows lets nobody replace it meanwhile.</summary>
    private static void Replace(string path, ReadOnlySpan<byte> bytes, bool holds = false)
    {
        for (var tries = 1; ; tries++)
        {
            try
            {
                ReplaceAtOnce(path, bytes);
                return;
            }
            catch (Exception exception) when (tries < MostTries && IsHeldByOthers(exception))
            {
                Thread.Sleep(MillisecondsBetweenTries);
            }
            catch
            {
                // A file that may still be good is not hidden behind a newer one either.
                if (holds && !FileRescues.Current.Wants(path))
                    HeldFiles.Current.Hold(path, bytes.ToArray());
                foreach (var left in new[] { Kept(path, New), Kept(path, NewGood), Kept(path, NewSums) }.Where(File.Exists))
                    File.Delete(left);
                throw;
            }
        }
    }

    private static bool IsHeldByOthers(Exception exception) =>
        exception is UnauthorizedAccessException ? OperatingSystem.IsWindows() : HeldByOthers.Contains(exception.HResult);

    /// <summary>Leaves no moment in which the file or its copy holds neither the old bytes nor the new ones.</summary>
    private static void ReplaceAtOnce(string path, ReadOnlySpan<byte> bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Kept(path, New))!);
        FileRescues.Current.CarryOut(path);
        // All that needs room comes first, so a full disk changes nothing.
        using (var file = new FileStream(Kept(path, New), FileMode.Create, FileAccess.Write, FileShare.None, 1))
        {
            file.Write(bytes);
            file.Flush(true);
        }

        File.WriteAllBytes(Kept(path, NewGood), bytes);
        File.WriteAllBytes(Kept(path, NewSums), SumsOf(path).Next(bytes, [BytesOf(path), BytesOf(Kept(path, Good))]));

        File.Move(Kept(path, NewSums), Kept(path, Sums), true);
        File.Move(Kept(path, New), path, true);
        File.Move(Kept(path, NewGood), Kept(path, Good), true);
        HeldFiles.Current.Forget(path);
    }

    private static FileSums SumsOf(string path)
    {
        if (BytesOf(Kept(path, Sums)) is not { } text)
            return FileSums.None;
        if (FileSums.Parse(text) is { } sums)
            return sums;
        Log.Warning($"{Kept(path, Sums)} is damaged, so {path} is taken as it is.");
        return FileSums.None;
    }

    /// <summary>
    /// None when there is no such file. Asking whether it exists would say the same of a folder that does not open.
    /// </summary>
    private static byte[]? BytesOf(string path)
    {
        try
        {
            return File.ReadAllBytes(path);
        }
        catch (IOException exception) when (exception is FileNotFoundException or DirectoryNotFoundException)
        {
            return null;
        }
    }

    /// <summary>
    /// Throws when the copy does not open: it may be good, and whoever took it as missing would write over the file.
    /// </summary>
    private static bool IsCopyThere(string path) => BytesOf(Kept(path, Good)) != null;

    private static string Kept(string path, string kind)
    {
        var file = Path.GetFullPath(path);
        return Path.Combine(Path.GetDirectoryName(file)!, KeptFolder, $"{Path.GetFileName(file)}.{kind}");
    }
}
