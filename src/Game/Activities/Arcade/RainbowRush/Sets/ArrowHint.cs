namespace Pelmora.Activities.Arcade.RainbowRush.Sets;

/// <summary>An arrow in a colour, which pops up, beats for a while and goes.</summary>
public sealed class ArrowHint
{
    private const string Tag = "arrow_bounce";
    private const float PopSeconds = 0.2f;
    private const float BeatSeconds = 0.5f;

    /// <summary>For the whole arrow, below the upper edge of the screen.</summary>
    private const float Room = 220;

    private KivTween.Set? _beats;

    public required Node Arrow { get; set; }

    /// <summary>Takes the colour.</summary>
    public required Graphic Image { get; set; }

    /// <summary>A place in the world, at which the tip stays. Without one, the arrow stands still.</summary>
    public Vector3? Target { get; set; }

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
        if (Target is { } target)
            _beats.AddTrack(1).AddStepFunction(_ => PointAt(target), delay + 2 * PopSeconds + sizes.Length * BeatSeconds,
                EaseType.Linear);
        _beats.Play();
    }

    private void PointAt(Vector3 target)
    {
        var canvas = Arrow.Parent!.UseBox().Size;
        var place = (Camera.Main!.WorldToViewport(target).AsVector2() - new Vector2(0.5f)) * canvas;
        Arrow.UseBox().Place = place with { Y = MathF.Min(place.Y, canvas.Y / 2 - Room) };
    }
}
