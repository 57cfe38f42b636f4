namespace Pelmora.GardenAr.Tracking;

/// <summary>Names a surface or a fixed point of the room for good: 128 bits, in two halves.</summary>
public readonly record struct ARTrackableId(ulong SubId1, ulong SubId2)
{
    public static ARTrackableId Create()
    {
        Span<byte> bytes = stackalloc byte[16];
        Guid.NewGuid().TryWriteBytes(bytes);
        return new(BitConverter.ToUInt64(bytes), BitConverter.ToUInt64(bytes[8..]));
    }
}
