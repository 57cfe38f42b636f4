using Pelmora.Engine.Audio;
using Pelmora.Engine.Content;
using Pelmora.Engine.Scenes;

namespace Pelmora.ContentBuilder.Tests.Sounds;

/// <summary>Builds texts into sounds and plays them in a game, so that a test hears what a child would.</summary>
internal sealed class Workshop : HeadlessApp
{
    private readonly string _folder = Directory.CreateTempSubdirectory("pelmora-sounds-").FullName;

    public new Source Write(string file, string text)
    {
        var path = Path.Combine(_folder, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
        return new(_folder, file, Path.GetFileNameWithoutExtension(file), Path.GetExtension(file),
            new Dictionary<string, string>());
    }

    /// <summary>The built assets of one source file.</summary>
    public IReadOnlyList<AssetFile> Build(string file, string text)
    {
        var source = Write(file, text);
        return [.. Builders.For(source).Build(source)];
    }

    /// <summary>The left ear's samples while a built sound plays.</summary>
    public float[] Listen(AssetFile file, float seconds, bool loops = false, double from = 0)
    {
        var recorder = App.Get<SoundRecorder>();
        recorder.ClearMix();
        var source = new Node("Player").Add<SoundSource>();
        (source.Sound, source.Loops, source.Seconds) = (Sound.Read(file), loops, from);
        source.Play();
        Advance(seconds);
        return [.. recorder.Samples.ToArray().Where((_, i) => i % 2 == 0)];
    }

    public override void Dispose()
    {
        Directory.Delete(_folder, recursive: true);
        base.Dispose();
    }
}
