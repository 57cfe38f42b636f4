/*
 * Shows, hides and flashes a set of four pads, and plays the tone that belongs to each. A
 * Direction, cast to int, indexes both Pads and Tones, so their order has to match the enum.
 * SpinIn and SpinOut share one tween name and replace each other, while flashes run either on a
 * caller's track through AddHighlight or at once through PressLight.
 */
using Direction = Pelmora.Activities.Pet.DanceClub.DanceOffSequence.Direction;

namespace Pelmora.Activities.Pet.DanceClub;

/// <summary>Four pads on a record that spins in and out. Each lights up with a tone of its own.</summary>
public sealed class DanceOffLights : Component
{
    private const float SmallScale = 6.66f;
    private const float FullScale = 20;
    private const float SpinSeconds = 0.5f;
    private const float LitScale = 2.5f;

    private static readonly SoundId[] Tones =
    [
        "DanceOff_VO_Tone2", "DanceOff_VO_Tone4", "DanceOff_VO_Tone1", "DanceOff_VO_Tone3",
    ];

    /// <summary>What spins, below this node.</summary>
    public required Node Record { get; set; }

    /// <summary>In the order of <see cref="Direction"/>.</summary>
    [OneForEach(nameof(Tones))] public required IReadOnlyList<DanceOffPad> Pads { get; set; }

    /// <summary>Shines on the dancer whose pads these are, as long as they are shown.</summary>
    public required Node Light { get; set; }

    public Node GetLight(Direction direction) => Pads[(int)direction].Light;

    public void SpinIn(float delaySeconds = 0)
    {
        (Record.LocalScale, Record.LocalAngles) = (new(SmallScale), new(0, 0, 180));
        var set = NewSpin();
        // The delay holds back the whole set, including the step that shows the record, so a
        // hidden record stays hidden until then.
        set.SetDelay(delaySeconds);
        set.AddTrack(0).AddWait(0, () => Show(true));
        set.AddTrack(0).AddScaleTo(Record, FullScale, SpinSeconds, EaseType.EaseOutCubic);
        // Ends at 360 degrees, which looks the same as the 0 from which SpinOut starts, so the
        // record does not jump.
        set.AddTrack(1).AddStepFunction(share => Turn(180, 360, share), SpinSeconds, EaseType.EaseInOutCubic);
        set.Play();
    }

    public void SpinOut()
    {
        var set = NewSpin();
        set.AddTrack(0).AddScaleTo(Record, SmallScale, SpinSeconds, EaseType.EaseInCubic);
        set.AddTrack(1).AddStepFunction(share => Turn(0, -180, share), SpinSeconds, EaseType.EaseInOutCubic, () => Show(false));
        set.Play();
    }

    /// <summary>Gone at once, with no light left on.</summary>
    public void PutAway()
    {
        // Goes before the lights are switched off: a killed flash no longer reaches the step that
        // turns off its own light.
        Tween.KillAll();
        foreach (var pad in Pads)
            pad.Light.IsSwitchedOn = false;
        Show(false);
    }

    /// <summary>Adds one move of the lead to a track, with the pause after it.</summary>
    public void AddHighlight(KivTween.Track track, Direction direction)
    {
        // Only queued here; the tone and light come when the track gets this far. A move takes
        // 0.25 + 0.25 + 0.3 = 0.8 seconds, so a row of three takes 2.4.
        track.AddWait(0, () => Strike(direction));
        AddFlash(track, direction, 0.25f);
        track.AddWait(0.3f);
    }

    public void PressLight(Direction direction)
    {
        Strike(direction);
        // Otherwise the end of an earlier flash would darken this pad in the middle of the new
        // one. The name holds the direction, so other pads go on flashing.
        Tween.Kill($"press{direction}");
        var press = Tween.CreateSet($"press{direction}");
        AddFlash(press.AddTrack(0), direction, 0.15f);
        press.Play();
    }

    public void PlayParticles(Direction direction, bool isRight)
    {
        var pad = Pads[(int)direction];
        var particles = isRight ? pad.CorrectParticles : pad.WrongParticles;
        particles.Clear();
        particles.Play();
    }

    private KivTween.Set NewSpin()
    {
        // A spin-out still under way would otherwise hide the record at its end, after a new
        // spin-in had shown it.
        Tween.Kill("spin");
        return Tween.CreateSet("spin");
    }

    private void Show(bool isShown) => Record.IsSwitchedOn = Light.IsSwitchedOn = isShown;
    private void Turn(float from, float to, float share) =>
        Record.LocalAngles = new(0, 0, float.Lerp(from, to, Math.Clamp(share, 0, 1)));

    private void Strike(Direction direction)
    {
        // Silences all four tones first, so that quick taps do not pile up and only the latest is
        // heard.
        Array.ForEach(Tones, Managers.SoundManager.StopSounds);
        Managers.SoundManager.PlaySound(Tones[(int)direction]);
        GetLight(direction).IsSwitchedOn = true;
    }

    private void AddFlash(KivTween.Track track, Direction direction, float halfSeconds)
    {
        var light = GetLight(direction);
        track.AddScaleTo(light, LitScale, halfSeconds, EaseType.EaseInCubic);
        track.AddScaleTo(light, 1, halfSeconds, EaseType.EaseOutCubic, () => light.IsSwitchedOn = false);
    }
}
