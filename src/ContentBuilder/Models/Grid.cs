/*
 * Holds one number per grid point in a flat array and reads it back blended between the points.
 * The constructor only lays out the points, from 2.5 cells before the box; Field then writes the
 * samples through the indexer, and a blended read makes sense only after that. Places outside give
 * null, so that the caller can turn to another source.
 */
using System.Numerics;
using Pelmora.Engine.Values;

namespace Pelmora.ContentBuilder.Models;

/// <summary>Numbers at evenly spread places around a box, with an even count of cells along each side.</summary>
internal sealed class Grid
{
    private readonly Vector3 _last;
    private readonly float _cellsPerUnit;

    public Grid(Bounds bounds, float cell)
    {
        (Cell, _cellsPerUnit) = (cell, 1 / cell);
        Origin = bounds.Min - new Vector3(2.5f * cell);
        // Field fills odd points from the even ones on both sides, so the last index has to be
        // even: a side of 11 cells gives 16, then 18, and | 1 makes that 19 points, 0 to 18.
        var cells = (bounds.Size + new Vector3(5 * cell)) / cell;
        (CountX, CountY, CountZ) = ((int)cells.X + 2 | 1, (int)cells.Y + 2 | 1, (int)cells.Z + 2 | 1);
        Samples = new float[CountX * CountY * CountZ];
        // Slightly less than the last index, so that a blend can read one point further along each
        // side without leaving the grid.
        _last = new Vector3(CountX, CountY, CountZ) - new Vector3(1.001f);
    }

    public float Cell { get; }
    public Vector3 Origin { get; }
    public int CountX { get; }
    public int CountY { get; }
    public int CountZ { get; }

    /// <summary>Row by row and sheet by sheet.</summary>
    public float[] Samples { get; }

    public ref float this[int x, int y, int z] => ref Samples[(z * CountY + y) * CountX + x];

    public Vector3 PlaceOf(int x, int y, int z) => Origin + new Vector3(x, y, z) * Cell;

    /// <summary>Between the samples; none outside the grid.</summary>
    public float? At(Vector3 place)
    {
        var at = (place - Origin) * _cellsPerUnit;
        if (Vector3.ClampNative(at, Vector3.Zero, _last) != at)
            return null;
        var (x, y, z) = (float.ConvertToIntegerNative<int>(at.X), float.ConvertToIntegerNative<int>(at.Y),
            float.ConvertToIntegerNative<int>(at.Z));
        var (samples, near) = (Samples, (z * CountY + y) * CountX + x);
        var far = near + CountX * CountY;
        var rows = Vector4.Lerp(
            new(samples[near], samples[near + CountX], samples[far], samples[far + CountX]),
            new(samples[near + 1], samples[near + CountX + 1], samples[far + 1], samples[far + CountX + 1]),
            at.X - x);
        return float.Lerp(float.Lerp(rows.X, rows.Y, at.Y - y), float.Lerp(rows.Z, rows.W, at.Y - y), at.Z - z);
    }
}
