using System.Text.Json;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Sounds;

/// <summary>What the game knows a sound by: its clips, how loud they play and which one is taken.</summary>
public sealed record SoundItem(IReadOnlyList<string> Clips, float Volume = 1, string Pick = "first", bool Loops = false,
    (float Near, float Far)? Heard = null, bool Alone = false)
{
    public const string Kind = "audio item";

    /// <summary>What the game reads it as.</summary>
    public const string GameType = "Pelmora.Presentation.Audio.AudioItem";
    private const int LinearRollOff = 1;

    private static readonly string[] Picks = ["first", "random", "sequence", "first-then-loop"];

    public AssetFile ToAsset(Source source) => source.Asset(Kind, JsonSerializer.SerializeToUtf8Bytes(new
    {
        Clips,
        Volume,
        ClipType = Array.IndexOf(Picks, Pick),
        Loop = Loops,
        Alone,
        SpatialData = new
        {
            Enabled = Heard != null,
            SpatialBlend = Heard != null ? 1f : 0f,
            Doppler = 0f,
            MinDist = Heard?.Near ?? 0,
            MaxDist = Heard?.Far ?? 500,
            RolloffMode = LinearRollOff,
        },
    }));
}
