using System.Numerics;
using System.Runtime.InteropServices;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;
using Silk.NET.OpenGL;

namespace Pelmora.Engine.Drawing;

/// <summary>Brings a list of what is to be drawn onto the card.</summary>
internal sealed unsafe class Painter
{
    /// <summary>As many as the simplest card takes.</summary>
    public const int MostBones = 64;

    private readonly GraphicsDevice _device;
    private readonly ShadowMap _shadows;
    private readonly uint _corners;
    private readonly uint _whole;
    private readonly uint _vertices;
    private readonly uint _indices;
    private readonly uint _sceneBuffer;
    private readonly Dictionary<(string Text, ShaderVariant Variant), ShaderProgram> _programs = [];
    private Background? _background;
    private RenderTarget? _target;
    private PixelArea _area;
    private SceneValues _scene;
    private ShaderProgram? _program;
    private int _place;
    private Manner _manner;
    private ShaderVariant _light;
    private bool _canShow;

    public Painter(GraphicsDevice device)
    {
        _device = device;
        var gl = device.Gl;
        _shadows = new(device);
        (_whole, var whole, _) = MakeCorners();
        Fill<Vertex>(BufferTargetARB.ArrayBuffer, whole,
        [
            new(new(-1, -1, 0), new(0, 0), uint.MaxValue), new(new(-1, 1, 0), new(0, 1), uint.MaxValue),
            new(new(1, -1, 0), new(1, 0), uint.MaxValue), new(new(1, 1, 0), new(1, 1), uint.MaxValue),
        ]);
        (_corners, _vertices, _indices) = MakeCorners();
        _sceneBuffer = gl.GenBuffer();
        gl.BindBufferBase(BufferTargetARB.UniformBuffer, 0, _sceneBuffer);
    }

    /// <summary>Light for each pixel, with shadows; else for each corner.</summary>
    public bool HasFullLight { get; set; } = true;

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

    /// <summary>Draws what the sun sees of the list. Afterwards the target is to be bound again.</summary>
    public void PaintShadows(DrawList list, in SceneValues scene)
    {
        _shadows.Start();
        SetScene(scene with { View = scene.ShadowView });
        _device.Gl.Enable(EnableCap.DepthTest);
        _device.Gl.DepthFunc(DepthFunction.Lequal);
        _device.Gl.Disable(EnableCap.CullFace);
        _device.Gl.Disable(EnableCap.Blend);
        foreach (ref readonly var command in list.Solids)
        {
            if (command is { CastsShadow: true, Mesh: not null })
                PaintMesh(list, command, ShaderVariant.Depth);
        }
    }

    /// <summary>Draws a picture over a whole target through a material.</summary>
    public void PaintWhole(RenderTarget target, Material material, Texture picture)
    {
        var gl = _device.Gl;
        var card = target.On(_device);
        card.Bind();
        gl.Disable(EnableCap.ScissorTest);
        gl.Disable(EnableCap.StencilTest);
        gl.Disable(EnableCap.DepthTest);
        gl.ColorMask(true, true, true, true);
        SetScene(new()
        {
            View = Matrix4x4.Identity,
            Eye = new(0, 0, 0, (float)App.Current.Clock.Seconds),
            Pixel = new(1f / target.Width, 1f / target.Height, 0, 0),
        });
        gl.BindVertexArray(_whole);
        Mix(material.Shader.Mixing);
        Use(ProgramFor(material.Shader, material.Variant | material.Shader.Properties[0].Flag));
        _program!.Apply(material, picture);
        gl.DrawArrays(PrimitiveType.TriangleStrip, 0, 4);
        card.Resolve();
    }

    /// <summary>Draws into a part of a target, over what is there.</summary>
    public void Paint(DrawList list, in SceneValues scene, RenderTarget target, PixelArea area)
    {
        (_area, _target) = (area, target);
        _scene = scene with { Pixel = new(1f / target.Width, 1f / target.Height, 0, 0) };
        _light = (HasFullLight ? 0 : ShaderVariant.LightPerVertex)
            | (scene.FillColor != default || scene.Spots[0].W > 0 ? ShaderVariant.Lamps : 0);
        _device.Gl.BindVertexArray(_corners);
        Fill(BufferTargetARB.ArrayBuffer, _vertices, list.Vertices);
        Fill(BufferTargetARB.ElementArrayBuffer, _indices, list.Indices);
        _shadows.Bind();
        Resume();
        var (solid, command) = (0, 0);
        foreach (var layer in list.Layers)
        {
            if (solid + command > 0)
                ClearDepth();
            PaintSolids(list, solid, layer.SolidEnd);
            for (; command < layer.CommandEnd; command++)
                command = Paint(list, command);
            solid = layer.SolidEnd;
        }

        _device.Gl.Disable(EnableCap.ScissorTest);
        _device.Gl.Disable(EnableCap.StencilTest);
        _device.Gl.DepthMask(true);
        _device.Gl.ColorMask(true, true, true, true);
        target.On(_device).Resolve();
    }

