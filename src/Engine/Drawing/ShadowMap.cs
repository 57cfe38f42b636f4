using System.Numerics;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Values;
using Silk.NET.OpenGL;

namespace Pelmora.Engine.Drawing;

/// <summary>How far the sun sees, from which the shaders tell what lies in shadow.</summary>
internal sealed unsafe class ShadowMap
{
    private const int Size = 2048;

    private readonly GraphicsDevice _device;
    private readonly uint _texture;
    private readonly uint _framebuffer;

    public ShadowMap(GraphicsDevice device)
    {
        _device = device;
        var gl = device.Gl;
        _texture = gl.GenTexture();
        gl.ActiveTexture(TextureUnit.Texture0 + ShaderProgram.ShadowUnit);
        gl.BindTexture(TextureTarget.Texture2D, _texture);
        gl.TexImage2D(
            TextureTarget.Texture2D, 0, InternalFormat.DepthComponent24, Size, Size, 0, PixelFormat.DepthComponent,
            PixelType.UnsignedInt, null);
        Set(TextureParameterName.TextureMinFilter, GLEnum.Linear);
        Set(TextureParameterName.TextureMagFilter, GLEnum.Linear);
        Set(TextureParameterName.TextureCompareMode, GLEnum.CompareRefToTexture);
        Set(TextureParameterName.TextureCompareFunc, GLEnum.Lequal);
        // Beyond the edge the sun shines.
        Set(TextureParameterName.TextureWrapS, GLEnum.ClampToBorder);
        Set(TextureParameterName.TextureWrapT, GLEnum.ClampToBorder);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureBorderColor, [1f, 1f, 1f, 1f]);

        _framebuffer = gl.GenFramebuffer();
        device.Bind(FramebufferTarget.Framebuffer, _framebuffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment,
            TextureTarget.Texture2D, _texture, 0);
        gl.DrawBuffer(DrawBufferMode.None);
        gl.ReadBuffer(ReadBufferMode.None);

        void Set(TextureParameterName name, GLEnum value) => gl.TexParameter(TextureTarget.Texture2D, name, (int)value);
    }

    /// <summary>Looks from the sun at a part of the world, and gives the width of what it sees.</summary>
    public static (Matrix4x4 View, float Width) ViewOf(Bounds casters, Vector3 towardsSun)
    {
        var turn = Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(Angles.Facing(-towardsSun, Vector3.UnitY)));
        var seen = casters.Transformed(turn);
        // In coarse steps, so that shadows do not flicker while things move a little.
        var width = MathF.Pow(1.25f, MathF.Ceiling(MathF.Log(MathF.Max(MathF.Max(seen.Size.X, seen.Size.Y), 1) * 1.05f, 1.25f)));
        var step = width / 32;
        var middle = new Vector2(MathF.Round(seen.Center.X / step), MathF.Round(seen.Center.Y / step)) * step;
        // Shadows fall on what lies behind the last caster, so the depth goes on.
        var (near, far) = (seen.Min.Z - 1, seen.Max.Z + width);
        return (turn * new Matrix4x4
        {
            M11 = 2 / width,
            M22 = 2 / width,
            M33 = 2 / (far - near),
            M41 = -2 * middle.X / width,
            M42 = -2 * middle.Y / width,
            M43 = -(far + near) / (far - near),
            M44 = 1,
        }, width);
    }

    /// <summary>What is drawn next is what the sun sees.</summary>
    public void Start()
    {
        var gl = _device.Gl;
        _device.Bind(FramebufferTarget.Framebuffer, _framebuffer);
        gl.Viewport(0, 0, Size, Size);
        gl.Disable(EnableCap.ScissorTest);
        gl.DepthMask(true);
        gl.Clear(ClearBufferMask.DepthBufferBit);
    }

    public void Bind()
    {
        _device.Gl.ActiveTexture(TextureUnit.Texture0 + ShaderProgram.ShadowUnit);
        _device.Gl.BindTexture(TextureTarget.Texture2D, _texture);
    }
}
