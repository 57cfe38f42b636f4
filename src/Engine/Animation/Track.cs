using static System.MathF;

namespace Pelmora.Engine.Animation;

internal readonly record struct Key(float Time, float Value, Ease Ease);

internal enum RhythmKind
{
    /// <summary>To both sides.</summary>
    Sway,

    /// <summary>Up and softly back.</summary>
    Bob,

    /// <summary>Up and back like a ball.</summary>
    Hop,

    /// <summary>Up at a blow and softly back, at the steps of a pattern.</summary>
    Strike,
}

/// <summary>Something that repeats itself, all the time or from one moment to another.</summary>
internal readonly record struct Rhythm(RhythmKind Kind, float Amount, float Every, float From, float To)
{
    private const float FadeSeconds = 0.15f;
    private const float BlowSeconds = 0.06f;
    private const float ReleaseSeconds = 0.24f;

    /// <summary>One round of strikes: "x" is one, "-" holds it, "." rests.</summary>
    public string Steps { get; init; } = "x";

    public float At(float time)
    {
        var strength = 1f;
        if (To > From)
        {
            var fade = Min(FadeSeconds, (To - From) / 3);
            strength = Ease.Smooth.At(Math.Clamp(Min(time - From, To - time) / fade, 0, 1));
            time -= From;
        }

        var round = time / Every;
        round -= Floor(round);
        return strength * Amount * Kind switch
        {
            RhythmKind.Sway => Sin(round * 2 * PI),
            RhythmKind.Bob => (1 - Cos(round * 2 * PI)) / 2,
            RhythmKind.Hop => 4 * round * (1 - round),
            _ => StrikeAt(round * Steps.Length),
        };
    }

    /// <summary>The blow sets off early, so that it lands when the note is heard.</summary>
    private float StrikeAt(float place)
    {
        var (step, stepSeconds) = ((int)place, Every / Steps.Length);
        var next = Steps[(step + 1) % Steps.Length];
        if (next == '-')
            return 1;
        var last = step;
        while (Steps[(last + Steps.Length) % Steps.Length] == '.')
            last--;
        var released = Ease.Smooth.At(Min((place - last) * stepSeconds / ReleaseSeconds, 1));
        var coming = next == 'x' ? Ease.In.At(Max(1 - (step + 1 - place) * stepSeconds / BlowSeconds, 0)) : 0;
        return Max(1 - released, coming);
    }
}

/// <summary>What a clip does with one number, such as the height of a node.</summary>
/// <param name="Channel">among the numbers that the clip changes</param>
/// <param name="Factor">turns the numbers of the text into those of the channel</param>
/// <param name="Later">seconds by which everything comes later than written</param>
/// <param name="IsAdded">Whether it comes on top of what the other tracks do with the same number.</param>
internal sealed record Track(int Channel, Key[] Keys, Rhythm[] Rhythms, float Factor, float Later, bool IsAdded)
{
    public float At(float time, float length, bool loops)
    {
        var local = time - Later;
        if (loops && local < 0)
            local += length;
        var value = KeyedAt(local);
        foreach (var rhythm in Rhythms)
            value += rhythm.At(local);
        return value * Factor;
    }

    private float KeyedAt(float time)
    {
        if (Keys.Length == 0)
            return 0;
        if (time <= Keys[0].Time)
            return Keys[0].Value;
        for (var i = 1; i < Keys.Length; i++)
        {
            if (time < Keys[i].Time)
                return Keys[i - 1].Value + (Keys[i].Value - Keys[i - 1].Value)
                    * Keys[i].Ease.At((time - Keys[i - 1].Time) / (Keys[i].Time - Keys[i - 1].Time));
        }

        return Keys[^1].Value;
    }
}
