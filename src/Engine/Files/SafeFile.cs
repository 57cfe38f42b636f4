using Pelmora.Engine.Running;

namespace Pelmora.Engine.Files;

/// <summary>
/// Files that must never be lost. A file is replaced whole or not at all, whenever the game is killed, and its last good
/// version is kept beside it, in the folder <see cref="KeptFolder"/>. What writes a file through this class also deletes
/// it through this class.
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
    public static async Task WriteLater(string path, Func<byte[]> makeBytes)
    {
        using var turn = FileTurns.Current.Take(path);
        await turn.Before.ConfigureAwait(ConfigureAwaitOptions.ForceYielding);
        Replace(path, makeBytes(), Kept(path, "good"));
    }

    /// <summary>
    /// What the file holds, or nothing when there is no file. <paramref name="read"/> also says whether the file is
    /// damaged, by throwing <see cref="InvalidDataException"/>: then it is set aside, and the version before takes its place. Throws <see cref="IOException"/> or <see cref="UnauthorizedAccessException"/> when the file cannot be
    /// opened, since it may still be good and must not be written over.
    /// </summary>
    public static T? Read<T>(string path, Func<byte[], T> read) where T : class
    {
        using var turn = FileTurns.Current.Take(path);
        turn.Before.Wait();
        if (!File.Exists(path))
            return null;

        try
        {
            return read(File.ReadAllBytes(path));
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
        if (File.Exists(path))
            File.Delete(path);
        if (Directory.Exists(Path.GetDirectoryName(Kept(path, "good"))))
        {
            File.Delete(Kept(path, "good"));
            File.Delete(Kept(path, "damaged"));
        }
    }

    /// <summary>Waits until everything that <see cref="WriteLater"/> was given so far is on the disk.</summary>
    public static void WaitForAll() => FileTurns.Current.WaitForAll();

    private static T? ReadKept<T>(string path, Func<byte[], T> read, string what) where T : class
    {
        var (good, damaged) = (Kept(path, "good"), Kept(path, "damaged"));
        if (File.Exists(good))
        {
            try
            {
                var bytes = File.ReadAllBytes(good);
                var content = read(bytes);
                Replace(path, bytes, damaged);
                Log.Error($"{what}: it is set aside as {damaged}, and the version before takes its place.");
                return content;
            }
            catch (InvalidDataException damage)
            {
                what += $", and so is the version before ({damage.Message})";
            }
        }

        Directory.CreateDirectory(Path.GetDirectoryName(damaged)!);
        File.Move(path, damaged, true);
        Log.Error($"{what}: it is set aside as {damaged}, and there is nothing to take its place.");
        return null;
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

    private static string Kept(string path, string kind)
    {
        var file = Path.GetFullPath(path);
        return Path.Combine(Path.GetDirectoryName(file)!, KeptFolder, $"{Path.GetFileName(file)}.{kind}");
    }
}
