using System.Numerics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// Blurs one texture into another on the graphics card. It keeps what it needs for that, as long as the sizes stay.
/// </summary>
public sealed class GpuBlur : Component
{
    private readonly List<RenderTarget> _smaller = [];
    private Material? _blur;
    private RenderTarget? _across;
    private RenderTarget? _between;

    /// <summary>
    /// The blur mixes nine pixels of the shrunk picture. This is how far they are apart; at 1 they lie side by side.
    /// </summary>
    public float KernelSize { get; set; } = 1;

    /// <summary>How many times the picture is halved before, which makes the blur wider and quicker.</summary>
    public int Downsampling { get; set; }
    public int Iterations { get; set; } = 1;

    /// <summary>How the shrunk picture is spread over a larger target.</summary>
    public Filter Interpolation { get; set; } = Filter.Smooth;

    public void Blur(Texture source, RenderTarget target)
    {
        _blur ??= new("Blur");
        var (width, height) = MakeRoom(source);
        var from = source;
        for (var i = 0; i < _smaller.Count; i++)
        {
            _smaller[i].Blit(from);
            from = _smaller[i];
        }

        for (var i = 1; i <= Iterations; i++)
        {
            var isLast = i >= Iterations;
            Spread(from, _across!, new(KernelSize / width, 0));
            _across!.Filter = isLast ? Interpolation : Filter.Smooth;
            from = isLast ? target : _between ??= new(width, height, hasDepth: false);
            Spread(_across, (RenderTarget)from, new(0, KernelSize / height));
        }
    }

    protected internal override void OnDestroyed() => Release();

    private void Spread(Texture from, RenderTarget to, Vector2 step)
    {
        _blur!.Set("_Step", new Vector4(step, 0, 0));
        to.Blit(from, _blur);
    }

    private (int Width, int Height) MakeRoom(Texture source)
    {
        var (width, height) = (Math.Max(source.Width >> Downsampling, 1), Math.Max(source.Height >> Downsampling, 1));
        if (_smaller.Count == Downsampling && (_across?.Width, _across?.Height) == (width, height))
            return (width, height);
        Release();
        for (var i = 1; i <= Downsampling; i++)
            _smaller.Add(new(Math.Max(source.Width >> i, 1), Math.Max(source.Height >> i, 1), hasDepth: false));
        _across = new(width, height, hasDepth: false);
        return (width, height);
    }

    private void Release()
    {
        _smaller.ForEach(smaller => smaller.Release());
        _smaller.Clear();
        _across?.Release();
        _between?.Release();
        _between = null;
    }
}
