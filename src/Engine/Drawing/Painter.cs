using System.Numerics;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Silk.NET.OpenGL;

namespace Pelmora.Engine.Drawing;

/// <summary>Brings a list of what is to be drawn onto the card.</summary>
internal sealed unsafe class Painter
{
    /// <summary>As many as the simplest card takes.</summary>
    public const int MostBones = 64;
    private const int TrianglesInABatch = 15_000;

    /// <summary>In changes of location. A child often goes back to where it came from, and the shaders are still there.</summary>
    private const int TimesToRemember = 5;

    private readonly GraphicsDevice _device;
    private readonly DrawManner _manner;
    private readonly FlatCorners _whole;
    private readonly FlatCorners _flat;
    private readonly uint _sceneBuffer;
    private readonly Dictionary<(string Text, ShaderVariant Variant), ShaderProgram> _programs = [];
    private ShadowMap? _shadows;
    private Background? _background;
    private RenderTarget? _target;
    private PixelArea _area;
    private SceneValues _scene;
    private ShaderVariant _light;
    private ShaderProgram? _program;
    private int _place;
    private int _trianglesWaiting;
    private int _timesForgotten;

    public Painter(GraphicsDevice device)
    {
        _device = device;
        _manner = new(device.Gl);
        _whole = new(device);
        _whole.Fill(
            [
                new(new(-1, -1, 0), new(0, 0), uint.MaxValue), new(new(-1, 1, 0), new(0, 1), uint.MaxValue),
                new(new(1, 1, 0), new(1, 1), uint.MaxValue), new(new(1, -1, 0), new(1, 0), uint.MaxValue),
            ],
            [0, 1, 2, 0, 2, 3]);
        _flat = new(device);
        _sceneBuffer = device.Gl.GenBuffer();
        device.Gl.BindBufferBase(BufferTargetARB.UniformBuffer, 0, _sceneBuffer);
    }

    /// <summary>Light for each pixel, with shadows; else for each corner.</summary>
    public bool HasFullLight { get; set; } = true;

    /// <summary>Things whose picture is still being unpacked are left out, and appear a few frames later.</summary>
    public bool LeavesOut { get; set; }

    // It is large, and a slow machine never needs it.
    private ShadowMap Shadows => _shadows ??= new(_device);

    /// <summary>
    /// Lets go of the shaders that were last used a few locations ago; they are compiled again when they are needed. Where the
    /// processor draws, each takes nearly a megabyte of the program's own memory.
    /// </summary>
    public void ForgetOldPrograms()
    {
        _timesForgotten++;
        foreach (var (key, program) in _programs)
        {
            if (program.UsedAt >= _timesForgotten - TimesToRemember)
                continue;
            _programs.Remove(key);
            program.Dispose();
        }

        _program = null;
    }

    /// <summary>Draws a picture over a whole target through a material.</summary>
    public void PaintWhole(RenderTarget target, Material material, Texture picture)
    {
        Start(target, material, picture, Matrix4x4.Identity);
        _whole.Draw(0, 6);
        target.On(_device).Resolve();
    }

    /// <summary>Draws triangles onto a target, without a scene around them.</summary>
    public void PaintTriangles(
        RenderTarget target, Material material, Texture picture, ReadOnlySpan<Vertex> corners,
        ReadOnlySpan<int> indices, in Matrix4x4 view)
    {
        Start(target, material, picture, view);
        _flat.Fill(corners, indices);
        _flat.Draw(0, indices.Length);
        target.On(_device).Resolve();
    }

