using System.Numerics;

namespace Pelmora.Engine.Drawing;

/// <summary>What was drawn so far, small and blurred, for shaders that have a texture "_Behind".</summary>
internal sealed class Background(Painter painter)
{
    public const string Property = "_Behind";
    private const int Shrink = 4;

    private readonly Material _blur = new("Blur");
    private RenderTarget? _small;
    private RenderTarget? _aside;

    /// <summary>Afterwards the target is to be bound again.</summary>
    public void Take(RenderTarget target)
    {
        var (width, height) = (Math.Max(target.Width / Shrink, 1), Math.Max(target.Height / Shrink, 1));
        if (_small?.Width != width || _small.Height != height)
            (_small, _aside) = (new(width, height, hasDepth: false), new(width, height, hasDepth: false));

        // The first blur also takes in what lies between the pixels that are kept, so that nothing flickers in the small picture.
        Blur(target, _small, new(0.7f / target.Width, 0.7f / target.Height));
        for (var i = 0; i < 2; i++)
        {
            Blur(_small, _aside!, new(1f / width, 0));
            Blur(_aside!, _small, new(0, 1f / height));
        }

        Material.SetGlobal(Property, _small);
    }

    private void Blur(Texture from, RenderTarget to, Vector2 step)
    {
        _blur.Set("_Step", new Vector4(step, 0, 0));
        painter.PaintWhole(to, _blur, from);
    }
}
