/*
 * Passes a tap on to the elevator, which starts the ride, until the button is disabled; nothing
 * here enables it again.
 */
namespace Pelmora.World.Furniture;

/// <summary>The button of one district in the elevator.</summary>
public sealed class ElevatorButton : DraggableButton
{
    private const float FadeSeconds = 0.25f;
    private const float DisabledAlpha = 0.5f;

    public required Elevator_Ctrl Elevator { get; set; }

    /// <summary>The name of the district's scene.</summary>
    [NamesAsset<SceneContent>] public required string TargetScene { get; set; }

    /// <summary>The pebble with its picture.</summary>
    public required CanvasGroup Image { get; set; }
    public required PopIn PopIn { get; set; }
    public bool IsDisabled { get; private set; }

    public override void HandleTap()
    {
        if (IsDisabled)
            return;
        PopIn.Pop();
        Elevator.OnButtonTapped(this);
    }

    /// <summary>
    /// Taps are refused at once, before the fade has run. The elevator may call this on a button
    /// that is already disabled.
    /// </summary>
    public void SetDisabled()
    {
        IsDisabled = true;
        Run(Fade());
    }

    private IEnumerator<Step> Fade()
    {
        var from = Image.Alpha;
        for (var elapsed = 0f; elapsed < FadeSeconds; elapsed += Clock.UnscaledDeltaSeconds)
        {
            Image.Alpha = float.Lerp(from, DisabledAlpha, elapsed / FadeSeconds);
            yield return Step.NextFrame;
        }

        // The loop ends before its share reaches 1: from an alpha of 1, a last step at 0.24
        // seconds leaves 0.52.
        Image.Alpha = DisabledAlpha;
    }
}
