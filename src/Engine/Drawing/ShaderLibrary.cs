using Pelmora.Engine.Content;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Drawing;

/// <summary>All shaders in use: those of the content, and those that the engine brings.</summary>
internal sealed class ShaderLibrary
{
    private readonly Dictionary<string, Shader> _shaders = [];
    private readonly HashSet<string> _warnings = [];

    public ShaderLibrary() => Assets.Current.Replaced.Add(Follow);

    public static ShaderLibrary Current => App.Current.Get<ShaderLibrary>();

    /// <summary>The shader, or plain colours and a line in the log.</summary>
    public Shader Find(string name)
    {
        if (TryFind(name) is { } shader)
            return shader;
        Log.Error($"There is no shader '{name}', showing plain colours.");
        return Find("Flat");
    }

    public Shader? TryFind(string name)
    {
        if (!_shaders.TryGetValue(name, out var shader) && (Assets.Current.Find<Shader>(name) ?? ReadOwn(name)) is { } read)
            _shaders[name] = shader = read;
        return shader;
    }

    /// <summary>Code may set what a shader does not know, and often does so in every frame.</summary>
    public void WarnOnce(string line)
    {
        if (_warnings.Add(line))
            Log.Warning(line);
    }

    private static Shader? ReadOwn(string name)
    {
        using var file = typeof(ShaderLibrary).Assembly.GetManifestResourceStream($"shaders/{name}.glsl");
        if (file == null)
            return null;

        var bytes = new byte[file.Length];
        file.ReadExactly(bytes);
        return Shader.Read(new(Shader.Kind, name, $"{name}.glsl", bytes));
    }

    /// <summary>What wears a shader changes its looks as soon as the author has saved the text.</summary>
    private void Follow(string kind, string name)
    {
        if (kind == Shader.Kind && _shaders.TryGetValue(name, out var shader) && Assets.Current.Find<Shader>(name) is { } changed)
            shader.Replace(changed.Text);
    }
}
