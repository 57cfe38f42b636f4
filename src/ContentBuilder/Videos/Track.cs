using Pelmora.Engine.Animation;

namespace Pelmora.ContentBuilder.Videos;

/// <summary>One number of a thing through the whole film: moves take it somewhere, and rhythms play around that.</summary>
internal sealed class Track(float first)
{
    private readonly List<(float Start, Func<float, float, float> Change)> _moves = [];
    private readonly List<(float Start, Func<float, float> Offset)> _rhythms = [];

    public float First { get; set; } = first;

    public float At(float seconds)
    {
        var value = First;
        foreach (var (start, change) in _moves.Where(move => move.Start <= seconds))
            value = change(value, seconds - start);
        return value + _rhythms.Where(rhythm => rhythm.Start <= seconds).Sum(rhythm => rhythm.Offset(seconds - rhythm.Start));
    }

    public void MoveTo(float target, Timing when) =>
        Move(when.Start, (value, passed) => float.Lerp(value, target, when.ShareAfter(passed)));

    public void MoveBy(float step, Timing when) => Move(when.Start, (value, passed) => value + step * when.ShareAfter(passed));

    /// <param name="offset">by the seconds since its start</param>
    public void Add(float start, Func<float, float> offset) => _rhythms.Add((start, offset));

    private void Move(float start, Func<float, float, float> change) =>
        _moves.Insert(_moves.FindLastIndex(move => move.Start <= start) + 1, (start, change));
}

/// <summary>When something happens, and how it gets going.</summary>
internal readonly record struct Timing(float Start, float Seconds, Ease Ease = Ease.Smooth)
{
    public float End => Start + Seconds;

    public float ShareAfter(float passed) => Ease.At(Math.Clamp(passed / Seconds, 0, 1));
}
