using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Pelmora.Engine.Content;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Drawing;

/// <summary>
/// How a kind of surface is painted: a text in GLSL with a function <c>vec4 paint()</c> and named properties, which
/// materials set. Colours are premultiplied, in textures, in "color" and in the result. The first line may say, after
/// "#pragma surface", what it is: "solid" (hides what is behind), "add", "erase" or "replace" instead of lying over it,
/// "soft" when parts of something solid are clear, "lit" by the surroundings, "twosided", "infront" of everything whatever its
/// depth.
///
/// The texture "_Behind" is what was drawn so far, blurred; "scenePixel" leads from gl_FragCoord to its place there.
/// "HAS_MainTex" and the like are defined when the material has that texture. After "#pragma vertex" may stand functions
/// for corners: <c>vec3 move(vec3 place)</c> bends the shape; <c>vec4 dye(vec4 color, vec4 surface)</c> changes "color", and
/// says that paint() uses no other colours than that and textures, which makes light cheaper. Both may read "cornerPlace"
/// and, on meshes, "cornerNormal": how the corner lies before anything is moved.
/// </summary>
public sealed partial class Shader : IAsset<Shader>
{
    private Shader(string name, string source, string text) => (Name, Source, Text) = (name, source, text);

    public static string Kind => "shader";

    public string Name { get; }
    internal string Source { get; }
    internal string Text { get; private set; }

    /// <summary>What it was compiled to, by variant.</summary>
    internal Dictionary<ShaderVariant, ShaderProgram> Programs { get; } = [];

    /// <summary>Another list when the text changes.</summary>
    internal IReadOnlyList<ShaderProperty> Properties { get; private set; } = [];
    internal Mixing Mixing { get; private set; }
    internal bool IsLit { get; private set; }
    internal bool IsSoft { get; private set; }
    internal bool IsTwoSided { get; private set; }
    internal bool IsInFront { get; private set; }
    internal bool SeesBehind { get; private set; }
    internal bool CountsPixels { get; private set; }
    internal bool Moves { get; private set; }

    public static Shader Read(AssetFile file)
    {
        var shader = new Shader(file.Name, file.Source, file.Text);
        shader.ReadText();
        return shader;
    }

    /// <summary>Takes a new text while the game runs; all materials go on with it.</summary>
    internal void Replace(string text)
    {
        Text = text;
        Programs.Clear();
        ReadText();
    }

    internal int IndexOf(string property)
    {
        for (var i = 0; i < Properties.Count; i++)
        {
            if (Properties[i].Name == property)
                return i;
        }

        return -1;
    }

    internal static bool HasMove(string text) => text.Contains("vec3 move(", StringComparison.Ordinal);
    internal static bool HasDye(string text) => text.Contains("vec4 dye(", StringComparison.Ordinal);

    private void ReadText()
    {
        var words = SurfaceLine().Match(Text).Groups[1].Value.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        Mixing = default;
        foreach (var word in words)
        {
            if (word is not ("lit" or "soft" or "twosided" or "infront"))
                Mixing = Enum.TryParse<Mixing>(word, true, out var mixing)
                    ? mixing
                    : throw new InvalidDataException($"no surface '{word}'");
        }

        IsLit = words.Contains("lit");
        IsSoft = words.Contains("soft");
        IsTwoSided = words.Contains("twosided");
        IsInFront = words.Contains("infront");
        SeesBehind = Text.Contains(Background.Property, StringComparison.Ordinal);
        CountsPixels = Text.Contains("textureSize", StringComparison.Ordinal)
            || Text.Contains("texelFetch", StringComparison.Ordinal);
        Moves = HasMove(Text);

        var globals = App.Current.Get<GlobalProperties>();
        Properties =
        [
            // The engine's own part of every shader declares these three.
            new("_MainTex", "sampler2D", default, globals.Find("_MainTex")) { Flag = FlagOf("_MainTex", 0) },
            new("_MainTexPlace", "vec4", new(1, 1, 0, 0), globals.Find("_MainTexPlace")),
            new("_Color", "vec4", Vector4.One, globals.Find("_Color")),
            .. UniformLine().Matches(Text).Select((match, i) => new ShaderProperty(
                match.Groups["name"].Value,
                match.Groups["type"].Value,
                DefaultOf(match.Groups["name"].Value, match.Groups["value"].Value),
                globals.Find(match.Groups["name"].Value)) { Flag = FlagOf(match.Groups["name"].Value, i + 1) })
                .DistinctBy(property => property.Name),
        ];
    }

    private ShaderVariant FlagOf(string texture, int number) =>
        Text.Contains("HAS" + texture, StringComparison.Ordinal) ? (ShaderVariant)((int)ShaderVariant.FirstTexture << number) : 0;

    private static Vector4 DefaultOf(string name, string text)
    {
        if (text.Length == 0)
            return name.EndsWith("Place", StringComparison.Ordinal) ? new(1, 1, 0, 0) : default;
        var numbers = NumberWord().Matches(text[(text.IndexOf('(') + 1)..])
            .Select(match => float.Parse(match.Value, CultureInfo.InvariantCulture)).ToArray();
        return numbers switch
        {
            [var x, var y, var z, var w] => new(x, y, z, w),
            [var x, var y, var z] => new(x, y, z, 0),
            [var x, var y] => new(x, y, 0, 0),
            [var all] => new(all),
            _ => throw new InvalidDataException($"'{text}' is no start value for {name}"),
        };
    }

    [GeneratedRegex(@"^#pragma surface(.*)$", RegexOptions.Multiline)]
    private static partial Regex SurfaceLine();

    [GeneratedRegex(@"^\s*uniform\s+(?<type>\w+)\s+(?<name>\w+)\s*(=\s*(?<value>[^;]+))?;", RegexOptions.Multiline)]
    private static partial Regex UniformLine();

    [GeneratedRegex(@"[-+]?(\d+\.?\d*|\.\d+)(e[-+]?\d+)?")]
    private static partial Regex NumberWord();
}

/// <summary>How a surface mixes with what is behind it.</summary>
internal enum Mixing
{
    Over,
    Solid,
    Add,
    Erase,
    Replace,
}

internal sealed record ShaderProperty(string Name, string Type, Vector4 Default, GlobalProperty Global)
{
    public bool IsTexture => Type == "sampler2D";

    /// <summary>Set in the variants for materials that have this texture, when the shader asks.</summary>
    public ShaderVariant Flag { get; init; }
}
