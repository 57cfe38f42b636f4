namespace Pelmora.Activities.Arcade.RainbowRush.Sets;

/// <summary>An arrow in a colour, which pops up, beats for a while and goes.</summary>
public sealed class ArrowHint
{
    private const string Tag = "arrow_bounce";
    private const float PopSeconds = 0.2f;
    private const float BeatSeconds = 0.5f;

    private KivTween.Set? _beats;

    public required Node Arrow { get; set; }

    /// <summary>Takes the colour.</summary>
    public required Graphic Image { get; set; }

    /// <param name="delay">Before it shows.</param>
    /// <param name="begin">Runs after the delay, and chooses the colour.</param>
    public void Show(Func<Color> begin, float delay, params float[] sizes)
    {
        // Whoever restarts in the middle of one sees it from its beginning.
        _beats?.Kill();
        Arrow.LocalScale = Vector3.Zero;
        Arrow.IsSwitchedOn = true;
        _beats = Image.Tween.CreateSet(Tag);
        var track = _beats.AddTrack(0);
        track.AddWait(delay, () => Image.Color = begin());
        track.AddScaleTo(Arrow, 1, PopSeconds, EaseType.EaseOutCubic);
        foreach (var size in sizes)
            track.AddScaleTo(Arrow, size, BeatSeconds, EaseType.EaseInOutCubic);
        track.AddScaleTo(Arrow, 0, PopSeconds, EaseType.EaseInOutCubic, () => Arrow.IsSwitchedOn = false);
        _beats.Play();
    }
}
