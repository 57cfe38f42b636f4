/*
 * Runs the free dance: the pet comes in, buttons choose its dances, and the choices can be
 * recorded and played again. SetActive builds the pet and starts Intro. PlayDanceAnimation goes
 * through Choose, which keeps the current dance, writes it down while recording, sets the marks,
 * and ends in SetDanceAnimation, which steers the animator. StartRecording and the two callbacks
 * given to RecordingUI frame what goes into _danceRecording. Playback reads it and calls
 * SetDanceAnimation directly, so that it changes neither the marks nor the current choice.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Pet.DanceClub;

/// <summary>
/// Each button lets the pet do a dance. Half a minute of the child's choices can be recorded, and the pet repeats them.
/// </summary>
public sealed class DanceFreeStyle : Component
{
    private const int NoDance = -1;
    private const string Recorded = "playback";
    /// <summary>
    /// The pet's way in and the waits of the voice and the buttons share this time, so that these
    /// begin when the pet arrives.
    /// </summary>
    private const float EntranceSeconds = 2;
    private const float PraiseChance = 0.1f;
    private const EaseType Glide = EaseType.EaseInOutCubic;

    private static readonly SoundId[] Praise =
        [
            "DanceOff_VO_DoingGreat", "DanceOff_VO_DoingGreat2", "DanceOff_VO_Awesome", "DanceOff_VO_NiceMove",
            "DanceOff_VO_NiceMove2",
        ];

    /// <summary>
    /// Seconds count from the start of the recording, not from the entry before.
    /// </summary>
    private readonly List<(float Seconds, int Dance)> _danceRecording = [];
    private ClubDancer? _pet;
    private int _currentDance = NoDance;
    /// <summary>
    /// Runs during the countdown too, as _isRecording is set by then; RecordingStarted puts it back
    /// to 0.
    /// </summary>
    private float _recordingTimer;
    private bool _isRecording;

    /// <summary>Where the pet dances.</summary>
    public required Node PetParent { get; set; }

    /// <summary>Where it is built, and comes from.</summary>
    public required Node OffscreenPetParent { get; set; }

    /// <summary>Takes the place of the pet's own movements.</summary>
    public required StateMachine DanceAnimator { get; set; }
    public required Node DanceButtons { get; set; }

    /// <summary>In the order in which they come in.</summary>
    public required IReadOnlyList<Node> DanceButtonList { get; set; }

    /// <summary>The first is that of dance 1.</summary>
    public required IReadOnlyList<Node> DanceSelectionMarks { get; set; }
    public required Node RecordingButton { get; set; }
    public required Node PlaybackButton { get; set; }
    public required Node BackButton { get; set; }

    /// <summary>Is there once the recorded dance has been looked at.</summary>
    public required Node WayOn { get; set; }
    public required Image PlayProgress { get; set; }
    public required DanceFreeStyleRecordingUI RecordingUI { get; set; }

    /// <summary>Begins behind the loading screen, and opens it.</summary>
    public void SetActive(string petId)
    {
        Node.IsSwitchedOn = true;
        // Built at the first opening and kept. Where Build gave null, the game runs without a pet
        // and the next opening tries again.
        _pet ??= ClubDancer.Build(petId, OffscreenPetParent, DanceAnimator);
        RecordingUI.Setup(RecordingStarted, StopRecording);
        Choose(NoDance);
        // Has to follow Choose, which sets Loop to false for NoDance.
        _pet?.Animator.SetBool("Loop", true);
        DanceButtons.IsSwitchedOn = RecordingButton.IsSwitchedOn = true;
        Managers.DialogManager.Hide("LoadingScreen");
        Intro();
    }

    public void SetInactive()
    {
        Tween.KillAll();
        _isRecording = false;
        RecordingUI.PutAway();
        DanceButtons.IsSwitchedOn = RecordingButton.IsSwitchedOn = PlaybackButton.IsSwitchedOn = Node.IsSwitchedOn = false;
    }

    /// <summary>Starts a dance, or stops it when it is the one that is on.</summary>
    public void PlayDanceAnimation(int dance)
    {
        // While dance 2 is on, 2 stops it and 3 changes to dance 3. NoDance gives NoDance in
        // either case, which StartRecording relies on.
        Choose(dance == _currentDance ? NoDance : dance);
        if (Chance.Value < PraiseChance)
            this.Greet(Chance.Pick(Praise));
    }

    public void StartRecording()
    {
        // Done before _isRecording is set, so that this stop is not written down.
        PlayDanceAnimation(NoDance);
        BackButton.IsSwitchedOn = PlaybackButton.IsSwitchedOn = RecordingButton.IsSwitchedOn = false;
        DanceButtons.IsSwitchedOn = _isRecording = true;
        RecordingUI.StartRecording();
    }

    public void Playback()
    {
        (RecordingButton.IsSwitchedOn, WayOn.IsSwitchedOn, PlayProgress.FillAmount) = (false, true, 0);
        // Without this, a playback that still runs would go on giving the pet its dances beside
        // the new one.
        Tween.Kill(Recorded);
        var playback = Tween.CreateSet(Recorded);
        foreach (var (i, (seconds, dance)) in _danceRecording.Index())
            playback.AddTrack(i).AddWait(seconds, () => SetDanceAnimation(dance));
        // Needs at least one entry. StopRecording writes the last, so its time is the whole
        // length. With (0, 2), (4.5, 3), (30, -1), dance 2 begins at once, dance 3 follows after
        // 4.5 seconds, and at 30 the pet stops as the bar becomes full.
        playback.AddTrack(_danceRecording.Count)
            .AddStepFunction(share => PlayProgress.FillAmount = share, _danceRecording[^1].Seconds, EaseType.Linear);
        playback.Play();
    }

    public void ClosePlayback()
    {
        Tween.Kill(Recorded);
        SetDanceAnimation(NoDance);
        BackButton.IsSwitchedOn = RecordingButton.IsSwitchedOn = DanceButtons.IsSwitchedOn = true;
        PlaybackButton.IsSwitchedOn = false;
    }

    protected override void Update()
    {
        if (_isRecording)
            _recordingTimer += Clock.DeltaSeconds;
    }

    private void Intro()
    {
        var intro = Tween.CreateSet("intro");
        // The pattern does not match null, so without a pet the buttons still come in.
        if (_pet is var (pet, animator))
        {
            (pet.Position, pet.Rotation) = (OffscreenPetParent.Position, OffscreenPetParent.Rotation);
            animator.SetBool("Dance", false);
            animator.SetTrigger("Moonwalk");
            intro.AddTrack(0)
                .AddMoveTo(pet, PetParent.Position, EntranceSeconds, EaseType.Linear, () => animator.SetBool("Dance", true));
            intro.AddTrack(0).AddStepFunction(
                share => pet.Rotation = Quaternion.Slerp(OffscreenPetParent.Rotation, PetParent.Rotation, share), 0.3f, Glide);
        }

        RecordingButton.LocalPosition = new(500, 0, 0);
        intro.AddTrack(1).AddWait(EntranceSeconds, () => this.PlayOwnSound("DanceOff_VO_LetsDance"));
        intro.AddTrack(1).AddLocalMoveTo(RecordingButton, Vector3.Zero, 1, Glide);
        foreach (var (i, button) in DanceButtonList.Index())
        {
            button.YPositionLocalSet(-500);
            // Track 0 is the pet's and track 1 the recording button's. The dance buttons follow
            // 0.1 seconds apart: the third, with i = 2, starts at 2.2 seconds on track 4.
            var track = intro.AddTrack(2 + i);
            track.AddWait(EntranceSeconds + 0.1f * i);
            track.AddLocalMoveTo(button, button.LocalPosition with { Y = 20 }, 1, Glide);
        }

        intro.Play();
    }

    private void Choose(int dance)
    {
        _currentDance = dance;
        if (_isRecording)
            _danceRecording.Add((_recordingTimer, dance));
        // Dance 3 lights the mark at index 2; NoDance looks for index -2 and so puts them all out.
        foreach (var (i, mark) in DanceSelectionMarks.Index())
            mark.IsSwitchedOn = i == dance - 1;
        SetDanceAnimation(dance);
    }

    private void SetDanceAnimation(int dance)
    {
        if (_pet?.Animator is not { } animator)
            return;
        animator.SetInt("SpecialIndex", dance);
        animator.SetBool("ImmediateTransition", true);
        animator.SetBool("Special", dance >= 0);
        animator.SetBool("Loop", dance >= 0);
    }

    /// <summary>Of all that was chosen during the countdown, the last is the opening.</summary>
    private void RecordingStarted()
    {
        _recordingTimer = 0;
        _danceRecording.Clear();
        _danceRecording.Add((0, _currentDance));
        if (_currentDance == NoDance)
            this.PlayOwnSound("DanceOff_VO_LetsDance");
    }

    private void StopRecording()
    {
        // _isRecording is still true here, so Choose writes NoDance into the recording, and
        // playback ends with the dance switched off.
        Choose(NoDance);
        PlayProgress.FillAmount = 1;
        _danceRecording.Add((_recordingTimer, _currentDance));
        WayOn.IsSwitchedOn = RecordingButton.IsSwitchedOn = DanceButtons.IsSwitchedOn = _isRecording = false;
        Tween.Wait(1, () =>
        {
            PlaybackButton.IsSwitchedOn = true;
            this.PlayOwnSound("DanceOff_VO_SeeYourDance");
        }, "finish");
    }
}
