using System.Numerics;
using System.Runtime.InteropServices;

namespace Pelmora.Engine.Video;

/// <summary>One picture in a frame of a film, as it is stored.</summary>
/// <param name="Place">leads from its pixels to those of the frame, both counted from the upper left</param>
/// <param name="OrderCel">a grey cel of the same size, if the picture is just being drawn: the darker a pixel, the sooner it
/// shows</param>
/// <param name="Drawn">the lightest grey that shows by now</param>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public readonly record struct PlacedCel(
    Matrix3x2 Place, ushort Cel, byte Opacity = 255, ushort OrderCel = 0, byte Drawn = PlacedCel.Whole)
{
    public const byte Whole = 255;

    /// <summary>What a frame of cels begins with, and no JPEG does.</summary>
    internal static ReadOnlySpan<byte> Mark => "CELS"u8;
}
