/*
 * Runs the countdown, the timed recording and the closing picture as tweens. StartRecording plays
 * one set named "countdown", whose later steps call the started callback and fill the progress
 * bar. Its last step leads to StopRecording, which can also be called earlier. Setup has to come
 * before StartRecording, since a callback that is still null is silently skipped.
 */
namespace Pelmora.Activities.Pet.DanceClub;

/// <summary>Counts down to a recording, and shows how much of its time has gone.</summary>
public sealed class DanceFreeStyleRecordingUI : Component
{
    private const float RecordingSeconds = 30;
    private const float VeilSeconds = 0.25f;
    private const float ClapperDegrees = -25;
    private static readonly Color Veil = Color.Black.WithAlpha(0.65f);

    private Action? _onStartRecordingCallback;
    private Action? _onFinishedRecordingCallback;

    public required Node StartRecordingUI { get; set; }

    /// <summary>The figures in the order in which they are shown.</summary>
    public required IReadOnlyList<Node> RecordingCountdown { get; set; }

    /// <summary>The arm of the clapper board.</summary>
    public required Node RecordingRotation { get; set; }
    public required Node RecordingInProgressImage { get; set; }

    /// <summary>Two that take turns.</summary>
    public required IReadOnlyList<Node> RecordingLights { get; set; }
    public required Image RecordProgress { get; set; }
    public required Node FinishedRecordingUI { get; set; }

    /// <summary>The veil over the scene, then the pictures on it.</summary>
    public required IReadOnlyList<Graphic> StartRecordingImages { get; set; }

    /// <inheritdoc cref="StartRecordingImages"/>
    public required IReadOnlyList<Graphic> FinishRecordingImages { get; set; }

    public void Setup(Action started, Action finished) =>
        (_onStartRecordingCallback, _onFinishedRecordingCallback) = (started, finished);

    /// <summary>
    /// Calls neither callback, so putting the panel away in the middle of a recording does not
    /// report it as finished.
    /// </summary>
    public void PutAway()
    {
        Tween.Kill("countdown", "blink");
        StartRecordingUI.IsSwitchedOn = RecordingInProgressImage.IsSwitchedOn = FinishedRecordingUI.IsSwitchedOn = false;
    }

    public void StartRecording()
    {
        PutAway();
        this.PlayOwnSound("DanceOff_VO_Groove");
        (StartRecordingUI.IsSwitchedOn, RecordProgress.FillAmount) = (true, 0);
        foreach (var figure in RecordingCountdown)
            figure.LocalScale = Vector3.Zero;
        Clap(0);
        Fade(StartRecordingImages, 0);

        var countdown = Tween.CreateSet("countdown");
        var track = countdown.AddTrack(0);
        track.AddStepFunction(share => Fade(StartRecordingImages, share), VeilSeconds, EaseType.EaseInBack,
            () => this.PlayOwnSound("DanceOff_Clapper"));
        // Each figure takes 0.15 + 0.6 + 0.15 = 0.9 seconds, one after another on the same track.
        // With three figures, recording would begin 0.25 + 2.7 + 0.75 = 3.7 seconds after the
        // call.
        foreach (var figure in RecordingCountdown)
        {
            track.AddScaleTo(figure, 1, 0.15f, EaseType.EaseOutBounce);
            track.AddWait(0.6f);
            track.AddScaleTo(figure, 0, 0.15f, EaseType.Linear);
        }

        track.AddWait(0.15f);
        track.AddStepFunction(Clap, 0.1f, EaseType.Linear);
        track.AddWait(0.25f);
        // The started callback waits until the veil has cleared, and the progress bar begins to
        // fill only after that.
        track.AddStepFunction(share => Fade(StartRecordingImages, 1 - share), VeilSeconds, EaseType.EaseInBack, () =>
        {
            StartRecordingUI.IsSwitchedOn = false;
            PlayBlink();
            _onStartRecordingCallback?.Invoke();
        });
        track.AddStepFunction(share => RecordProgress.FillAmount = share, RecordingSeconds, EaseType.Linear, StopRecording);
        countdown.Play();
    }

    public void StopRecording()
    {
        // Kills the countdown set as well, so that after an early stop its last step cannot come
        // here a second time.
        PutAway();
        _onFinishedRecordingCallback?.Invoke();
        this.PlayOwnSound("DanceOff_Recording_Complete");
        FinishedRecordingUI.IsSwitchedOn = true;
        Fade(FinishRecordingImages, 0);

        var finish = Tween.CreateSet("finish", () => FinishedRecordingUI.IsSwitchedOn = false);
        var track = finish.AddTrack(0);
        track.AddStepFunction(share => Fade(FinishRecordingImages, share), VeilSeconds, EaseType.EaseInBack);
        track.AddWait(0.5f);
        track.AddStepFunction(share => Fade(FinishRecordingImages, 1 - share), VeilSeconds, EaseType.EaseInBack);
        finish.Play();
    }

    private static void Fade(IReadOnlyList<Graphic> images, float share)
    {
        // EaseInBack dips below 0 at its start, which would make the alpha negative, or push it
        // above full when fading out with 1 - share.
        share = Math.Clamp(share, 0, 1);
        // The veil keeps its own ceiling of 0.65, so a share of 0.5 gives it 0.325 while the
        // pictures get 0.5. The list needs at least this one image.
        images[0].Color = Veil.WithAlpha(Veil.A * share);
        for (var i = 1; i < images.Count; i++)
            images[i].SetAlpha(share);
    }

    private void PlayBlink()
    {
        RecordingInProgressImage.IsSwitchedOn = true;
        var blink = Tween.CreateSet("blink");
        var track = blink.AddTrack(0).Loop();
        track.AddWait(0, () => ShowLight(0));
        track.AddWait(1, () => ShowLight(1));
        // Gives the second light its full second before the loop starts over, so one round lasts 2
        // seconds.
        track.AddWait(1, () => ShowLight(0));
        blink.Play();
    }

    private void ShowLight(int light) =>
        (RecordingLights[light].IsSwitchedOn, RecordingLights[1 - light].IsSwitchedOn) = (true, false);
    /// <summary>
    /// Goes from -25 degrees at a share of 0 to level at 1; a share of 0.4 gives -15.
    /// </summary>
    private void Clap(float share) => RecordingRotation.LocalAngles = new(0, 0, ClapperDegrees * (1 - Math.Clamp(share, 0, 1)));
}
