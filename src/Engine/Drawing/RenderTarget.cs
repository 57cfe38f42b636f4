using System.Numerics;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>A texture that cameras and materials draw into.</summary>
public sealed class RenderTarget : Texture
{
    private readonly bool _hasDepth;
    private TargetOnCard? _target;

    /// <param name="samples">0, 2 or 4 for smooth edges</param>
    public RenderTarget(int width, int height, int samples = 0, bool hasDepth = true)
        : base(width, height)
    {
        (Samples, _hasDepth) = (samples, hasDepth);
        HasSmallCopies = false;
    }

    internal int Samples { get; }

    public void Clear(Color color)
    {
        if (Renderer.Current.Device is { } device)
        {
            On(device).Clear(color);
            ForgetPixels();
            return;
        }

        // Without a card there is still something to read.
        var pixels = Pixels;
        for (var i = 0; i < pixels.Length; i += 4)
            BitConverter.TryWriteBytes(pixels.AsSpan(i), color.ToVertex());
    }

    /// <param name="part">in shares of the size, from the lower left</param>
    public void Clear(Color color, Rect part)
    {
        if (Renderer.Current.Device is not { } device)
            return;
        On(device).Clear(PixelArea.Of(this, part), color);
        On(device).Resolve();
    }

    /// <summary>Takes over a part of another target of the same size, pixel by pixel.</summary>
    /// <param name="part">in shares of the size, from the lower left</param>
    public void Copy(RenderTarget source, Rect part)
    {
        if (Renderer.Current.Device is { } device)
            On(device).Copy(source.On(device), PixelArea.Of(this, part));
    }

    /// <summary>
    /// Draws a picture over the whole target through a material, which gets it as "_MainTex" and says how it mixes with
    /// what is there. Without a material it is an exact copy.
    /// </summary>
    public void Blit(Texture source, Material? through = null) => Renderer.Current.Blit(source, this, through);

    /// <summary>
    /// Draws flat triangles over what is there, without a camera. The view leads from their space to the target, whose
    /// corners are at -1 and 1.
    /// </summary>
    public void Draw(Material material, Texture picture, ReadOnlySpan<Vertex> corners,
        ReadOnlySpan<int> indices, in Matrix4x4 view)
    {
        if (Renderer.Current.Device is { } device && indices.Length > 0)
            device.Painter.PaintTriangles(this, material, picture, corners, indices, view);
    }

    /// <summary>Gives its memory on the card back now, and not some time after it is forgotten. It is empty afterwards.</summary>
    public void Release()
    {
        _target?.Dispose();
        _target = null;
        ForgetPixels();
        LeaveCard();
        Renderer.Current.Device?.DeleteUnused();
    }

    /// <summary>The surface to draw on. What was read before is old from now on.</summary>
    internal TargetOnCard On(GraphicsDevice device)
    {
        var texture = OnCard(device);
        if (_target?.Texture != texture)
        {
            _target = new(texture, Samples, _hasDepth);
            if (IsBlank)
                _target.Clear(Color.Clear);
        }

        ForgetPixels();
        return _target;
    }

    private protected override byte[] Fetch() =>
        Renderer.Current.Device is { } device && _target?.Texture.Device == device ? _target.Read() : base.Fetch();
}
