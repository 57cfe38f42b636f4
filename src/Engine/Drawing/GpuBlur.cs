using System.Numerics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Drawing;

/// <summary>Blurs one texture into another on the graphics card. It keeps what it needs for that, as long as the sizes stay.</summary>
public sealed class GpuBlur : Component
{
    private readonly List<RenderTarget> _smaller = [];
    private Material? _blur;
    private RenderTarget? _aside;

    /// <summary>From one look to the next, in pixels of the shrunk picture. At 1 its nine looks lie side by side.</summary>
    public float KernelSize { get; set; } = 1;

    /// <summary>How many times the picture is halved before, which makes the blur wider and quicker.</summary>
    public int Downsampling { get; set; } = 1;
    public int Iterations { get; set; } = 1;

    /// <summary>How the shrunk picture is spread over the target.</summary>
    public Filter Interpolation { get; set; } = Filter.Smooth;

    public void Blur(Texture source, RenderTarget target)
    {
        _blur ??= new("Blur");
        MakeRoom(source);
        var from = source;
        foreach (var smaller in _smaller)
        {
            smaller.Blit(from);
            from = smaller;
        }

        var small = _smaller[^1];
        for (var i = 0; i < Iterations; i++)
        {
            Spread(small, _aside!, new(KernelSize / small.Width, 0));
            Spread(_aside!, small, new(0, KernelSize / small.Height));
        }

        small.Filter = Interpolation;
        target.Blit(small);
        small.Filter = Filter.Smooth;
    }

    protected internal override void OnDestroyed() => Release();

    private void Spread(Texture from, RenderTarget to, Vector2 step)
    {
        _blur!.Set("_Step", new Vector4(step, 0, 0));
        to.Blit(from, _blur);
    }

    private void MakeRoom(Texture source)
    {
        var count = Math.Max(Downsampling, 1);
        var (width, height) = (Math.Max(source.Width >> count, 1), Math.Max(source.Height >> count, 1));
        if (_smaller.Count == count && (_aside!.Width, _aside.Height) == (width, height))
            return;
        Release();
        for (var i = 1; i <= count; i++)
            _smaller.Add(new(Math.Max(source.Width >> i, 1), Math.Max(source.Height >> i, 1), hasDepth: false));
        _aside = new(width, height, hasDepth: false);
    }

    private void Release()
    {
        _smaller.ForEach(smaller => smaller.Release());
        _smaller.Clear();
        _aside?.Release();
    }
}
