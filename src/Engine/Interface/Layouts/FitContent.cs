namespace Pelmora.Engine.Interface.Layouts;

/// <summary>Makes its node as large as what is on it asks: a layout, words or a picture.</summary>
public sealed class FitContent : Arranger
{
    public bool Width { get; set; }
    public bool Height { get; set; }

    private protected override void Look(ref HashCode seen)
    {
        seen.Add(Width);
        seen.Add(Height);
        seen.Add(Node.UseBox().Size);
        seen.Add(Preferred.SizeOf(Node));
    }

    private protected override void Arrange()
    {
        var (size, preferred) = (Node.UseBox().Size, Preferred.SizeOf(Node));
        Node.UseBox().Size = new(Width ? preferred.X : size.X, Height ? preferred.Y : size.Y);
    }
}
