using System.Numerics;
using System.Runtime.InteropServices;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Values;
using Silk.NET.OpenGL;

namespace Pelmora.Engine.Drawing;

/// <summary>Brings a list of what is to be drawn onto the card.</summary>
internal sealed unsafe class Painter
{
    private readonly GraphicsDevice _device;
    private readonly uint _corners;
    private readonly uint _vertices;
    private readonly uint _indices;
    private readonly uint _scene;
    private readonly Dictionary<(string Text, ShaderVariant Variant), ShaderProgram> _programs = [];
    private PixelArea _area;

    public Painter(GraphicsDevice device)
    {
        _device = device;
        var gl = device.Gl;
        _corners = gl.GenVertexArray();
        _vertices = gl.GenBuffer();
        _indices = gl.GenBuffer();
        gl.BindVertexArray(_corners);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, _vertices);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, _indices);
        Describe(0, 3, VertexAttribPointerType.Float, false, nameof(Vertex.Position));
        Describe(1, 2, VertexAttribPointerType.Float, false, nameof(Vertex.Uv));
        Describe(2, 4, VertexAttribPointerType.UnsignedByte, true, nameof(Vertex.Color));
        Describe(3, 4, VertexAttribPointerType.Float, false, nameof(Vertex.Extra));
        _scene = gl.GenBuffer();
        gl.BindBufferBase(BufferTargetARB.UniformBuffer, 0, _scene);
    }

    /// <summary>Empties a part of the target that is bound; without a colour only its depth.</summary>
    public void Clear(PixelArea area, Color? color)
    {
        var gl = _device.Gl;
        gl.Enable(EnableCap.ScissorTest);
        gl.Scissor(area.Left, area.Bottom, (uint)area.Width, (uint)area.Height);
        gl.ColorMask(true, true, true, true);
        gl.DepthMask(true);
        if (color is { } shown)
            gl.ClearColor(shown.R * shown.A, shown.G * shown.A, shown.B * shown.A, shown.A);
        gl.Clear(ClearBufferMask.DepthBufferBit | (color == null ? 0 : ClearBufferMask.ColorBufferBit));
    }

    /// <summary>Draws into a part of the target that is bound, over what is there.</summary>
    public void Paint(DrawList list, in SceneValues scene, PixelArea area)
    {
        _area = area;
        var gl = _device.Gl;
        gl.Viewport(area.Left, area.Bottom, (uint)area.Width, (uint)area.Height);
        gl.BindBuffer(BufferTargetARB.UniformBuffer, _scene);
        fixed (SceneValues* start = &scene)
            gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)sizeof(SceneValues), start, BufferUsageARB.StreamDraw);
        gl.BindVertexArray(_corners);
        Fill(BufferTargetARB.ArrayBuffer, _vertices, list.Vertices);
        Fill(BufferTargetARB.ElementArrayBuffer, _indices, list.Indices);

        gl.Enable(EnableCap.ScissorTest);
        gl.Enable(EnableCap.DepthTest);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.FrontFace(FrontFaceDirection.CW);
        var (solid, command) = (0, 0);
        foreach (var layer in list.Layers)
        {
            if (solid + command > 0)
                ClearDepth();
            for (; solid < layer.SolidEnd; solid++)
                Paint(list, list.Solids[solid]);
            for (; command < layer.CommandEnd; command++)
                Paint(list, list.Commands[command]);
        }

        gl.Disable(EnableCap.ScissorTest);
        gl.Disable(EnableCap.StencilTest);
        gl.DepthMask(true);
        gl.ColorMask(true, true, true, true);
    }

    private void Paint(DrawList list, in DrawCommand command)
    {
        if (!Clip(command.ClipMin, command.ClipMax) || !Mask(command))
            return;

        var gl = _device.Gl;
        var shader = command.Material.Shader;
        var program = ProgramFor(shader, command.IsMask ? ShaderVariant.Shape : ShaderVariant.Flat);
        program.Use();
        program.Apply(command.Material, command.Texture);
        Mix(command.IsMask ? Mixing.Over : shader.Mixing);
        gl.DepthFunc(command.IsMask || shader.IsInFront ? DepthFunction.Always : DepthFunction.Lequal);
        gl.Disable(EnableCap.CullFace);
        gl.DrawElements(PrimitiveType.Triangles, (uint)command.Count, DrawElementsType.UnsignedInt, (void*)(command.First * sizeof(int)));
    }

    private ShaderProgram ProgramFor(Shader shader, ShaderVariant variant)
    {
        ref var program = ref shader.Programs[(int)variant];
        if (program?.Device == _device)
            return program;
        // The next game on this card has the same texts.
        if (!_programs.TryGetValue((shader.Text, variant), out program))
            _programs[(shader.Text, variant)] = program = ShaderProgram.Build(_device, shader, variant);
        return program;
    }

    private bool Clip(Vector2 min, Vector2 max)
    {
        var left = _area.Left + (int)MathF.Round((min.X + 1) / 2 * _area.Width);
        var bottom = _area.Bottom + (int)MathF.Round((min.Y + 1) / 2 * _area.Height);
        var right = _area.Left + (int)MathF.Round((max.X + 1) / 2 * _area.Width);
        var top = _area.Bottom + (int)MathF.Round((max.Y + 1) / 2 * _area.Height);
        if (right <= left || top <= bottom)
            return false;
        _device.Gl.Scissor(left, bottom, (uint)(right - left), (uint)(top - bottom));
        return true;
    }

    /// <summary>Each mask has a bit of its own in the stencil; what lies behind several needs all of theirs.</summary>
    private bool Mask(in DrawCommand command)
    {
        var gl = _device.Gl;
        var outer = (1u << command.Masks) - 1;
        var own = 1u << command.Masks;
        if (command.IsMaskStart)
        {
            gl.StencilMask(own);
            gl.ClearStencil(0);
            gl.Clear(ClearBufferMask.StencilBufferBit);
            return false;
        }

        gl.ColorMask(!command.IsMask, !command.IsMask, !command.IsMask, !command.IsMask);
        if (command is { Masks: 0, IsMask: false })
        {
            gl.Disable(EnableCap.StencilTest);
            return true;
        }

        gl.Enable(EnableCap.StencilTest);
        gl.StencilFunc(StencilFunction.Equal, 0xFF, outer);
        gl.StencilMask(command.IsMask ? own : 0);
        gl.StencilOp(StencilOp.Keep, StencilOp.Keep, StencilOp.Replace);
        return true;
    }

    private void Mix(Mixing mixing)
    {
        var gl = _device.Gl;
        gl.DepthMask(mixing == Mixing.Solid);
        if (mixing is Mixing.Solid or Mixing.Replace)
        {
            gl.Disable(EnableCap.Blend);
            return;
        }

        gl.Enable(EnableCap.Blend);
        gl.BlendFunc(
            mixing == Mixing.Erase ? BlendingFactor.Zero : BlendingFactor.One,
            mixing == Mixing.Add ? BlendingFactor.One : BlendingFactor.OneMinusSrcAlpha);
    }

    private void ClearDepth()
    {
        _device.Gl.Scissor(_area.Left, _area.Bottom, (uint)_area.Width, (uint)_area.Height);
        _device.Gl.DepthMask(true);
        _device.Gl.Clear(ClearBufferMask.DepthBufferBit);
    }

    private void Fill<T>(BufferTargetARB target, uint buffer, ReadOnlySpan<T> values) where T : unmanaged
    {
        _device.Gl.BindBuffer(target, buffer);
        fixed (T* start = values)
            _device.Gl.BufferData(target, (nuint)(values.Length * sizeof(T)), start, BufferUsageARB.StreamDraw);
    }

    private void Describe(uint place, int count, VertexAttribPointerType type, bool isNormalised, string field)
    {
        var offset = Marshal.OffsetOf<Vertex>($"<{field}>k__BackingField");
        _device.Gl.EnableVertexAttribArray(place);
        _device.Gl.VertexAttribPointer(place, count, type, isNormalised, (uint)sizeof(Vertex), (void*)offset);
    }
}

/// <summary>What the shaders know as "Scene", in the layout of the card.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct SceneValues
{
    public Matrix4x4 View;
    public Vector4 Eye;
    public float Seconds;
    private readonly Vector3 _rest;
}
