using System.Numerics;
using Pelmora.Engine.Values;
using static System.MathF;

namespace Pelmora.ContentBuilder.Models;

/// <summary>
/// The distance from any place to the clay, sampled on a grid around it. Each block of the grid knows the few lumps that
/// matter there, which makes exact distances cheap too.
/// </summary>
internal sealed class Field
{
    private const int BlockCells = 8;

    private readonly Lump[] _lumps;
    private readonly Lump[][] _near;
    private readonly int _blocksX, _blocksY, _blocksZ;
    private readonly float[] _samples;

    /// <param name="bounds">what the grid has to cover</param>
    /// <param name="cell">the size of its cells; creases sharper than that are made softer, or they would come out ragged</param>
    public Field(IEnumerable<Lump> lumps, Bounds bounds, float cell)
    {
        Cell = cell;
        _lumps = [.. lumps.Where(lump => lump.Work != Work.Paint).Select(lump => lump with { Blend = Max(lump.Blend, 2.2f * cell) })];

        Origin = bounds.Min - new Vector3(2.5f * Cell);
        var cells = (bounds.Size + new Vector3(5 * Cell)) / Cell;
        (CountX, CountY, CountZ) = ((int)cells.X + 2, (int)cells.Y + 2, (int)cells.Z + 2);
        (_blocksX, _blocksY, _blocksZ) = (Blocks(CountX), Blocks(CountY), Blocks(CountZ));
        _near = new Lump[_blocksX * _blocksY * _blocksZ][];
        _samples = new float[CountX * CountY * CountZ];
        Parallel.For(0, _near.Length, Sample);
    }

    public float Cell { get; }
    public Vector3 Origin { get; }
    public int CountX { get; }
    public int CountY { get; }
    public int CountZ { get; }
    public ReadOnlySpan<float> Samples => _samples;

    /// <summary>Exact, anywhere.</summary>
    public float At(Vector3 place)
    {
        var block = (place - Origin) / (Cell * BlockCells);
        var (x, y, z) = ((int)Floor(block.X), (int)Floor(block.Y), (int)Floor(block.Z));
        var isInside = (uint)x < _blocksX && (uint)y < _blocksY && (uint)z < _blocksZ;
        return Distance(isInside ? _near[(z * _blocksY + y) * _blocksX + x] : _lumps, place);
    }

    /// <summary>Between the samples: coarse, but quick enough to look around in many directions.</summary>
    public float Roughly(Vector3 place)
    {
        var at = (place - Origin) / Cell;
        if (Vector3.Clamp(at, Vector3.Zero, new(CountX - 1.001f, CountY - 1.001f, CountZ - 1.001f)) != at)
            return At(place);
        var (x, y, z) = ((int)at.X, (int)at.Y, (int)at.Z);
        var (u, v, w) = (at.X - x, at.Y - y, at.Z - z);
        var i = (z * CountY + y) * CountX + x;
        float Row(int start) => _samples[start] + (_samples[start + 1] - _samples[start]) * u;
        float Sheet(int start) => Row(start) + (Row(start + CountX) - Row(start)) * v;
        return Sheet(i) + (Sheet(i + CountX * CountY) - Sheet(i)) * w;
    }

    /// <summary>Straight away from the clay; its length is how fast the distance grows.</summary>
    public Vector3 Slope(Vector3 place, float reach)
    {
        // Four corners of a cube are enough to tell the slope.
        var (a, b, c, d) = (new Vector3(1, -1, -1), new Vector3(-1, -1, 1), new Vector3(-1, 1, -1), Vector3.One);
        return (a * At(place + a * reach) + b * At(place + b * reach) + c * At(place + c * reach) + d * At(place + d * reach)) / (4 * reach);
    }

    public static float Distance(Lump[] lumps, Vector3 place)
    {
        var distance = 10f;
        foreach (var lump in lumps)
        {
            var own = lump.Shape.Distance(place);
            if (lump.Work == Work.Cut)
            {
                var meeting = Max(lump.Blend - Abs(distance + own), 0) / lump.Blend;
                distance = Max(distance, -own) + meeting * meeting * lump.Blend / 4;
            }
            else
            {
                var meeting = Max(lump.Blend - Abs(distance - own), 0) / lump.Blend;
                distance = Min(distance, own) - meeting * meeting * lump.Blend / 4;
            }
        }

        return distance;
    }

    private static int Blocks(int count) => (count + BlockCells - 1) / BlockCells;

    private void Sample(int block)
    {
        var (x, y, z) = (block % _blocksX * BlockCells, block / _blocksX % _blocksY * BlockCells, block / (_blocksX * _blocksY) * BlockCells);
        var middle = Origin + (new Vector3(x, y, z) + new Vector3(BlockCells / 2f)) * Cell;
        var near = _near[block] = NearOnes(middle, BlockCells * Cell * 0.87f);
        for (var k = z; k < Math.Min(z + BlockCells, CountZ); k++)
        {
            for (var j = y; j < Math.Min(y + BlockCells, CountY); j++)
            {
                for (var i = x; i < Math.Min(x + BlockCells, CountX); i++)
                    _samples[(k * CountY + j) * CountX + i] = Distance(near, Origin + new Vector3(i, j, k) * Cell);
            }
        }
    }

    /// <summary>The lumps that can change the distance somewhere within a reach, found by following its limits.</summary>
    private Lump[] NearOnes(Vector3 middle, float reach)
    {
        // Flattened balls only estimate their distance, so everything may be a little nearer or farther.
        reach *= 1.4f;
        var near = new List<Lump>();
        var (least, most) = (10f, 10f);
        foreach (var lump in _lumps)
        {
            var own = lump.Shape.Distance(middle);
            if (lump.Work == Work.Cut)
            {
                if (-own + reach + lump.Blend <= least)
                    continue;
                (least, most) = (Max(least, -own - reach), Max(most, -own + reach) + lump.Blend / 4);
            }
            else
            {
                if (own - reach - lump.Blend >= most)
                    continue;
                if (own + reach + lump.Blend <= least)
                    near.Clear();
                (least, most) = (Min(least, own - reach) - lump.Blend / 4, Min(most, own + reach));
            }

            near.Add(lump);
        }

        return [.. near];
    }
}
