/*
 * Builds one variant of a shader into a program on the card. Build tries the author's text first
 * and the Eyesore text after a failure; TryBuild does the work for both. It splits the text into a
 * corner and a pixel half, puts defines and engine parts around each, compiles both and links
 * them. Problems travel as strings, where null from a step means that it went well.
 */
using System.Text;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Silk.NET.OpenGL;

namespace Pelmora.Engine.Drawing;

/// <summary>Puts the author's text and the engine's own parts together, and has them compiled.</summary>
internal sealed class ShaderBuilder(GraphicsDevice device, Shader shader, ShaderVariant variant)
{
    private const string Eyesore = "vec4 paint() { return vec4(1, 0, 1, 1); }";

    private readonly GL _gl = device.Gl;

    /// <summary>
    /// A text with a mistake is logged with its line, and the surface is painted in a colour that nobody overlooks.
    /// </summary>
    public ShaderProgram Build()
    {
        if (TryBuild(shader.Text, out var problem) is { } program)
            return program;
        Log.Error($"{shader.Source}: {problem}");
        // The second try uses the same variant and properties, so a failure here lies outside the
        // author's text, and throwing is all that is left.
        return TryBuild(Eyesore, out problem)
            ?? throw new InvalidOperationException($"The engine's own part of the shaders has a mistake: {problem}");
    }

    private ShaderProgram? TryBuild(string text, out string problem)
    {
        var id = _gl.CreateProgram();
        var names = NamesFor(text);
        var (vertex, fragment) = Sections(text);
        var corner = Part(variant.HasFlag(ShaderVariant.Mesh) ? "MeshCorner" : "FlatCorner");
        // The first step that fails ends the chain, and its message becomes the problem; an empty
        // one means success. In GLSL a function must be declared before it is called: hence the
        // line for move ahead of the corner part, and the engine's last part after the author's
        // functions.
        problem = Compile(id, ShaderType.VertexShader,
            $"{names}#define VERTEX\n{Part("Scene")}{Part("Light")}vec3 move(vec3 place);\n{corner}{vertex}{Part("Corner")}")
            ?? Compile(id, ShaderType.FragmentShader, $"{names}{Part("Scene")}{Part("Light")}{fragment}{Part("Pixel")}")
            ?? Link(id)
            ?? "";
        if (problem.Length == 0)
            return new(device, id, shader);
        // This also frees shaders that are still attached because a step failed before Link could
        // detach them.
        _gl.DeleteProgram(id);
        return null;
    }

    /// <summary>What the parts ask for with #ifdef.</summary>
    private string NamesFor(string text)
    {
        var names = new StringBuilder("#version 330 core\n");
        void Define(string name, bool isSo) => names.Append(isSo ? $"#define {name}\n" : "");

        // Flags from FirstTexture on are left out, since their meaning depends on the shader; the
        // properties below define them by texture name.
        foreach (var flag in Enum.GetValues<ShaderVariant>())
            Define(flag.ToString().ToUpperInvariant(),
                flag is not ShaderVariant.Flat and < ShaderVariant.FirstTexture && variant.HasFlag(flag));
        foreach (var property in shader.Properties)
            Define("HAS" + property.Name, (variant & property.Flag) != 0);
        Define("LIT", shader.IsLit);
        // Asked of the text and not of the shader, because Eyesore has neither function even when
        // the author's text does.
        Define("MOVES", Shader.HasMove(text));
        Define("DYES", Shader.HasDye(text));
        return names.ToString();
    }

    private string? Compile(uint program, ShaderType stage, string text)
    {
        var id = _gl.CreateShader(stage);
        _gl.ShaderSource(id, text);
        _gl.CompileShader(id);
        _gl.AttachShader(program, id);
        // An attached shader is only marked for deletion, so its status and log can still be read
        // below. It goes when it is detached or its program is deleted.
        _gl.DeleteShader(id);
        return _gl.GetShader(id, ShaderParameterName.CompileStatus) == 0 ? _gl.GetShaderInfoLog(id).Trim() : null;
    }

    private string? Link(uint program)
    {
        _gl.LinkProgram(program);
        // The driver keeps all that it knows of a text for as long as that belongs to a program.
        Span<uint> stages = stackalloc uint[2];
        _gl.GetAttachedShaders(program, (uint)stages.Length, out var count, out stages[0]);
        foreach (var stage in stages[..(int)count])
            _gl.DetachShader(program, stage);
        return _gl.GetProgram(program, ProgramPropertyARB.LinkStatus) == 0 ? _gl.GetProgramInfoLog(program).Trim() : null;
    }

    /// <summary>Messages of the compiler count the author's lines, as text 1.</summary>
    private static (string Vertex, string Fragment) Sections(string text)
    {
        var (vertex, fragment) = (new StringBuilder("#line 1 1\n"), new StringBuilder("#line 1 1\n"));
        var isInVertex = false;
        foreach (var line in text.Split('\n'))
        {
            // The marker line itself already belongs to the half that it opens. Text before any
            // marker goes to the pixel half.
            isInVertex = line.StartsWith("#pragma vertex", StringComparison.Ordinal)
                || isInVertex && !line.StartsWith("#pragma fragment", StringComparison.Ordinal);
            vertex.Append(isInVertex ? line : "").Append('\n');
            fragment.Append(isInVertex ? "" : line).Append('\n');
        }

        return (vertex.Append("#line 1 2\n").ToString(), fragment.Append("#line 1 2\n").ToString());
    }

    /// <summary>The engine's own part of every shader.</summary>
    private static string Part(string name)
    {
        using var file = typeof(ShaderBuilder).Assembly.GetManifestResourceStream($"shaders/Parts/{name}.glsl")
            ?? throw new InvalidOperationException($"The engine lacks its shader part '{name}'.");
        using var reader = new StreamReader(file);
        return reader.ReadToEnd();
    }
}
