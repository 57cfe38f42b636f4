/*
 * Turns a parsed recipe into one Opus clip per take, played by PatchPlayer, then one SoundItem
 * that lists the clips by name; the item comes last because the loop fills that list.
 */
using Pelmora.Engine.Audio;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Sounds;

/// <summary>Makes sound effects from their recipes.</summary>
public sealed class SoundBuilder : IBuilder
{
    public IReadOnlyList<string> Endings => [".sound"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        var patch = SoundPatch.Parse(source);
        var names = new List<string>();
        for (var take = 0; take < patch.Takes; take++)
        {
            var wave = PatchPlayer.Play(patch, take);
            // The first take keeps the plain name, the second gets "-2", the third "-3".
            var ending = take == 0 ? "" : $"-{take + 1}";
            names.Add(source.Name + ending);
            yield return source.Asset(Sound.Kind,
                OpusWriter.Write(wave, patch.LoopSeconds > 0 ? new Loop(0, wave.FrameCount) : null), ending);
        }

        var pick = patch.Pick.Length > 0 ? patch.Pick : patch.Takes > 1 ? "random" : "first";
        yield return new SoundItem(names, Volume: 1, pick, patch.LoopSeconds > 0, patch.Heard, patch.Alone).ToAsset(source);
    }
}
