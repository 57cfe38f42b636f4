namespace Pelmora.Engine.Audio;

/// <summary>Keeps many sounds at once from clipping: what is too loud is turned down at once and comes back slowly.</summary>
internal sealed class Limiter
{
    private const float Knee = 0.7f;
    private const float Ceiling = 0.98f;
    // The share of the peak that is left one sample later: it halves in about a sixth of a second.
    private const float Release = 0.99992f;

    private float _peak;

    public void Apply(Span<float> stereo)
    {
        for (var i = 0; i < stereo.Length; i += 2)
        {
            _peak = Math.Max(_peak * Release, Math.Max(Math.Abs(stereo[i]), Math.Abs(stereo[i + 1])));
            if (_peak <= Knee)
                continue;
            // Rises ever more slowly from the knee towards the ceiling.
            var over = (_peak - Knee) / (Ceiling - Knee);
            var gain = (Knee + (Ceiling - Knee) * over / (1 + over)) / _peak;
            stereo[i] *= gain;
            stereo[i + 1] *= gain;
        }
    }
}
