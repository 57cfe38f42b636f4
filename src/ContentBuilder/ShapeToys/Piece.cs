using System.Numerics;
using Pelmora.ContentBuilder.Pictures;
using SkiaSharp;

namespace Pelmora.ContentBuilder.ShapeToys;

internal enum PieceKind
{
    Bone,
    Part,
    Trim,
    Eye,
    Mouth,
    Prop,
}

/// <summary>Where something lies in a toy, in hundredths of a unit with y up.</summary>
internal readonly record struct Place(Vector2 At, float TurnDegrees = 0, bool IsMirrored = false)
{
    public SKMatrix Matrix => SKMatrix.CreateScale(IsMirrored ? -1 : 1, 1)
        .PostConcat(SKMatrix.CreateRotationDegrees(TurnDegrees))
        .PostConcat(SKMatrix.CreateTranslation(At.X, At.Y));

    public Place Moved(Vector2 by)
    {
        var at = Matrix.MapPoint(by.X, by.Y);
        return this with { At = new(at.X, at.Y) };
    }

    public Place Turned(float degrees) => this with { TurnDegrees = TurnDegrees + (IsMirrored ? -degrees : degrees) };
    public Place Mirrored() => this with { IsMirrored = !IsMirrored };
}

/// <summary>A lump of vinyl in its place in the toy, with what is painted on it.</summary>
internal sealed record Lump(SKPath Path, ToyColor Color, List<Spot> Spots);

internal sealed record Spot(SKPath Path, SKColor Color, float Blur);

/// <summary>Something of a toy that has a bone of its own.</summary>
/// <param name="Joint">the place of the bone, around which it turns and grows</param>
internal sealed record Piece(PieceKind Kind, string Name, Place Place, Vector2 Joint, string On, int Line)
{
    /// <summary>The part that it appears with; none for what only the living toy has.</summary>
    public Piece? Part { get; init; }
    public PlainShape? Shape { get; init; }

    /// <summary>What its picture is made of, from back to front.</summary>
    public List<Lump> Lumps { get; } = [];

    /// <summary>A square picture of the content that it shows instead, and how wide.</summary>
    public string Picture { get; init; } = "";
    public float PictureWidth { get; init; }
}