    /// <summary>Turns to the target, also after another one was drawn on meanwhile.</summary>
    private void Resume()
    {
        var gl = _device.Gl;
        _target!.On(_device).Bind();
        gl.Viewport(_area.Left, _area.Bottom, (uint)_area.Width, (uint)_area.Height);
        gl.Enable(EnableCap.ScissorTest);
        gl.Enable(EnableCap.DepthTest);
        SetScene(_scene);
    }

    /// <summary>The nearest things come last in the list and first onto the card: what they hide costs nothing then.</summary>
    private void PaintSolids(DrawList list, int first, int end)
    {
        while (end > first)
        {
            var start = end - 1;
            while (start > first && list.Solids[start - 1].Place == list.Solids[start].Place)
                start--;
            for (var i = start; i < end; i++)
                Paint(list, list.Solids[i]);
            end = start;
        }
    }

    /// <summary>Draws one command, or all of a fading thing, and gives the last one drawn.</summary>
    private int Paint(DrawList list, int index)
    {
        ref readonly var command = ref list.Commands[index];
        if (!command.IsFading)
        {
            Paint(list, command);
            return index;
        }

        // First its shape alone, so that one does not look into a thing that fades.
        var end = index + 1;
        while (end < list.Commands.Length && list.Commands[end].IsFading && list.Commands[end].Place == command.Place)
            end++;
        for (var i = index; i < end; i++)
        {
            if (Prepare(list.Commands[i]))
            {
                _device.Gl.ColorMask(false, false, false, false);
                PaintMesh(list, list.Commands[i], ShaderVariant.Depth);
                _manner = default;
            }
        }

        for (var i = index; i < end; i++)
            Paint(list, list.Commands[i]);
        return end - 1;
    }

    private void Paint(DrawList list, in DrawCommand command)
    {
        if (command.Material.Shader.SeesBehind)
        {
            (_background ??= new(this)).Take(_target!);
            Resume();
        }

        if (!Prepare(command))
            return;

        var isMask = command.Stencil.Written != 0;
        var variant = (isMask ? ShaderVariant.Shape : 0) | (command.SoftMask != null ? ShaderVariant.SoftMasked : 0)
            | (command.Material.Shader.IsLit ? _light : 0);
        if (command.Mesh != null)
        {
            var isFlipped = list.IsMirrored != list.Places[command.Place].GetDeterminant() < 0;
            _device.Gl.FrontFace(isFlipped ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
            PaintMesh(list, command, variant);
            return;
        }

        _device.Gl.BindVertexArray(_corners);
        Use(ProgramFor(command.Material.Shader, variant | command.Material.Variant | command.Material.Shader.Properties[0].Flag));
        _program!.Apply(command.Material, command.Texture);
        if (isMask)
            _program.SetMaskCutoff(command.MaskCutoff);
        if (command.SoftMask != null)
            _program.SetSoftMask(command.SoftMask);
        _device.Gl.DrawElements(
            PrimitiveType.Triangles, (uint)command.Count, DrawElementsType.UnsignedInt, (void*)(command.First * sizeof(int)));
    }

    private void PaintMesh(DrawList list, in DrawCommand command, ShaderVariant variant)
    {
        var mesh = command.Mesh!.OnCard(_device);
        // The shape is the same for all surfaces that do not bend it.
        var isPlain = variant == ShaderVariant.Depth && !command.Material.Shader.Moves;
        var material = isPlain ? Material.Flat : command.Material;
        variant |= ShaderVariant.Mesh | (command.Bones > 0 ? ShaderVariant.Skinned : 0);
        if (!isPlain)
            variant |= material.Variant | (mesh.IsEdged(command.Part) ? ShaderVariant.Edged : 0);
        Use(ProgramFor(material.Shader, variant));
        if (!isPlain)
            _program!.Apply(material, command.Texture);
        if (_place != command.Place)
            _program!.SetPlaces(list.Places.Slice(command.Place, Math.Clamp(command.Bones, 1, MostBones)));
        _place = command.Place;
        _program!.SetColor(command.Color);
        if (variant.HasFlag(ShaderVariant.SoftMasked))
            _program.SetSoftMask(command.SoftMask!);
        _device.Gl.BindVertexArray(mesh.Id);
        _device.Gl.DrawElements(
            PrimitiveType.Triangles, (uint)command.Count, DrawElementsType.UnsignedInt, (void*)(command.First * sizeof(int)));
    }

    /// <summary>Clip, masks, mixing and depth; false when nothing of it can show.</summary>
    private bool Prepare(in DrawCommand command)
    {
        // Most commands are drawn like the one before, and each word to the card costs time.
        var shader = command.Material.Shader;
        var isOpaque = command is { IsFading: false, SoftMask: null } && !shader.IsSoft && command.Mesh?.OnCard(_device).IsEdged(command.Part) != true;
        var manner = new Manner(shader, command.Stencil, command.ClipMin, command.ClipMax, command.Mesh != null, isOpaque);
        if (manner == _manner)
            return _canShow;
        _manner = manner;
        return _canShow = Clip(command.ClipMin, command.ClipMax) && Mask(command) && SetDepth(command, isOpaque);
    }

    private bool SetDepth(in DrawCommand command, bool isOpaque)
    {
        var gl = _device.Gl;
        var shader = command.Material.Shader;
        var isMask = command.Stencil.Written != 0;
        var mixing = isMask ? Mixing.Over : shader.Mixing;
        gl.DepthMask(mixing == Mixing.Solid);
        gl.DepthFunc(isMask || shader.IsInFront ? DepthFunction.Always : DepthFunction.Lequal);
        if (command.Mesh == null || shader.IsTwoSided)
            gl.Disable(EnableCap.CullFace);
        else
            gl.Enable(EnableCap.CullFace);

        // The colours of a toy end in soft lines on each other, so even solid things may mix.
        Mix(mixing == Mixing.Solid && !isOpaque ? Mixing.Over : mixing);
        return true;
    }

    private void Mix(Mixing mixing)
    {
        var gl = _device.Gl;
        if (mixing is Mixing.Replace or Mixing.Solid)
        {
            gl.Disable(EnableCap.Blend);
            return;
        }

        gl.Enable(EnableCap.Blend);
        gl.BlendFunc(
            mixing == Mixing.Erase ? BlendingFactor.Zero : BlendingFactor.One,
            mixing == Mixing.Add ? BlendingFactor.One : BlendingFactor.OneMinusSrcAlpha);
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

    private bool Mask(in DrawCommand command)
    {
        var gl = _device.Gl;
        var stencil = command.Stencil;
        if (stencil.IsCleared)
        {
            gl.StencilMask(stencil.Written);
            gl.ClearStencil(0);
            gl.Clear(ClearBufferMask.StencilBufferBit);
            return false;
        }

        var isSeen = stencil.Written == 0;
        gl.ColorMask(isSeen, isSeen, isSeen, isSeen);
        if (stencil is { Tested: 0, Written: 0 })
        {
            gl.Disable(EnableCap.StencilTest);
            return true;
        }

        gl.Enable(EnableCap.StencilTest);
        gl.StencilFunc(StencilFunction.Equal, stencil.Wanted | stencil.Written, stencil.Tested);
        gl.StencilMask(stencil.Written);
        gl.StencilOp(StencilOp.Keep, StencilOp.Keep, StencilOp.Replace);
        return true;
    }

    private void ClearDepth()
    {
        _manner = default;
        _device.Gl.Scissor(_area.Left, _area.Bottom, (uint)_area.Width, (uint)_area.Height);
        _device.Gl.DepthMask(true);
        _device.Gl.Clear(ClearBufferMask.DepthBufferBit);
    }

    private ShaderProgram ProgramFor(Shader shader, ShaderVariant variant)
    {
        if (shader.Programs.TryGetValue(variant, out var program) && program.Device == _device)
            return program;
        // The next game on this card has the same texts.
        if (!_programs.TryGetValue((shader.Text, variant), out program))
            _programs[(shader.Text, variant)] = program = ShaderProgram.Build(_device, shader, variant);
        return shader.Programs[variant] = program;
    }

    private void Use(ShaderProgram program)
    {
        if (_program == program)
            return;
        _program = program;
        _place = -1;
        program.Use();
    }

    private void SetScene(in SceneValues scene)
    {
        // Another list has other places under the same numbers.
        (_program, _place, _manner) = (null, -1, default);
        _device.Gl.BindBuffer(BufferTargetARB.UniformBuffer, _sceneBuffer);
        fixed (SceneValues* start = &scene)
            _device.Gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)sizeof(SceneValues), start, BufferUsageARB.StreamDraw);
    }

