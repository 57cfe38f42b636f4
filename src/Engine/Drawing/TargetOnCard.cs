/*
 * Wraps the framebuffers through which a texture is drawn into, cleared, copied and read back.
 * Without samples, drawing goes straight into the texture; with them it goes into a separate
 * buffer, and Resolve must bring it over before the texture shows it. Bind notes that this is due,
 * and Resolve does nothing when it is not. Colours are kept multiplied by their alpha, which both
 * Clear methods do on the way in and Read undoes on the way out.
 */
using Pelmora.Engine.Platform;
using Pelmora.Engine.Values;
using Silk.NET.OpenGL;

namespace Pelmora.Engine.Drawing;

/// <summary>What the card needs to draw into a texture: depth, stencil, and more samples than the texture holds.</summary>
internal sealed unsafe class TargetOnCard : IDisposable
{
    /// <summary>
    /// Everything made here and released by Dispose; the texture is not among it.
    /// </summary>
    private readonly List<CardResource> _resources = [];
    private readonly uint _plain;
    /// <summary>
    /// 0 when there is only one sample per pixel, which the other methods take as the sign to use
    /// the plain framebuffer.
    /// </summary>
    private readonly uint _smooth;
    private bool _isUnresolved;
    private EdgeFilter? _filter;

    public TargetOnCard(TextureOnCard texture, int samples, bool hasDepth)
    {
        Texture = texture;
        samples = Math.Min(samples, texture.Device.MaxSamples);
        var gl = Gl;
        _plain = Add(CardResourceKind.Framebuffer, gl.GenFramebuffer());
        texture.Device.Bind(FramebufferTarget.Framebuffer, _plain);
        gl.FramebufferTexture2D(
            FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, texture.Id, 0);
        if (samples > 1)
        {
            _smooth = Add(CardResourceKind.Framebuffer, gl.GenFramebuffer());
            texture.Device.Bind(FramebufferTarget.Framebuffer, _smooth);
            AddBuffer(InternalFormat.Rgba8, FramebufferAttachment.ColorAttachment0, samples);
        }

        // This goes to the framebuffer bound last, the one that is drawn into: the smooth one if
        // it was made, else the plain one. Its samples must match those of the colours there, or
        // the check below fails.
        if (hasDepth)
            AddBuffer(InternalFormat.Depth24Stencil8, FramebufferAttachment.DepthStencilAttachment, samples);
        if (gl.CheckFramebufferStatus(FramebufferTarget.Framebuffer) is var status and not GLEnum.FramebufferComplete)
            throw new InvalidOperationException(
                $"The card cannot draw into {texture.Width} x {texture.Height} pixels: {status}.");
    }

    ~TargetOnCard() => Dispose();

    public TextureOnCard Texture { get; }

