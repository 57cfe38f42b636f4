/*
 * Runs ffmpeg twice over the same file, once for pictures and once for sound, and writes both into
 * one film. The first run sends JPEGs through a pipe, which Split cuts apart and Convert passes to
 * the VideoWriter one at a time. The sound is gathered whole in memory and handed over last, in
 * Finish. Split owns the first process and ends it, Convert the second.
 */
using System.Diagnostics;
using System.Globalization;
using SkiaSharp;

namespace Pelmora.Engine.Video;

/// <summary>Turns other kinds of films into ours, through the program ffmpeg where it is installed.</summary>
public static class VideoImport
{
    private const int FramesPerSecond = 30;

    private static ReadOnlySpan<byte> EndOfJpeg => [0xFF, 0xD9];

    /// <summary>Throws <see cref="InvalidDataException"/> when the file is no film, or nothing here can read it.</summary>
    public static void Convert(string path, string toPath, CancellationToken cancel)
    {
        // The width becomes even and at most 1280, and -2 picks an even height that keeps the
        // shape: 1920 x 1080 becomes 1280 x 720, and a width of 855 becomes 854.
        var pictures = Start(path, "-vf", "scale='trunc(min(1280,iw)/2)*2':-2", "-r",
            FramesPerSecond.ToString(CultureInfo.InvariantCulture), "-c:v", "mjpeg", "-q:v", "4", "-f", "image2pipe");
        using var output = File.Create(toPath);
        VideoWriter? writer = null;
        foreach (var jpeg in Split(pictures, cancel))
        {
            if (writer == null)
            {
                // The first picture's size becomes that of the film, so the writer has to wait for
                // it.
                using var codec = SKCodec.Create(new MemoryStream(jpeg))
                    ?? throw new InvalidDataException($"{path} has no pictures that can be read.");
                writer = new(output, codec.Info.Width, codec.Info.Height, FramesPerSecond);
            }

            writer.Add(jpeg);
        }

        if (writer == null)
            throw new InvalidDataException($"{path} is no film that can be read.");

        using var sound = new MemoryStream();
        using var voices = Start(path, "-vn", "-c:a", "libopus", "-ar", "48000", "-ac", "2", "-f", "ogg");
        // Read to the end before waiting: with a full pipe ffmpeg would never exit.
        voices.StandardOutput.BaseStream.CopyTo(sound);
        voices.WaitForExit();
        // A failed run, as when there is no sound track, makes a silent film.
        writer.Finish(voices.ExitCode == 0 ? sound.ToArray() : []);
    }

    /// <summary>
    /// The given options stand between input and "pipe:1", since ffmpeg applies them to the output
    /// that follows.
    /// </summary>
    private static Process Start(string path, params string[] output)
    {
        // The film may come from outside: it must not make the program fetch or read anything else.
        var start =
            new ProcessStartInfo("ffmpeg", ["-v", "quiet", "-nostdin", "-protocol_whitelist", "file,pipe", "-i",
                "file:" + Path.GetFullPath(path), .. output, "pipe:1"])
            {
                RedirectStandardOutput = true,
                UseShellExecute = false,
                CreateNoWindow = true,
            };
        try
        {
            return Process.Start(start)!;
        }
        catch (System.ComponentModel.Win32Exception)
        {
            throw new InvalidDataException($"{path} can only be played where ffmpeg is installed.");
        }
    }

    /// <summary>
    /// Runs only while the caller asks for pictures; leaving the loop early also reaches the
    /// finally block.
    /// </summary>
    private static IEnumerable<byte[]> Split(Process pictures, CancellationToken cancel)
    {
        using var process = pictures;
        try
        {
            var buffer = new byte[1 << 16];
            var filled = 0;
            var searched = 0;
            while (process.StandardOutput.BaseStream.Read(buffer, filled, buffer.Length - filled) is > 0 and var read)
            {
                cancel.ThrowIfCancellationRequested();
                filled += read;
                while (buffer.AsSpan(searched, filled - searched).IndexOf(EndOfJpeg) is >= 0 and var found)
                {
                    // With 99 bytes searched and the mark found at 0, the picture is 101 bytes
                    // long.
                    var length = searched + found + EndOfJpeg.Length;
                    yield return buffer[..length];
                    buffer.AsSpan(length, filled - length).CopyTo(buffer);
                    (filled, searched) = (filled - length, 0);
                }

                // The last byte is searched again, as the mark may be split between two reads.
                searched = Math.Max(0, filled - 1);
                // Without room, the next Read would return 0 and look like the end.
                if (filled == buffer.Length)
                    Array.Resize(ref buffer, buffer.Length * 2);
            }
        }
        finally
        {
            // After a cancel or an error ffmpeg may still be running, and disposing the Process
            // would not stop it.
            if (!process.HasExited)
                process.Kill();
        }
    }
}
