using System.Numerics;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Interface;

public enum FillWay
{
    /// <summary>Like a bar, from one edge to the other.</summary>
    Straight,

    /// <summary>Like the hand of a clock.</summary>
    Round,
}

public enum Side
{
    Left,
    Bottom,
    Right,
    Top,
}

/// <summary>The part of an image that shows while it is not full.</summary>
internal readonly record struct Filling(float Amount, FillWay Way, Side From, bool IsClockwise)
{
    private readonly record struct Corner(Vector2 Place, Vector2 Uv);

    /// <summary>Adds what is left of one piece of the whole.</summary>
    public void Add(GraphicMesh mesh, Rect whole, Rect place, Rect uv, uint color)
    {
        // Each cut adds one corner at most.
        Span<Corner> piece = stackalloc Corner[8];
        Span<Corner> cut = stackalloc Corner[8];
        ReadOnlySpan<Corner> all =
        [
            new(place.Min, uv.Min), new(new(place.X, place.Max.Y), new(uv.X, uv.Max.Y)),
            new(place.Max, uv.Max), new(new(place.Max.X, place.Y), new(uv.Max.X, uv.Y)),
        ];
        if (Way == FillWay.Straight)
        {
            var inward = From switch
            {
                Side.Left => Vector2.UnitX,
                Side.Right => -Vector2.UnitX,
                Side.Bottom => Vector2.UnitY,
                _ => -Vector2.UnitY,
            };
            var edge = Vector2.Min(Vector2.Max(inward, Vector2.Zero), Vector2.One);
            Emit(mesh, cut[..Cut(all, cut, whole.Min + whole.Size * (edge + inward * (Amount - 1)), -inward)], color);
            return;
        }

        // A wedge of up to a quarter turn is what lies between two cuts.
        for (var turn = 0f; turn < Amount; turn += 0.25f)
        {
            var (start, end) = (Ray(turn), Ray(Math.Min(turn + 0.25f, Amount)));
            var inside = IsClockwise ? 1 : -1;
            var count = Cut(all, piece, whole.Center, new Vector2(start.Y, -start.X) * inside);
            count = Cut(piece[..count], cut, whole.Center, new Vector2(-end.Y, end.X) * inside);
            Emit(mesh, cut[..count], color);
        }
    }

    private Vector2 Ray(float turn)
    {
        var first = From switch { Side.Right => 0f, Side.Top => 0.25f, Side.Left => 0.5f, _ => 0.75f };
        var (sin, cos) = MathF.SinCos((first + (IsClockwise ? -turn : turn)) * MathF.Tau);
        return new(cos, sin);
    }

    /// <summary>Keeps what lies on that side of a line to which the arrow points.</summary>
    private static int Cut(ReadOnlySpan<Corner> shape, Span<Corner> kept, Vector2 point, Vector2 arrow)
    {
        var count = 0;
        for (var i = 0; i < shape.Length; i++)
        {
            var (here, next) = (shape[i], shape[(i + 1) % shape.Length]);
            var (depth, nextDepth) = (Vector2.Dot(here.Place - point, arrow), Vector2.Dot(next.Place - point, arrow));
            if (depth >= 0)
                kept[count++] = here;
            if (depth >= 0 == nextDepth >= 0)
                continue;
            var share = depth / (depth - nextDepth);
            kept[count++] = new(Vector2.Lerp(here.Place, next.Place, share), Vector2.Lerp(here.Uv, next.Uv, share));
        }

        return count;
    }

    private static void Emit(GraphicMesh mesh, ReadOnlySpan<Corner> shape, uint color)
    {
        var first = mesh.VertexCount;
        foreach (var (place, uv) in shape)
            mesh.Add(new(new(place, 0), new(uv, 0, 0), color));
        for (var i = 2; i < shape.Length; i++)
            mesh.AddTriangle(first, first + i - 1, first + i);
    }
}