    private GL Gl => Texture.Device.Gl;

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        _resources.ForEach(Texture.Device.Release);
    }

    public void Bind()
    {
        Texture.WaitForReaders();
        Texture.Device.Bind(FramebufferTarget.Framebuffer, _smooth == 0 ? _plain : _smooth);
        Gl.Viewport(0, 0, (uint)Texture.Width, (uint)Texture.Height);
        // Set before anything is drawn, as whatever follows lands in the samples and not in the
        // texture.
        _isUnresolved = _smooth != 0;
    }

    public void Clear(Color color)
    {
        Bind();
        // The scissor and the colour mask limit a clear as well, and either may be left over from
        // earlier drawing.
        Gl.Disable(EnableCap.ScissorTest);
        Gl.ColorMask(true, true, true, true);
        // Red with an alpha of 0.5 is stored as (0.5, 0, 0, 0.5).
        Gl.ClearColor(color.R * color.A, color.G * color.A, color.B * color.A, color.A);
        Gl.Clear(ClearBufferMask.ColorBufferBit);
        Resolve();
    }

    /// <summary>Leaves <see cref="Resolve"/> to the caller, who may have more to draw.</summary>
    public void Clear(PixelArea area, Color color)
    {
        Bind();
        // A clear pays no heed to the viewport, so only the scissor can keep it to the area.
        Gl.Enable(EnableCap.ScissorTest);
        Gl.Scissor(area.Left, area.Bottom, (uint)area.Width, (uint)area.Height);
        Gl.ClearColor(color.R * color.A, color.G * color.A, color.B * color.A, color.A);
        Gl.Clear(ClearBufferMask.ColorBufferBit);
        Gl.Disable(EnableCap.ScissorTest);
    }

    /// <summary>Takes a part of another target of the same size; drawing it would take many times as long.</summary>
    public void Copy(TargetOnCard from, PixelArea area)
    {
        Texture.WaitForReaders();
        var (right, top) = (area.Left + area.Width, area.Bottom + area.Height);
        Gl.Disable(EnableCap.ScissorTest);
        // Both sides are the textures themselves, past any samples, so the other target must have
        // been resolved first.
        Texture.Device.Bind(FramebufferTarget.ReadFramebuffer, from._plain);
        Texture.Device.Bind(FramebufferTarget.DrawFramebuffer, _plain);
        Gl.BlitFramebuffer(
            area.Left, area.Bottom, right, top, area.Left, area.Bottom, right, top, ClearBufferMask.ColorBufferBit,
            BlitFramebufferFilter.Nearest);
    }

    /// <summary>Only for a processor that draws, without samples: a real card is slow to give its pixels back.</summary>
    public void FilterEdges(PixelArea area)
    {
        _filter ??= new();
        // The pixels stay pinned while the card writes them, the filter smooths them in place and
        // the texture takes them back.
        fixed (uint* pixels = _filter.Start(area.Width, area.Height))
        {
            Texture.Device.Bind(FramebufferTarget.ReadFramebuffer, _plain);
            Gl.PixelStore(PixelStoreParameter.PackRowLength, _filter.Stride);
            Gl.ReadPixels(area.Left, area.Bottom, (uint)area.Width, (uint)area.Height, PixelFormat.Rgba,
                PixelType.UnsignedByte, pixels);
            // Back to tightly packed rows, which Read counts on.
            Gl.PixelStore(PixelStoreParameter.PackRowLength, 0);
            _filter.Smooth();
            Texture.Write(area, pixels, _filter.Stride);
        }
    }

    /// <summary>Brings what was drawn with many samples into the texture.</summary>
    public void Resolve()
    {
        if (!_isUnresolved)
            return;
        _isUnresolved = false;
        CopyTo(_plain, new(0, 0, Texture.Width, Texture.Height));
    }

    /// <summary>Copies the picture into another framebuffer; 0 is the window.</summary>
    public void CopyTo(uint framebuffer, PixelArea area)
    {
        Gl.Disable(EnableCap.ScissorTest);
        // The samples are read only when Resolve copies them into the plain framebuffer. Every
        // other copy, such as that to the window, takes the texture, so Resolve must have run
        // before it.
        Texture.Device.Bind(FramebufferTarget.ReadFramebuffer, _smooth == 0 || framebuffer != _plain ? _plain : _smooth);
        Texture.Device.Bind(FramebufferTarget.DrawFramebuffer, framebuffer);
        // Nearest keeps pixels exact at equal size, and is what resolving needs; Linear smooths a
        // picture that is scaled.
        var filter = (area.Width, area.Height) == (Texture.Width, Texture.Height)
            ? BlitFramebufferFilter.Nearest
            : BlitFramebufferFilter.Linear;
        Gl.BlitFramebuffer(
            0, 0, Texture.Width, Texture.Height, area.Left, area.Bottom, area.Left + area.Width, area.Bottom + area.Height,
            ClearBufferMask.ColorBufferBit, filter);
    }

    public byte[] Read()
    {
        Resolve();
        // Four bytes per pixel, with the bottom row first, as the card gives them: 3 x 2 pixels
        // make 24 bytes.
        var pixels = new byte[Texture.Width * Texture.Height * 4];
        Texture.Device.Bind(FramebufferTarget.ReadFramebuffer, _plain);
        fixed (byte* start = pixels)
            Gl.ReadPixels(0, 0, (uint)Texture.Width, (uint)Texture.Height, PixelFormat.Rgba, PixelType.UnsignedByte, start);
        TextureOnCard.Unpremultiply(pixels);
        return pixels;
    }

    /// <summary>
    /// Attaches to whichever framebuffer is bound at the time, so the constructor binds the right
    /// one before.
    /// </summary>
    private void AddBuffer(InternalFormat format, FramebufferAttachment place, int samples)
    {
        var buffer = Add(CardResourceKind.Renderbuffer, Gl.GenRenderbuffer());
        Gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, buffer);
        Gl.RenderbufferStorageMultisample(
            RenderbufferTarget.Renderbuffer, samples > 1 ? (uint)samples : 0, format, (uint)Texture.Width, (uint)Texture.Height);
        Gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, place, RenderbufferTarget.Renderbuffer, buffer);
    }

    private uint Add(CardResourceKind kind, uint id)
    {
        // Noted at once, so that the finalizer can still release it when the constructor throws
        // later on.
        _resources.Add(new(kind, id));
        return id;
    }
}
