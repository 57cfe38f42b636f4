using System.Numerics;
using System.Text;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Values;
using Silk.NET.OpenGL;

namespace Pelmora.Engine.Drawing;

/// <summary>What a shader is drawn on and for; the same text is compiled once for each that is needed.</summary>
[Flags]
internal enum ShaderVariant
{
    /// <summary>Corners that already stand in the world: sprites, letters, ribbons.</summary>
    Flat = 0,
    Mesh = 1,
    Skinned = 2,

    /// <summary>Only the shape counts, for masks; what is half clear is left out.</summary>
    Shape = 4,

    /// <summary>The light is reckoned for corners instead of pixels.</summary>
    LightPerVertex = 8,

    /// <summary>Nothing but how far away it is.</summary>
    Depth = 16,

    /// <summary>There is more light than that of sun and sky.</summary>
    Lamps = 32,

    /// <summary>Its colours end on each other in lines.</summary>
    Edged = 64,

    /// <summary>A picture lets it through.</summary>
    SoftMasked = 128,

    /// <summary>It has the first of its textures; the next flags stand for the others.</summary>
    FirstTexture = 256,
}

/// <summary>A compiled shader on the card.</summary>
internal sealed unsafe class ShaderProgram
{
    public const int ShadowUnit = 15;
    private const int SoftMaskUnit = 14;
    private const string Start = "#version 330 core\n";

    private readonly uint _id;
    private readonly Slot[] _slots;
    private readonly int _places;
    private readonly int _color;
    private readonly int _cutoff;
    private readonly int _softMaskPlace;
    private readonly int _softMaskArea;

    private ShaderProgram(GraphicsDevice device, uint id, Shader shader)
    {
        (Device, _id) = (device, id);
        var gl = device.Gl;
        gl.UseProgram(id);
        gl.UniformBlockBinding(id, gl.GetUniformBlockIndex(id, "Scene"), 0);
        var slots = new List<Slot>();
        var units = 0;
        for (var i = 0; i < shader.Properties.Count; i++)
        {
            var place = gl.GetUniformLocation(id, shader.Properties[i].Name);
            if (place < 0)
                continue;
            var unit = shader.Properties[i].IsTexture ? units++ : -1;
            if (unit >= 0)
                gl.Uniform1(place, unit);
            slots.Add(new(i, place, unit, shader.Properties[i].Type));
        }

        _slots = [.. slots];
        gl.Uniform1(gl.GetUniformLocation(id, "sceneShadows"), ShadowUnit);
        _places = gl.GetUniformLocation(id, "meshPlaces");
        _color = gl.GetUniformLocation(id, "meshColor");
        _cutoff = gl.GetUniformLocation(id, "maskCutoff");
        gl.Uniform1(gl.GetUniformLocation(id, "softMask"), SoftMaskUnit);
        _softMaskPlace = gl.GetUniformLocation(id, "softMaskPlace");
        _softMaskArea = gl.GetUniformLocation(id, "softMaskArea");
    }

    ~ShaderProgram() => Device.Release(new(CardResourceKind.Program, _id));

    public GraphicsDevice Device { get; }

    /// <summary>A text with a mistake is logged with its line, and the surface is painted in a colour that nobody overlooks.</summary>
    public static ShaderProgram Build(GraphicsDevice device, Shader shader, ShaderVariant variant)
    {
        if (TryBuild(device, shader, shader.Text, variant, out var problem) is { } program)
            return program;
        Log.Error($"{shader.Source}: {problem}");
        return TryBuild(device, shader, "vec4 paint() { return vec4(1, 0, 1, 1); }", variant, out problem)
            ?? throw new InvalidOperationException($"The engine's own part of the shaders has a mistake: {problem}");
    }

    public void Use() => Device.Gl.UseProgram(_id);

    /// <summary>Gives the surface its colours and pictures; the program must be in use.</summary>
    public void Apply(Material material, Texture? mainTexture)
    {
        var gl = Device.Gl;
        for (var i = 0; i < _slots.Length; i++)
        {
            ref var slot = ref _slots[i];
            if (slot.Unit >= 0)
            {
                var texture = slot.Property == 0 && mainTexture != null ? mainTexture : material.TextureAt(slot.Property);
                (texture ?? Texture.White).Bind(Device, slot.Unit);
                continue;
            }

            if (slot.Type == "mat4")
            {
                var matrix = material.MatrixAt(slot.Property);
                gl.UniformMatrix4(slot.Place, 1, false, (float*)&matrix);
                continue;
            }

            var value = material.VectorAt(slot.Property);
            if (slot.IsSet && slot.Last == value)
                continue;
            (slot.IsSet, slot.Last) = (true, value);
            switch (slot.Type)
            {
                case "float":
                    gl.Uniform1(slot.Place, value.X);
                    break;
                case "int":
                    gl.Uniform1(slot.Place, (int)value.X);
                    break;
                case "vec2":
                    gl.Uniform2(slot.Place, value.X, value.Y);
                    break;
                case "vec3":
                    gl.Uniform3(slot.Place, value.X, value.Y, value.Z);
                    break;
                default:
                    gl.Uniform4(slot.Place, value.X, value.Y, value.Z, value.W);
                    break;
            }
        }
    }

