/*
 * Turns text into numbers without throwing on bad input, makes random strings and copies folder
 * trees over several frames. The number readers use the invariant culture, so the result does not
 * depend on the computer's language. DirectoryCopy is a sequence of steps that its caller has to
 * run; it leaves each folder to CopyFiles and keeps its counts in a CopyProgress got from the app,
 * which the two public counters read.
 */
using System.Globalization;

namespace Pelmora.Frame.Files;

/// <summary>Reads numbers from texts that may hold anything, and copies folders.</summary>
public static class Utils
{
    /// <summary>How far the latest copy of a folder has come.</summary>
    public static int DirectoriesToCopy => App.Current.Get<CopyProgress>().All;
    public static int DirectoriesCopied => App.Current.Get<CopyProgress>().Done;

    /// <summary>Small letters from a to z.</summary>
    public static string RandomString(int length)
    {
        var chance = App.Current.Get<Chance>();
        return string.Create(length, chance, static (letters, chance) =>
        {
            foreach (ref var letter in letters)
                letter = (char)('a' + chance.Range(0, 26));
        });
    }

    /// <summary>
    /// Null gives 0 whatever the default is, and empty text gives the default without a warning.
    /// With a default of 5, null gives 0, "" gives 5, "abc" gives 5 and a warning, and " 12 " gives
    /// 12. Numbers too large for an int count as unreadable.
    /// </summary>
    public static int StringToInt(string? text, int defaultResult = 0)
    {
        switch (text)
        {
            case null:
                return 0;
            case "":
                return defaultResult;
        }

        if (int.TryParse(text, CultureInfo.InvariantCulture, out var number))
            return number;
        Log.Warning("This is not a valid number");
        return defaultResult;
    }

    public static float StringToFloat(string? text)
    {
        // Null and empty text fail here and are logged, while StringToLong passes over them
        // silently. Commas may separate groups: "1,500.5" gives 1500.5.
        if (double.TryParse(text, CultureInfo.InvariantCulture, out var number))
            return (float)number;
        Log.Warning($"This is not a valid Float: {text}");
        return 0;
    }

    public static long StringToLong(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return 0;
        if (long.TryParse(text, CultureInfo.InvariantCulture, out var number))
            return number;
        Log.Warning($"This is not a valid Long: {text}");
        return 0;
    }

    /// <summary>Four bytes, the lowest first.</summary>
    public static int ReadIntFromBinary(BinaryReader reader) => reader.ReadInt32();

    /// <summary>Copies a folder, one of its folders in each frame. Files that are there already are replaced.</summary>
    public static IEnumerator<Step> DirectoryCopy(string sourceDirName, string destDirName, bool copySubDirs)
    {
        // Being an iterator, this runs nothing until its first step, so a missing source throws
        // then and not at the call.
        Log.Message($"==> Directory Copy Souce:{sourceDirName} Dest: {destDirName}");
        if (!Directory.Exists(sourceDirName))
            throw new DirectoryNotFoundException($"Source directory does not exist or could not be found: {sourceDirName}");

        // The list is complete before anything is copied, so folders made by the copy itself are
        // not picked up, even when the destination lies inside the source.
        var folders = Directory.GetDirectories(sourceDirName, "*", SearchOption.AllDirectories);
        var progress = App.Current.Get<CopyProgress>();
        (progress.All, progress.Done) = (folders.Length, 0);
        Log.Message($"[DirCopy] Directories to Copy = {folders.Length}");
        foreach (var folder in copySubDirs ? folders.Prepend(sourceDirName) : [sourceDirName])
        {
            yield return Step.NextFrame;
            CopyFiles(folder, Path.Combine(destDirName, Path.GetRelativePath(sourceDirName, folder)));
            Log.Message($"[DirCopy] Directories Copied: {++progress.Done}");
        }
    }

    private static void CopyFiles(string source, string destination)
    {
        Directory.CreateDirectory(destination);
        foreach (var file in Directory.GetFiles(source))
        {
            // A file that fails with an IOException is skipped and the rest goes on. Other
            // exceptions, such as UnauthorizedAccessException, end the whole copy.
            try
            {
#pragma warning disable RS0030 // The original stays.
                File.Copy(file, Path.Combine(destination, Path.GetFileName(file)), overwrite: true);
#pragma warning restore RS0030
            }
            catch (IOException exception)
            {
                Log.Warning($"{file} is left out of the copy: {exception.Message}");
            }
        }
    }

    private sealed class CopyProgress
    {
        public int All { get; set; }
        public int Done { get; set; }
    }
}