    private void Fill<T>(BufferTargetARB target, uint buffer, ReadOnlySpan<T> values) where T : unmanaged
    {
        _device.Gl.BindBuffer(target, buffer);
        fixed (T* start = values)
            _device.Gl.BufferData(target, (nuint)(values.Length * sizeof(T)), start, BufferUsageARB.StreamDraw);
    }

    private (uint Corners, uint Vertices, uint Indices) MakeCorners()
    {
        var gl = _device.Gl;
        var (corners, vertices, indices) = (gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer());
        gl.BindVertexArray(corners);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertices);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indices);
        Describe(0, 3, VertexAttribPointerType.Float, false, nameof(Vertex.Position));
        Describe(1, 2, VertexAttribPointerType.Float, false, nameof(Vertex.Uv));
        Describe(2, 4, VertexAttribPointerType.UnsignedByte, true, nameof(Vertex.Color));
        Describe(3, 4, VertexAttribPointerType.Float, false, nameof(Vertex.Extra));
        return (corners, vertices, indices);
    }

    private void Describe(uint place, int count, VertexAttribPointerType type, bool isShare, string field)
    {
        var offset = Marshal.OffsetOf<Vertex>($"<{field}>k__BackingField");
        _device.Gl.EnableVertexAttribArray(place);
        _device.Gl.VertexAttribPointer(place, count, type, isShare, (uint)sizeof(Vertex), (void*)offset);
    }

    /// <summary>All that a command tells the card beside its colours and its shape.</summary>
    private readonly record struct Manner(Shader Shader, Stencil Stencil, Vector2 ClipMin, Vector2 ClipMax, bool IsMesh, bool IsOpaque);
}
