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

    /// <summary>Further from the clay than this many cells, every other sample is only the middle of its neighbours.</summary>
    private const float ExactCells = 2.6f;

    /// <summary>Cells along the longest side of the coarse grid around the fine one.</summary>
    private const int CoarseCells = 28;

    private readonly Lump[] _lumps;
    private readonly Lump[][] _near;
    private readonly int _blocksX, _blocksY, _blocksZ;
    private readonly Grid _around;

    /// <param name="bounds">what the grid has to cover</param>
    /// <param name="cell">the size of its cells; creases sharper than that are made softer, or they would come out ragged</param>
    /// <param name="sight">how far beyond the bounds <see cref="Roughly"/> has to be quick</param>
    public Field(IEnumerable<Lump> lumps, Bounds bounds, float cell, float sight)
    {
        _lumps =
            [.. lumps.Where(lump => lump.Work != Work.Paint).Select(lump => lump with { Blend = Max(lump.Blend, 2.2f * cell) })];
        Grid = new(bounds, cell);
        (_blocksX, _blocksY, _blocksZ) = (Blocks(Grid.CountX), Blocks(Grid.CountY), Blocks(Grid.CountZ));
        _near = new Lump[_blocksX * _blocksY * _blocksZ][];
        Parallel.For(0, _near.Length, FindNearOnes);
        Parallel.For(0, Grid.CountZ / 2 + 1, half => SampleEveryOther(half * 2));
        Parallel.For(0, Grid.CountZ, SampleBetween);

        var coarseCell = (Max(bounds.Size.X, Max(bounds.Size.Y, bounds.Size.Z)) + 2 * sight) / CoarseCells;
        // A grid has a rim of its own.
        _around = new(bounds with { Size = bounds.Size + new Vector3(Max(2 * sight - 5 * coarseCell, 0)) }, coarseCell);
        Parallel.For(0, _around.CountZ, SampleAround);
    }

    public Grid Grid { get; }
    public float Cell => Grid.Cell;

    /// <summary>Exact, anywhere.</summary>
    public float At(Vector3 place)
    {
        var block = Vector3.Round((place - Grid.Origin) / (Cell * BlockCells), MidpointRounding.ToNegativeInfinity);
        var (x, y, z) = ((int)block.X, (int)block.Y, (int)block.Z);
        var isInside = (uint)x < _blocksX && (uint)y < _blocksY && (uint)z < _blocksZ;
        return Distance(isInside ? _near[(z * _blocksY + y) * _blocksX + x] : _lumps, place);
    }

    /// <summary>Between the samples: coarse, but quick enough to look around in many directions.</summary>
    public float Roughly(Vector3 place) => Grid.At(place) ?? _around.At(place) ?? At(place);

    /// <summary>Straight away from the clay; its length is how fast the distance grows.</summary>
    public Vector3 Slope(Vector3 place, float reach) => LookAround(place, reach).Slope;

    /// <summary>Four corners of a small cube are enough to tell both the distance and its slope.</summary>
    public (float Distance, Vector3 Slope) LookAround(Vector3 place, float reach)
    {
        var (a, b, c, d) = (new Vector3(1, -1, -1), new Vector3(-1, -1, 1), new Vector3(-1, 1, -1), Vector3.One);
        var seen = new Vector4(At(place + a * reach), At(place + b * reach), At(place + c * reach), At(place + d * reach));
        return (Vector4.Sum(seen) / 4, (a * seen.X + b * seen.Y + c * seen.Z + d * seen.W) / (4 * reach));
    }

    private static float Distance(Lump[] lumps, Vector3 place)
    {
        var distance = 10f;
        foreach (var lump in lumps)
        {
            var own = lump.Shape.Distance(place);
            // A cut is the same as clay that is put onto the air around.
            var side = lump.Work == Work.Cut ? -1f : 1f;
            var meeting = float.MaxNative(lump.Blend - Abs(side * distance - own), 0);
            distance = side * (float.MinNative(side * distance, own) - meeting * meeting * (0.25f / lump.Blend));
        }

        return distance;
    }

    private static int Blocks(int count) => (count + BlockCells - 1) / BlockCells;

    private void FindNearOnes(int block)
    {
        var corner = Grid.PlaceOf(block % _blocksX * BlockCells, block / _blocksX % _blocksY * BlockCells,
            block / (_blocksX * _blocksY) * BlockCells);
        _near[block] = NearOnes(corner + new Vector3(BlockCells / 2f * Cell), BlockCells * Cell * 0.87f);
    }

    private float At(int x, int y, int z) =>
        Distance(_near[(z / BlockCells * _blocksY + y / BlockCells) * _blocksX + x / BlockCells], Grid.PlaceOf(x, y, z));

    private void SampleEveryOther(int z)
    {
        for (var y = 0; y < Grid.CountY; y += 2)
        {
            for (var x = 0; x < Grid.CountX; x += 2)
                Grid[x, y, z] = At(x, y, z);
        }
    }

    private void SampleBetween(int z)
    {
        for (var y = 0; y < Grid.CountY; y++)
        {
            for (var x = 0; x < Grid.CountX; x++)
            {
                if ((x | y | z) % 2 == 0)
                    continue;
                var guess = (Grid[x - x % 2, y - y % 2, z - z % 2] + Grid[x + x % 2, y + y % 2, z + z % 2]) / 2;
                Grid[x, y, z] = Abs(guess) > ExactCells * Cell ? guess : At(x, y, z);
            }
        }
    }

    private void SampleAround(int z)
    {
        for (var y = 0; y < _around.CountY; y++)
        {
            for (var x = 0; x < _around.CountX; x++)
                _around[x, y, z] = Grid.At(_around.PlaceOf(x, y, z)) ?? At(_around.PlaceOf(x, y, z));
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
