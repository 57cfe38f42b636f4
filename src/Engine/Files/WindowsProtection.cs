/*
 * Encrypts and decrypts bytes with the data protection calls of Windows. Both directions go
 * through one helper, which pins the input, runs the call it is given and returns a managed copy
 * of the output. A failed call comes back as null, which the caller turns into an exception.
 */
using System.ComponentModel;
using System.Runtime.InteropServices;
using System.Runtime.Versioning;

namespace Pelmora.Engine.Files;

/// <summary>Lets Windows encrypt something so that only the person who is signed in can read it.</summary>
[SupportedOSPlatform("windows")]
internal static partial class WindowsProtection
{
    private const int AskNothing = 1;

    public static byte[] Protect(byte[] open) => Through(open, (in Blob input, out Blob output) =>
        CryptProtectData(input, 0, 0, 0, 0, AskNothing, out output)) ?? throw new IOException(new Win32Exception().Message);

    /// <summary>
    /// Damaged bytes end here as InvalidDataException, whereas a failure to encrypt is an
    /// IOException.
    /// </summary>
    public static byte[] Unprotect(byte[] closed) => Through(closed, (in Blob input, out Blob output) =>
        CryptUnprotectData(input, 0, 0, 0, 0, AskNothing, out output))
        ?? throw new InvalidDataException(new Win32Exception().Message);

    private static unsafe byte[]? Through(byte[] bytes, Conversion convert)
    {
        fixed (byte* start = bytes)
        {
            // On null the caller reads the error code that SetLastError kept, so no other such
            // call may come in between.
            if (!convert(new Blob(bytes.Length, (nint)start), out var output))
                return null;
            var result = new ReadOnlySpan<byte>((void*)output.Start, output.Length).ToArray();
            // Windows allocated the output, so it has to be released here, after the copy.
            LocalFree(output.Start);
            return result;
        }
    }

    [LibraryImport("crypt32", SetLastError = true)]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool CryptProtectData(
        in Blob input, nint description, nint entropy, nint reserved, nint prompt, int flags, out Blob output);

    [LibraryImport("crypt32", SetLastError = true)]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool CryptUnprotectData(
        in Blob input, nint description, nint entropy, nint reserved, nint prompt, int flags, out Blob output);

    [LibraryImport("kernel32")]
    private static partial nint LocalFree(nint memory);

    private delegate bool Conversion(in Blob input, out Blob output);

    /// <summary>
    /// Windows reads the fields by position: the length comes first, then the pointer.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    private readonly record struct Blob(int Length, nint Start);
}