    /// <summary>Draws what the sun sees of the list.</summary>
    public void PaintShadows(DrawList list, in SceneValues scene)
    {
        Shadows.Start();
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

    /// <summary>Draws into a part of a target, over what is there.</summary>
    /// <param name="filtersEdges">Smooths the outlines of solid things afterwards, for a target without samples.</param>
    public void Paint(DrawList list, in SceneValues scene, RenderTarget target, PixelArea area, bool filtersEdges = false)
    {
        (_area, _target) = (area, target);
        _scene = scene with { Pixel = new(1f / target.Width, 1f / target.Height, 0, 0) };
        _light = (HasFullLight ? 0 : ShaderVariant.LightPerVertex)
            | (scene.FillColor != default || scene.Spots[0].W > 0 ? ShaderVariant.Lamps : 0);
        _flat.Fill(list.Vertices, list.Indices);
        if (HasFullLight)
            Shadows.Bind();
        Resume();

        var (solid, command) = (0, 0);
        foreach (var layer in list.Layers)
        {
            var outlines = new SolidOutlines();
            if (filtersEdges)
            {
                outlines.Add(list, list.Solids[solid..layer.SolidEnd]);
                outlines.Add(list, list.Commands[command..layer.CommandEnd]);
            }

            _manner.StartLayer(isFirst: solid + command == 0);
            PaintSolids(list, solid, layer.SolidEnd);
            for (; command < layer.CommandEnd; command++)
            {
                if (list.Commands[command].Texture is { IsPacked: true } && Renderer.Current.Room.TakesAll)
                    UnpackTogether(list.Commands[command..]);
                command = PaintNext(list, command);
            }

            solid = layer.SolidEnd;
            // Before the next layer comes, so that its letters and lines stay crisp.
            if (outlines.Within(area) is { } hard)
                target.On(_device).FilterEdges(hard);
        }

        _manner.End();
        target.On(_device).Resolve();
    }

    /// <summary>
    /// Of the pictures that are new in view, the next ones are unpacked on other threads while this one waits for the first.
    /// </summary>
    private static void UnpackTogether(ReadOnlySpan<DrawCommand> coming)
    {
        // They lie in memory until their turn comes.
        const int MostPixels = 4_000_000;
        var pixels = 0;
        for (var i = 0; i < coming.Length && pixels < MostPixels; i++)
        {
            if (coming[i].Texture is not { IsPacked: true } picture)
                continue;
            picture.Prepare();
            pixels += picture.Width * picture.Height;
        }
    }

    /// <summary>Turns to the target, also after another one was drawn on meanwhile.</summary>
    private void Resume()
    {
        _target!.On(_device).Bind();
        _manner.Start(_area);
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
    private int PaintNext(DrawList list, int index)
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
            if (!_manner.Prepare(list.Commands[i], isEdged: false))
                continue;
            _device.Gl.ColorMask(false, false, false, false);
            PaintMesh(list, list.Commands[i], ShaderVariant.Depth);
            _manner.Forget();
        }

        for (var i = index; i < end; i++)
            Paint(list, list.Commands[i]);
        return end - 1;
    }

    private void Paint(DrawList list, in DrawCommand command)
    {
        var material = command.Material;
        if (LeavesOut && material.Awaits(command.Texture))
            return;
        if (material.Shader.SeesBehind)
        {
            _target!.On(_device).Resolve();
            (_background ??= new(this)).Take(_target);
            Resume();
        }

        if (!_manner.Prepare(command, command.Mesh?.OnCard(_device).IsEdged(command.Part) == true))
            return;

        var isMask = command.Stencil.Written != 0;
        var variant = (isMask ? ShaderVariant.Shape : 0) | (command.SoftMask != null ? ShaderVariant.SoftMasked : 0)
            | (material.Shader.IsLit ? _light : 0);
        if (command.Mesh != null)
        {
            PaintMesh(list, command, variant);
            return;
        }

        Use(ProgramFor(material.Shader, variant | FlatVariantOf(material)));
        _program!.Apply(material, command.Texture, isMeasured: list.PixelSize != null && !material.Shader.CountsPixels);
        if (isMask)
            _program.SetMaskCutoff(command.MaskCutoff);
        if (command.SoftMask != null)
            _program.SetSoftMask(command.SoftMask);
        _flat.Draw(command.First, command.Count);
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

        var isFlipped = list.IsMirrored != list.Places[command.Place].GetDeterminant() < 0;
        _device.Gl.FrontFace(isFlipped ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
        _device.Gl.BindVertexArray(mesh.Id);
        _device.DrawTriangles(command.First, command.Count);

        // A processor that draws places corners on this thread and fills pixels on its others, which wait until they are told.
        _trianglesWaiting += command.Count / 3;
        if (_trianglesWaiting < TrianglesInABatch || !_device.IsSoftware)
            return;
        _trianglesWaiting = 0;
        _device.Flush();
    }

    /// <summary>Flat things always bring a picture.</summary>
    private void Start(RenderTarget target, Material material, Texture picture, in Matrix4x4 view)
    {
        target.On(_device).Bind();
        _manner.End();
        _device.Gl.Disable(EnableCap.DepthTest);
        _device.Gl.Disable(EnableCap.CullFace);
        SetScene(new()
        {
            View = view,
            Eye = new(0, 0, 0, (float)App.Current.Clock.Seconds),
            Pixel = new(1f / target.Width, 1f / target.Height, 0, 0),
        });
        _manner.Mix(material.Shader.Mixing);
        Use(ProgramFor(material.Shader, FlatVariantOf(material)));
        _program!.Apply(material, picture);
    }

    private static ShaderVariant FlatVariantOf(Material material) => material.Variant | material.Shader.Properties[0].Flag;

    private ShaderProgram ProgramFor(Shader shader, ShaderVariant variant)
    {
        if (!shader.Programs.TryGetValue(variant, out var program) || program.Device != _device || program.IsGone)
        {
            // In tests, one game follows another on the same card, and their shaders are the same.
            if (!_programs.TryGetValue((shader.Text, variant), out program))
                _programs[(shader.Text, variant)] = program = new ShaderBuilder(_device, shader, variant).Build();
            shader.Programs[variant] = program;
        }

        program.UsedAt = _timesForgotten;
        return program;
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
        (_program, _place) = (null, -1);
        _device.Gl.BindBuffer(BufferTargetARB.UniformBuffer, _sceneBuffer);
        fixed (SceneValues* start = &scene)
            _device.Gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)sizeof(SceneValues), start, BufferUsageARB.StreamDraw);
    }
}