    public void SetSoftMask(SoftMask mask)
    {
        mask.Texture.Bind(Device, SoftMaskUnit);
        var place = mask.Place;
        Device.Gl.UniformMatrix4(_softMaskPlace, 1, false, (float*)&place);
        Device.Gl.Uniform4(_softMaskArea, mask.Area.X, mask.Area.Y, mask.Area.Z, mask.Area.W);
    }

    /// <summary>Where a mesh stands, or how its bones do.</summary>
    public void SetPlaces(ReadOnlySpan<Matrix4x4> places)
    {
        Span<Vector4> rows = stackalloc Vector4[Painter.MostBones * 3];
        for (var i = 0; i < places.Length; i++)
        {
            ref readonly var place = ref places[i];
            rows[i * 3] = new(place.M11, place.M21, place.M31, place.M41);
            rows[i * 3 + 1] = new(place.M12, place.M22, place.M32, place.M42);
            rows[i * 3 + 2] = new(place.M13, place.M23, place.M33, place.M43);
        }

        fixed (Vector4* start = rows)
            Device.Gl.Uniform4(_places, (uint)places.Length * 3, (float*)start);
    }

    public void SetColor(Color color) => Device.Gl.Uniform4(_color, color.R, color.G, color.B, color.A);

    public void SetMaskCutoff(float cutoff) => Device.Gl.Uniform1(_cutoff, cutoff);

    private static ShaderProgram? TryBuild(GraphicsDevice device, Shader shader, string text, ShaderVariant variant, out string problem)
    {
        var gl = device.Gl;
        var id = gl.CreateProgram();
        var names = new StringBuilder(Start);
        foreach (var flag in Enum.GetValues<ShaderVariant>())
        {
            if (flag is not ShaderVariant.Flat and < ShaderVariant.FirstTexture && variant.HasFlag(flag))
                names.Append("#define ").Append(flag.ToString().ToUpperInvariant()).Append('\n');
        }

        foreach (var property in shader.Properties)
        {
            if ((variant & property.Flag) != 0)
                names.Append("#define HAS").Append(property.Name).Append('\n');
        }

        if (shader.Moves)
            names.Append("#define MOVES\n");
        if (shader.Dyes)
            names.Append("#define DYES\n");

        if (shader.IsLit)
            names.Append("#define LIT\n");
        if (shader.Mixing == Mixing.Solid)
            names.Append("#define SOLID\n");

        var own = Sections(text);
        var isFlat = (variant & (ShaderVariant.Mesh | ShaderVariant.Skinned)) == 0;
        problem = Compile(gl, id, ShaderType.VertexShader, $"{names}#define VERTEX\n{Part("Scene")}{Part("Light")}{own.Vertex}{Part(isFlat ? "FlatCorner" : "MeshCorner")}")
            ?? Compile(gl, id, ShaderType.FragmentShader, $"{names}{Part("Scene")}{Part("Light")}{own.Fragment}{Part("Pixel")}")
            ?? "";
        if (problem.Length == 0)
        {
            gl.LinkProgram(id);
            if (gl.GetProgram(id, ProgramPropertyARB.LinkStatus) != 0)
                return new(device, id, shader);
            problem = gl.GetProgramInfoLog(id).Trim();
        }

        gl.DeleteProgram(id);
        return null;
    }

    private static string? Compile(GL gl, uint program, ShaderType stage, string text)
    {
        var id = gl.CreateShader(stage);
        gl.ShaderSource(id, text);
        gl.CompileShader(id);
        gl.AttachShader(program, id);
        gl.DeleteShader(id);
        return gl.GetShader(id, ShaderParameterName.CompileStatus) == 0 ? gl.GetShaderInfoLog(id).Trim() : null;
    }

    /// <summary>Messages of the compiler count the author's lines, as text 1.</summary>
    private static (string Vertex, string Fragment) Sections(string text)
    {
        const string mark = "#pragma vertex";
        var vertex = new StringBuilder();
        var fragment = new StringBuilder("#line 1 1\n");
        var isInVertex = false;
        foreach (var line in text.Split('\n'))
        {
            isInVertex = line.StartsWith(mark, StringComparison.Ordinal) || isInVertex && !line.StartsWith("#pragma fragment", StringComparison.Ordinal);
            vertex.Append(isInVertex ? line : "").Append('\n');
            fragment.Append(isInVertex ? "" : line).Append('\n');
        }

        return ("#line 1 1\n" + vertex + "#line 1 2\n", fragment.Append("#line 1 2\n").ToString());
    }

    /// <summary>The engine's own part of every shader.</summary>
    private static string Part(string name)
    {
        using var file = typeof(ShaderProgram).Assembly.GetManifestResourceStream($"shaders/Parts/{name}.glsl")
            ?? throw new InvalidOperationException($"The engine lacks its shader part '{name}'.");
        using var reader = new StreamReader(file);
        return reader.ReadToEnd();
    }

    private record struct Slot(int Property, int Place, int Unit, string Type)
    {
        public bool IsSet;
        public Vector4 Last;
    }
}
