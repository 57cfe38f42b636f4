using System.Runtime.InteropServices;

namespace Pelmora.Engine.Platform;

/// <summary>
/// Has memory go back to the system when pictures are let go. The GNU C library keeps it otherwise; the others give it back
/// by themselves.
/// </summary>
public static unsafe class SystemMemory
{
    private const int TrimThreshold = -1;
    private const int MapThreshold = -3;
    private const int MostHeaps = -8;

    /// <summary>For the start of the program.</summary>
    public static void KeepLargeBlocksApart()
    {
        var choose = (delegate* unmanaged<int, int, int>)Find("mallopt");
        if (choose == null)
            return;
        // Not less: the software renderer takes and frees smaller blocks in every frame.
        choose(MapThreshold, 384 << 10);
        choose(TrimThreshold, 4 << 20);
        // Each worker that has once unpacked a picture would keep a heap of its own.
        choose(MostHeaps, 2);
    }

    internal static void GiveBackUnused()
    {
        var trim = (delegate* unmanaged<nuint, int>)Find("malloc_trim");
        if (trim != null)
            trim(0);
    }

    private static nint Find(string function) =>
        OperatingSystem.IsLinux() && NativeLibrary.TryGetExport(NativeLibrary.GetMainProgramHandle(), function, out var address)
            ? address
            : 0;
}
