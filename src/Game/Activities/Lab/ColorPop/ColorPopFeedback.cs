/*
 * Shows one of two signs for ShowTime seconds and then hands itself back to the location, or
 * destroys its node if it has none. Setup stops an earlier countdown, so a reused sign gets its
 * full time.
 */
namespace Pelmora.Activities.Lab.ColorPop;

/// <summary>Says at a popped ball whether its colour was wanted.</summary>
public sealed class ColorPopFeedback : Component
{
    private ColorPopLocation? _location;
    private FrameTask? _show;

    public float ShowTime { get; set; } = 1;
    public required Node RectRef { get; set; }
    public required Node Correct { get; set; }
    public required Node Incorrect { get; set; }

    public void Setup(ColorPopLocation? location, bool correct)
    {
        _location = location;
        (Correct.IsSwitchedOn, Incorrect.IsSwitchedOn) = (correct, !correct);
        _show?.Stop();
        _show = Run(Show());
    }

    public void Despawn()
    {
        // A node that is switched off has already been put away and must not be handed back twice.
        if (!Node.IsSwitchedOn)
            return;
        if (_location != null)
            _location.DespawnFeedback(this);
        else
            Node.Destroy();
    }

    private IEnumerator<Step> Show()
    {
        yield return Step.Seconds(ShowTime);
        Despawn();
    }
}
