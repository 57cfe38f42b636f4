namespace Pelmora.Frame.Collections;

/// <summary>Keeps several small numbers and answers in one whole number. Bits count from the lowest, which is 0.</summary>
public static class BitUtil
{
    public static int CreateMask(int startBit, int length) => length switch
    {
        <= 0 => 0,
        >= 32 => -1 << startBit,
        _ => (1 << length) - 1 << startBit,
    };

    public static int CreateInverseMask(int startBit, int length) => ~CreateMask(startBit, length);

    /// <summary>Bits beyond the length go into the container as well.</summary>
    public static void SetBits(int startBit, int length, int bits, ref int container) =>
        container = container & CreateInverseMask(startBit, length) | bits << startBit;

    public static void SetBits(int startBit, bool val, ref int container) => SetBits(startBit, 1, val ? 1 : 0, ref container);

    public static int ReadBitsAsInt(int startBit, int bitCount, int container) =>
        (container & CreateMask(startBit, bitCount)) >>> startBit;

    public static bool ReadBitsAsBool(int startBit, int container) => (container & 1 << startBit) != 0;

    public static T ReadBitsAsEnum<T>(int startBit, int bitCount, int container) where T : struct, Enum =>
        (T)Enum.ToObject(typeof(T), ReadBitsAsInt(startBit, bitCount, container));

    public static void PrintBits(int container) => Log.Message(container.ToString("B32"));
}
