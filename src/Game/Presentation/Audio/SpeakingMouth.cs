using Pelmora.Engine.Animation;

namespace Pelmora.Presentation.Audio;

/// <summary>Opens a mouth as wide as the spoken line is loud, and lets it rest when all is said.</summary>
public sealed class SpeakingMouth : Component
{
    /// <summary>The level of a loud vowel.</summary>
    private const float WideOpenLevel = 0.13f;
    private const float SyllablesPerSecond = 4;

    private readonly DampenedFloat _open = new(smoothTime: 0.03f);
    private float _unheardSecondsLeft;

    public required Face Face { get; set; }

    /// <param name="seconds">how long it talks by itself when the line cannot be heard</param>
    public void Speak(float seconds) => _unheardSecondsLeft = seconds;

    protected override void Update()
    {
        _unheardSecondsLeft -= Clock.DeltaSeconds;
        Face.Open = _open.Update(Loudness());
        // Round for the loud sounds, a wide smile between them.
        Face.Wide = 1.1f - 0.25f * Face.Open;
    }

    private float Loudness()
    {
        if (Managers.SoundManager.GetVoiceOverSource() is not { IsPlaying: true, IsMuted: false, Volume: > 0 } voice)
            return _unheardSecondsLeft > 0 ? 0.8f * MathF.Abs(MathF.Sin(_unheardSecondsLeft * SyllablesPerSecond * MathF.PI)) : 0;

        _unheardSecondsLeft = 0;
        Span<float> samples = stackalloc float[256];
        voice.CopyOutput(samples);
        var power = 0f;
        foreach (var sample in samples)
            power += sample * sample;
        return MathF.Min(1, MathF.Sqrt(power / samples.Length) / WideOpenLevel);
    }
}
