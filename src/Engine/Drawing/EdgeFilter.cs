using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// Smooths hard edges in a finished picture: it finds each step of their stairs, and mixes the pixels along it as a slanted line
/// would have covered them. Where the processor draws, this is over ten times as quick as a shader, which cannot pass over what
/// is even.
/// </summary>
internal sealed class EdgeFilter
{
    private const byte LeastContrast = 28;
    private const int Word = 64;

    private uint[] _pixels = [];

    // A bit for each pixel: whether it is unlike the one above it, and the one to its right.
    private ulong[] _unlikeAbove = [];
    private ulong[] _unlikeRight = [];
    private int _height;
    private int _width;

    /// <summary>From one row to the next, in pixels.</summary>
    public int Stride { get; private set; }

    /// <summary>Gives the room to fill with a picture, where it is smooth after <see cref="Smooth"/>.</summary>
    public Span<uint> Start(int width, int height)
    {
        (_width, _height, Stride) = (width, height, (width + Word - 1) / Word * Word);
        var count = Stride * (height + 1);
        if (_pixels.Length < count)
            (_pixels, _unlikeAbove, _unlikeRight) = (new uint[count], new ulong[count / Word], new ulong[count / Word]);
        return _pixels.AsSpan(0, Stride * height);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Smooth()
    {
        FindEdges();
        var wordsInARow = Stride / Word;
        for (var word = 0; word < wordsInARow * _height; word++)
        {
            var above = _unlikeAbove[word];
            var goesOn = above << 1 | (word % wordsInARow == 0 ? 0 : _unlikeAbove[word - 1] >> Word - 1);
            for (var starts = above & ~goesOn; starts != 0; starts &= starts - 1)
                SmoothStep(word * Word + BitOperations.TrailingZeroCount(starts), along: 1, across: Stride,
                    _unlikeAbove, _unlikeRight);

            goesOn = word < wordsInARow ? 0 : _unlikeRight[word - wordsInARow];
            for (var starts = _unlikeRight[word] & ~goesOn; starts != 0; starts &= starts - 1)
                SmoothStep(word * Word + BitOperations.TrailingZeroCount(starts), along: Stride, across: 1,
                    _unlikeRight, _unlikeAbove);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void FindEdges()
    {
        var (pixels, stride) = (_pixels, Stride);
        for (var row = 0; row < _height; row++)
        {
            for (var column = 0; column < stride; column += Word)
            {
                var (first, above, right) = (row * stride + column, 0UL, 0UL);
                for (var i = 0; i < Word; i += Vector128<uint>.Count)
                {
                    var here = Vector128.Create(pixels, first + i);
                    above |= Unlike(here, Vector128.Create(pixels, first + i + stride)) << i;
                    right |= Unlike(here, Vector128.Create(pixels, first + i + 1)) << i;
                }

                // No edges along the upper and the right border, so every step ends inside the picture.
                var inside = row == _height - 1 ? 0 : _width - 1 - column >= Word ? ulong.MaxValue
                    : (1UL << _width - 1 - column) - 1;
                (_unlikeAbove[first / Word], _unlikeRight[first / Word]) = (above & inside, right & inside);
            }
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static ulong Unlike(Vector128<uint> one, Vector128<uint> other)
    {
        var contrast = Vector128.Max(one.AsByte(), other.AsByte()) - Vector128.Min(one.AsByte(), other.AsByte());
        var isStrong = Vector128.GreaterThanOrEqual(contrast, Vector128.Create(LeastContrast)).AsUInt32();
        return (~Vector128.Equals(isStrong, Vector128<uint>.Zero)).ExtractMostSignificantBits();
    }

    /// <param name="across">leads to the other side of the edge</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void SmoothStep(int first, int along, int across, ulong[] edges, ulong[] crossings)
    {
        var (last, length) = (first, 1);
        for (; Has(edges, last + along); last += along)
            length++;
        if (first >= along)
            Slant(first, along, across, length, Has(crossings, first - along), Has(crossings, first - along + across));
        Slant(last, -along, across, length, Has(crossings, last), Has(crossings, last + across));
    }

    /// <summary>From an end of a step to its middle, on the side to which the edge turns there.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private void Slant(int end, int inwards, int across, int length, bool turnsHere, bool turnsAcross)
    {
        if (turnsHere == turnsAcross)
            return;
        var (place, toOther) = turnsHere ? (end, across) : (end + across, -across);
        var (pixels, slope) = (_pixels, 128f / length);
        for (var left = length - 1; left >= 0; left -= 2, place += inwards)
            pixels[place] = Mix(pixels[place], pixels[place + toOther], (uint)(int)(slope * MathF.Max(left, 0.25f)));
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static bool Has(ulong[] bits, int place) => (bits[(uint)place / Word] >> place & 1) != 0;

    /// <param name="share">of the other, out of 256</param>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static uint Mix(uint one, uint other, uint share)
    {
        const uint EveryOther = 0x00FF00FF;
        var even = (one & EveryOther) * (256 - share) + (other & EveryOther) * share >> 8;
        var odd = (one >> 8 & EveryOther) * (256 - share) + (other >> 8 & EveryOther) * share;
        return even & EveryOther | odd & ~EveryOther;
    }
}
