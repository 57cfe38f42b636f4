namespace Pelmora.Activities.Pet.DanceClub;

// The two records to choose from, and the ways from them into their games and back.
public sealed partial class DanceLocation
{
    private const string Arrival = "intro";
    private const EaseType Glide = EaseType.EaseInOutCubic;

    // For the freestyle record, on the right; the other one mirrors it.
    private static readonly Vector3 OffScreen = new(1600, 0, 0);
    private static readonly Vector3 OutOfSleeve = new(350, 0, 0);

    private bool _isTransitioning;

    public required Node DanceSelection { get; set; }

    /// <summary>Leads from a game to the records, in place of the way out.</summary>
    public required Node BackButton { get; set; }
    public required Node FreeStyleRecordCase { get; set; }
    public required Node FreeStyleRecord { get; set; }
    public required Node VersusRecordCase { get; set; }
    public required Node VersusRecord { get; set; }

    public void OpenDanceOff() => Open(VersusRecord, side: -1, "DanceOff_VO_Versus", DanceOffSequence.SetActive);
    public void OpenFreeStyle() => Open(FreeStyleRecord, side: 1, "DanceOff_VO_Freestyle", DanceFreeStyle.SetActive);

    public void BackPressed()
    {
        if (_isTransitioning)
            return;
        CancelDialogs();
        ShowOwnWayBack(false);
        FreeStyleRecordCase.LocalPosition = VersusRecordCase.LocalPosition = Vector3.Zero;
        (FreeStyleRecord.LocalPosition, VersusRecord.LocalPosition) = (OutOfSleeve, -OutOfSleeve);
        ShowSelection();
    }

    public void CancelDialogs() => Managers.SoundManager.FallSilent();

    private void ShowSelection()
    {
        DanceOffSequence.SetInactive();
        DanceFreeStyle.SetInactive();
        DanceSelection.IsSwitchedOn = true;
        ClubMusic.TurnDown();
    }

    private void SlideRecordsIn()
    {
        (FreeStyleRecordCase.LocalPosition, VersusRecordCase.LocalPosition) = (OffScreen, -OffScreen);
        var intro = Tween.CreateSet(Arrival, () => this.PlayOwnSound("DanceOff_VO_WhatKind"));
        intro.SetDelay(0.5f);
        var (right, left) = (intro.AddTrack(0), intro.AddTrack(1));
        right.AddWait(0, () =>
        {
            ClubMusic.TurnDown();
            this.PlayOwnSound("DanceOff_Menu_Build_In");
        });
        right.AddLocalMoveTo(FreeStyleRecordCase, Vector3.Zero, 1, Glide);
        right.AddLocalMoveTo(FreeStyleRecord, OutOfSleeve, 1, Glide);
        left.AddLocalMoveTo(VersusRecordCase, Vector3.Zero, 1, Glide);
        left.AddLocalMoveTo(VersusRecord, -OutOfSleeve, 1, Glide);
        intro.Play();
    }

    private void Open(Node record, int side, SoundId name, Action<string> begin)
    {
        if (_isTransitioning || IsLeaving)
            return;
        // The records are buttons, whose touches never reach the scene.
        _isTransitioning = _pressed = true;
        // A child who is quicker than the question is not asked any more.
        Tween.Kill(Arrival);
        ClubMusic.TurnUp();
        this.PlayOwnSound(name);
        this.PlayOwnSound("DanceOff_Menu_Selection");
        ShowOwnWayBack(true);

        var transition = Tween.CreateSet("transition");
        transition.AddTrack(0).AddLocalMoveTo(record, OffScreen * side, 1, Glide);
        transition.AddTrack(1).AddWait(0.5f, () => Managers.DialogManager.ShowAsync<DialogController>(
            "LoadingScreen", "ForegroundDialog", loaded: _ => BeginBehindCurtain(begin)));
        transition.AddTrack(2)
            .AddStepFunction(share => record.LocalAngles = new(0, 0, -360 * side * Math.Clamp(share, 0, 1)), 1, Glide);
        transition.Play();
    }

    private void BeginBehindCurtain(Action<string> begin) => Tween.Wait(0.5f, () =>
    {
        // The curtain then belongs to the change of location.
        if (IsLeaving)
            return;
        begin(PetId);
        (DanceSelection.IsSwitchedOn, _isTransitioning) = (false, false);
    }, "Loading");

    private void ShowOwnWayBack(bool isShown) => HidesWayBack = BackButton.IsSwitchedOn = isShown;
}
