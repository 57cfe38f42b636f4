/*
 * Mixes the layers of a recipe into one clip, then adds echo and room, wraps or trims the result
 * and sets its level last, because each earlier step changes the loudness.
 */
namespace Pelmora.ContentBuilder.Sounds;

/// <summary>Makes the clips of a sound effect from its recipe.</summary>
public static class PatchPlayer
{
    // A click stays below its level rather than hurt.
    private const float HighestPeak = 0.75f;

    public static Waveform Play(SoundPatch patch, int seed)
    {
        var chance = new Random(seed);
        // Seed 0 plays exactly as tuned; others stray by up to Loose either way. Seeds beyond the
        // tuning list start from 0.
        var up = patch.Tuning.ElementAtOrDefault(seed) + (seed == 0 ? 0 : patch.Loose * (float)(chance.NextDouble() * 2 - 1));
        // The layers draw from one random source, so their order matters, and ToArray keeps them
        // from being made twice.
        var players = patch.Layers.Select(layer => new LayerPlayer(layer, chance)).ToArray();
        var mix = new Waveform(Math.Max(players.Max(player => player.EndSeconds) + 0.01, patch.LoopSeconds));
        foreach (var player in players)
            player.AddTo(mix, patch.LoopSeconds, up);

        if (patch.Echo > 0)
            mix = Echo(mix.Trimmed(), patch.EchoSeconds, patch.Echo);
        if (patch.Room > 0)
            mix = Room.In(mix.Trimmed(), patch.Room, patch.RoomSize);
        mix = patch.LoopSeconds > 0 ? mix.WrappedAt(Waveform.FramesIn(patch.LoopSeconds)) : mix.Trimmed();
        mix.Scale(
            (float)Math.Min(Math.Pow(10, (patch.Level - Loudness.Lasting(mix)) / 20), HighestPeak / Math.Max(mix.Peak, 1e-6f)));
        return mix;
    }

    private static Waveform Echo(Waveform dry, float seconds, float amount)
    {
        // Repeats until 2% is left: 0.5 gives 5.64, so 6. The clamp keeps the divisor from 0.
        var echoes = (int)Math.Ceiling(Math.Log(0.02) / Math.Log(Math.Clamp(amount, 0.05, 0.9)));
        var wet = new Waveform(dry.Seconds + echoes * seconds);
        for (var (i, volume) = (0, 1f); i <= echoes; i++, volume *= amount)
            wet.Add(dry, Waveform.FramesIn(i * seconds), volume);
        return wet;
    }
}
