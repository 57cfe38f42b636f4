using System.Security.Cryptography;
using System.Text;

namespace Pelmora.Engine.Files;

/// <summary>
/// The lengths and hashes of what a file and its copy may hold, one in each line. The last line is the sum of the others,
/// so that damaged sums do not condemn a good file.
/// </summary>
internal sealed class FileSums(string[] lines)
{
    public static readonly FileSums None = new([]);

    /// <summary>None when the text is damaged.</summary>
    public static FileSums? Parse(byte[] text) =>
        Encoding.UTF8.GetString(text).Split('\n') is [.. var sums, var seal] && seal == SealOf(sums) ? new(sums) : null;

    /// <summary>Without sums, anything may be right.</summary>
    public bool Allow(byte[] bytes) => lines.Length == 0 || lines.Contains(SumOf(bytes));

    public bool HaveLengthOf(byte[] bytes) =>
        Array.Exists(lines, line => line.StartsWith($"{bytes.Length} ", StringComparison.Ordinal));

    /// <summary>
    /// The text of the sums for a write: what is coming, and what is there now, since the game may be killed before that
    /// is replaced. What is damaged now stays so.
    /// </summary>
    public byte[] Next(ReadOnlySpan<byte> coming, byte[]?[] present)
    {
        string[] sums = [SumOf(coming), .. present.OfType<byte[]>().Select(LineOf).OfType<string>().Distinct()];
        return Encoding.UTF8.GetBytes(string.Join('\n', [.. sums, SealOf(sums)]));

        string? LineOf(byte[] bytes) =>
            SumOf(bytes) is var sum && (lines.Length == 0 || lines.Contains(sum)) ? sum :
            HaveLengthOf(bytes) ? $"{bytes.Length} changed" :
            null;
    }

    private static string SealOf(string[] sums) => SumOf(Encoding.UTF8.GetBytes(string.Join('\n', sums)));
    private static string SumOf(ReadOnlySpan<byte> bytes) => $"{bytes.Length} {Convert.ToHexString(SHA256.HashData(bytes))}";
}
