namespace Pelmora.Drawing.Painting;

/// <summary>The tooth of the paper, which catches wax and pigment.</summary>
public sealed class PaperGrain
{
    private const int Size = 512;

    public static PaperGrain Current => App.Current.Get<PaperGrain>();

    /// <summary>
    /// Repeats without a seam. Red is the fine tooth, green the uneven hand of whoever draws, blue long fibres; each value is as
    /// frequent as every other, so "less than a quarter" is a quarter of the paper.
    /// </summary>
    public Texture Texture { get; } = Make();

    private static Texture Make()
    {
        var target = new RenderTarget(Size, Size, hasDepth: false);
        target.Blit(Texture.White, new("PaperGrain"));
        var texture = Texture.FromPixels(Size, Size, target.GetPixels());
        texture.Wrap = Wrap.Repeat;
        return texture;
    }
}
