using System.Numerics;
using Pelmora.ContentBuilder.Videos.Casting;

namespace Pelmora.ContentBuilder.Videos;

/// <summary>A picture as it lies in one frame.</summary>
/// <param name="Place">leads from its bounds to the frame</param>
/// <param name="Drawn">the share of it that is there so far</param>
internal readonly record struct Shown(Artwork Picture, Matrix3x2 Place, float Opacity, float Drawn = 1);

/// <summary>Something on the stage, with all that happens to it.</summary>
internal sealed class Thing(float size, float start)
{
    private const float TalkStretch = 0.05f;

    private readonly List<(float Start, Figure Figure, Movement Movement)> _looks = [];

    /// <summary>As it was put on the stage; what is on it is measured as if it stayed so.</summary>
    public float Size => size;
    public float End { get; set; } = float.MaxValue;
    public Thing? Parent { get; init; }

    /// <summary>The point that is placed and turned about, in sizes from its middle.</summary>
    public Vector2 Pivot { get; init; }

    /// <summary>It stays above all else, and when the scene changes.</summary>
    public bool IsInFront { get; init; }

    /// <summary>What lies on the ground below it.</summary>
    public Artwork? Shadow { get; init; }

    /// <summary>What is drawn on it.</summary>
    public Sketch? Sketch { get; init; }

    /// <summary>How wide its mouth is open at a moment, from 0 to 1; none while it is silent.</summary>
    public Func<float, float?> Voice { get; init; } = _ => null;

    public Track X { get; } = new(0);
    public Track Y { get; } = new(0);

    /// <summary>How far it is above its place and its shadow.</summary>
    public Track Lift { get; } = new(0);
    public Track Turn { get; } = new(0);
    public Track Scale { get; } = new(1);
    public Track Wide { get; } = new(1);
    public Track Tall { get; } = new(1);
    public Track Opacity { get; } = new(1);

    public Figure? FigureAt(float seconds) => _looks.FindLast(look => look.Start <= seconds).Figure;

    public void Show(float from, Figure figure, Movement? movement = null) =>
        _looks.Insert(_looks.FindLastIndex(look => look.Start <= from) + 1, (from, figure, movement ?? figure.Movements[0]));

    /// <summary>From back to front.</summary>
    public IEnumerable<Shown> At(float seconds)
    {
        if (OpacityAt(seconds) is not (> 0 and var opacity))
            yield break;
        if (Shadow != null)
        {
            var width = size * Scale.At(seconds) / (1 + MathF.Max(0, Lift.At(seconds)) / size);
            var ground = Matrix3x2.CreateScale(width * FigureAt(seconds)!.Movements[0].Poses[0].Bounds.Width)
                * Matrix3x2.CreateTranslation(X.At(seconds), Y.At(seconds));
            yield return new(Shadow, ground * (Parent?.PlaceAt(seconds) ?? Matrix3x2.Identity), opacity);
        }

        var place = Matrix3x2.CreateTranslation(-Pivot) * Matrix3x2.CreateScale(size) * PlaceAt(seconds);
        if (PoseAt(seconds) is { } pose)
            yield return new(pose, place, opacity);
        foreach (var (picture, when) in Sketch?.Layers.Where(layer => layer.When.Start < seconds) ?? [])
            yield return new(picture, place, opacity, when.ShareAfter(seconds - when.Start));
    }

    private float OpacityAt(float seconds) =>
        seconds < start || seconds >= End ? 0 : Math.Clamp(Opacity.At(seconds), 0, 1) * (Parent?.OpacityAt(seconds) ?? 1);

    private Matrix3x2 PlaceAt(float seconds)
    {
        var stretch = 1 + TalkStretch * (Voice(seconds) ?? 0);
        return Matrix3x2.CreateScale(new Vector2(Wide.At(seconds), Tall.At(seconds) * stretch) * Scale.At(seconds))
            * Matrix3x2.CreateRotation(float.DegreesToRadians(Turn.At(seconds)))
            * Matrix3x2.CreateTranslation(X.At(seconds), Y.At(seconds) - Lift.At(seconds))
            * (Parent?.PlaceAt(seconds) ?? Matrix3x2.Identity);
    }

    private Artwork? PoseAt(float seconds)
    {
        var (since, figure, movement) = _looks.FindLast(look => look.Start <= seconds);
        if (figure == null)
            return null;
        var number = (int)((seconds - since) * CastBuilder.PosesPerSecond);
        if (!movement.Loops && number >= movement.Poses.Length)
            (number, movement) = (number - movement.Poses.Length, figure.Movements[0]);
        if (Voice(seconds) is { } open && figure.Find("talk") is { } talk)
            return talk.Poses[(int)MathF.Round(open * (talk.Poses.Length - 1))];
        return movement.Poses[number % movement.Poses.Length];
    }
}
