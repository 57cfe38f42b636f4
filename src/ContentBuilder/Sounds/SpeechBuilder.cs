using System.Text;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Sounds;

/// <summary>Makes sure that every line of a speech table has been recorded in its present words.</summary>
public sealed class SpeechBuilder : IBuilder
{
    // A recording begins with a title, which holds its words.
    private const int TitleLength = 4096;

    public IReadOnlyList<string> Endings => [".lines"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        foreach (var line in SpokenLine.ReadTable(source.Text))
        {
            if (line.Takes.Count == 0)
                throw source.Wrong($"'{line.Name}' says nothing", line.Line);
            foreach (var (recording, words) in line.Recordings.Zip(line.Takes))
            {
                var path = source.Find(recording + ".opus");
                if (!File.Exists(path) || !Says(File.ReadAllBytes(path), words))
                    throw source.Wrong($"'{words}' has not been recorded yet; run tools/speak", line.Line);
            }

            var item = new SoundItem([.. line.Recordings], Pick: line.Takes.Count > 1 ? "random" : "first");
            yield return item.ToAsset(source) with { Name = line.Name };
        }
    }

    private static bool Says(ReadOnlySpan<byte> recording, string words)
    {
        // Its length stands before it: the words may be only the beginning of those that were recorded.
        var title = Encoding.UTF8.GetBytes("title=" + words);
        byte[] tag = [.. BitConverter.GetBytes(title.Length), .. title];
        return recording[..Math.Min(TitleLength, recording.Length)].IndexOf(tag) >= 0;
    }
}
