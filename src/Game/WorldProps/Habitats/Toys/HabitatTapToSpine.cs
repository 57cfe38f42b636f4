/*
 * Plays a short animation for each tap and a bigger one at every TriggerTaps-th. The bigger one
 * clears _ready, which blocks taps while control passes from TriggerAnim to TriggerIdle, through
 * the wait of ResetTime, to Reset. Play and Loop accept empty names, so a figure may lack any of
 * the animations.
 */
namespace Pelmora.WorldProps.Habitats.Toys;

/// <summary>A figure that answers each tap, and does something bigger after a few.</summary>
public sealed class HabitatTapToSpine : Touchable
{
    private bool _ready = true;
    private int _taps;

    public required SkeletonUtil Figure { get; set; }
    public string TapAnim { get; set; } = "";
    public string TapIdleAnim { get; set; } = "";
    public string TriggerAnim { get; set; } = "";
    public string TriggerIdleAnim { get; set; } = "";
    public string ResetAnim { get; set; } = "";

    /// <summary>With 0 the bigger thing never comes.</summary>
    public int TriggerTaps { get; set; }

    /// <summary>The seconds from the end of the bigger thing until it can be tapped again.</summary>
    public float ResetTime { get; set; }
    public SoundId TapSound { get; set; }
    public SoundId TriggerSound { get; set; }
    public SoundId ResetSound { get; set; }
    public Node? TriggerFX { get; set; }
    public float FXDelay { get; set; }

    public override void Tap(Vector2 position, Vector3 hitPoint)
    {
        if (!_ready)
            return;
        // With TriggerTaps at 3, taps 1 and 2 end here and the third goes on. The count is at
        // least 1 after the increment, so it does not meet a 0.
        if (++_taps != TriggerTaps)
        {
            Play(TapSound, TapAnim, () => Loop(TapIdleAnim));
            return;
        }

        (_taps, _ready) = (0, false);
        Play(TriggerSound, TriggerAnim, TriggerIdle);
        if (TriggerFX is { } effect)
            Tween.Wait(FXDelay, () => effect.IsSwitchedOn = true, "triggerFX");
    }

    private void TriggerIdle()
    {
        Tween.Wait(ResetTime, Reset);
        Loop(TriggerIdleAnim);
    }

    private void Reset()
    {
        _ready = true;
        TriggerFX?.IsSwitchedOn = false;
        Play(ResetAnim.Length > 0 ? ResetSound : default, ResetAnim, () => Loop(TapIdleAnim));
    }

    private void Play(SoundId sound, string animation, Action then)
    {
        this.PlayOwnSound(sound);
        // Without an animation the next step runs at once. If it were dropped, an empty
        // TriggerAnim would never reach Reset, and taps would stay blocked.
        if (animation.Length > 0)
            Figure.PlayAnimation(animation, loop: false, then);
        else
            then();
    }

    private void Loop(string animation)
    {
        if (animation.Length > 0)
            Figure.PlayAnimation(animation, loop: true);
    }
}
