using System.Numerics;
using System.Runtime.InteropServices;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// Finds flat things that can be drawn in one call although others come between: what does not touch on the screen may
/// change places.
/// </summary>
internal sealed class FlatBatches
{
    private const int Columns = 64;
    private const int Rows = 40;
    private const int LongestSearch = 64;

    private readonly List<Piece> _pieces = [];
    private readonly List<int> _indices = [];
    private readonly int[] _lastOnCell = new int[Columns * Rows];

    /// <summary>All indices, those of each command together; right after <see cref="Finish"/>.</summary>
    public ReadOnlySpan<int> Indices => CollectionsMarshal.AsSpan(_indices);

    public void Clear()
    {
        _pieces.Clear();
        _indices.Clear();
        Separate(0);
    }

    /// <summary>Nothing may change places across this point.</summary>
    public void Separate(int commandsSoFar) => Array.Fill(_lastOnCell, commandsSoFar);

    /// <summary>Adds indices to a command that draws alike, or to a new one.</summary>
    /// <param name="min">The corners of the box on the screen that they touch, -1 to 1.</param>
    public void Add(List<DrawCommand> commands, in DrawCommand command, ReadOnlySpan<int> indices,
        int shift, Vector2 min, Vector2 max)
    {
        var (left, right) = (Cell(min.X, Columns), Cell(max.X, Columns));
        var (bottom, top) = (Cell(min.Y, Rows), Cell(max.Y, Rows));
        var lastBelow = -1;
        for (var row = bottom; row <= top; row++)
        {
            foreach (var last in _lastOnCell.AsSpan(row * Columns + left, right - left + 1))
                lastBelow = Math.Max(lastBelow, last);
        }

        var place = Find(commands, command, Math.Max(lastBelow, commands.Count - LongestSearch));
        if (place < 0)
        {
            place = commands.Count;
            commands.Add(command with { First = -1 });
        }

        for (var row = bottom; row <= top; row++)
            _lastOnCell.AsSpan(row * Columns + left, right - left + 1).Fill(place);

        // Each piece knows the one before it, and the command its last.
        ref var taker = ref CollectionsMarshal.AsSpan(commands)[place];
        var first = _indices.Count;
        CollectionsMarshal.SetCount(_indices, first + indices.Length);
        var added = CollectionsMarshal.AsSpan(_indices)[first..];
        for (var i = 0; i < indices.Length; i++)
            added[i] = indices[i] + shift;
        _pieces.Add(new(first, indices.Length, taker.First));
        taker.First = _pieces.Count - 1;
        taker.Count += indices.Length;
    }

    /// <summary>Puts the indices of each command together and tells it where they are.</summary>
    public void Finish(Span<DrawCommand> commands)
    {
        var total = _indices.Count;
        CollectionsMarshal.SetCount(_indices, total * 2);
        var all = CollectionsMarshal.AsSpan(_indices);
        var sorted = all[total..];
        var first = 0;
        foreach (ref var command in commands)
        {
            if (command.Mesh != null || command.Count == 0)
                continue;
            var end = first + command.Count;
            for (var (piece, place) = (command.First, end); piece >= 0; piece = _pieces[piece].Before)
            {
                place -= _pieces[piece].Count;
                all.Slice(_pieces[piece].First, _pieces[piece].Count).CopyTo(sorted[place..]);
            }

            command.First = first;
            first = end;
        }

        sorted.CopyTo(all);
        CollectionsMarshal.SetCount(_indices, total);
    }

    private static int Find(List<DrawCommand> commands, in DrawCommand command, int first)
    {
        var known = CollectionsMarshal.AsSpan(commands);
        for (var i = known.Length - 1; i >= Math.Max(first, 0); i--)
        {
            if (known[i].Stencil.IsCleared || known[i].Mesh != null)
                return -1;
            if (known[i].IsLike(command))
                return i;
        }

        return -1;
    }

    private static int Cell(float place, int count) => (int)Math.Clamp((place + 1) / 2 * count, 0, count - 1);

    private readonly record struct Piece(int First, int Count, int Before);
}
