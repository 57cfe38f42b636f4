using System.Numerics;

namespace Pelmora.Engine.Interface.Layouts;

/// <summary>Makes its node as large as what is on it asks: a layout, words or a picture.</summary>
public sealed class FitContent : Arranger
{
    public bool Width { get; set; }
    public bool Height { get; set; }

    /// <summary>Never smaller than its parent, so that a short row can stand in the middle of a wide window.</summary>
    public bool FillsParent { get; set; }

    private protected override void Look(ref HashCode seen)
    {
        seen.Add(Width);
        seen.Add(Height);
        seen.Add(Node.UseBox().Size);
        seen.Add(Preferred.SizeOf(Node));
        if (FillsParent)
            seen.Add(Node.Parent?.Box?.Size ?? default);
    }

    private protected override void Arrange()
    {
        var (size, preferred) = (Node.UseBox().Size, Preferred.SizeOf(Node));
        if (FillsParent && Node.Parent?.Box is { } room)
            preferred = Vector2.Max(preferred, room.Size);
        Node.UseBox().Size = new(Width ? preferred.X : size.X, Height ? preferred.Y : size.Y);
    }
}
