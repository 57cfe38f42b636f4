using System.Security.Cryptography;

namespace Pelmora.Engine.Files;

/// <summary>Tells whether a file is the very one that it should be.</summary>
public static class FileHash
{
    /// <summary>Reads the whole file, so it belongs on a worker. False too for one that is absent or cannot be read.</summary>
    /// <param name="hash">SHA-256, hexadecimal</param>
    public static bool Matches(string path, long length, string hash)
    {
        try
        {
            using var file = File.OpenRead(path);
            return file.Length == length
                && string.Equals(Convert.ToHexString(SHA256.HashData(file)), hash, StringComparison.OrdinalIgnoreCase);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
