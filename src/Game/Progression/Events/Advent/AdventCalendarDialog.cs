namespace Pelmora.Progression.Events.Advent;

/// <summary>
/// A house with a window for each day of Advent. The window of today waits for the child; those that it has missed open by
/// themselves. This file holds the house, the other one the presents.
/// </summary>
public sealed partial class AdventCalendarDialog : DialogController
{
    [NamesDialog] internal const string DialogName = "AdventCalendarDialog";
    [NamesDialog] private const string CalloutName = "AdventCalendarCalloutDialog";

    private EventInformation? _eventInfo;

    /// <summary>The place of the last window that has its day; -1 for none.</summary>
    private int _currentReward = -1;
    private MusicId _prevMusic;
    private int _speech = -1;
    private Node? _ringsEffect;
    private FrameTask? _hint;

    /// <summary>Small hands tap in bursts, and one way is enough.</summary>
    private bool _isLeaving;

    public required Node BackButton { get; set; }

    /// <summary>The house, which comes up from below.</summary>
    public required Node MainDialogObject { get; set; }

    /// <summary>In the order of their days.</summary>
    public required IReadOnlyList<AdventDay> Days { get; set; }

    /// <summary>Calls the child to the window of today.</summary>
    public required Template RingsPrefab { get; set; }

    /// <summary>The latest whose day has come.</summary>
    internal AdventDay? Current => _currentReward >= 0 ? Days[_currentReward] : null;

    public void Close()
    {
        if (_isLeaving)
            return;
        _isLeaving = true;
        Managers.DialogManager.GetActiveDialog<AdventCalendarCalloutDialog>(CalloutName)?.CheckBadge();
        StopHand();
        EventSteps.Close(DialogName, leaving: () =>
        {
            Managers.SoundManager.PlaySound("Transition_Jingle");
            EventSteps.StopAnimations(this);
            StopSounds();
        });
    }

    public void PlayVO(params SoundId[] sounds) => _speech = Managers.SoundManager.PlaySoundSequence(sounds);

    protected override void OnEnter()
    {
        _eventInfo = Managers.EventManager.Find(AdventRewards.EventId);
        this.CoverWorld(toggleAudio: true);
        Setup();
        Entered();
    }

    private void Setup()
    {
        RewardPopup.IsSwitchedOn = false;
        MainDialogObject.IsSwitchedOn = BackButton.IsSwitchedOn = true;
        BindDays();

        MainDialogObject.UseBox().Place -= new Vector2(0, 4000);
        var intro = Tween.CreateSet("intro");
        intro.AddTrack(1).AddUIMoveTo(MainDialogObject, Vector2.Zero, 3.5f, EaseType.EaseOutCubic);
        intro.Play();

        _prevMusic = Managers.MusicManager.CurrMusic;
        Managers.MusicManager.StopMusic();
        Managers.MusicManager.PlayMusic(MusicId.Music_AdventCalendar);

        Tween.Wait(0.5f, () => PlayVO(Current is { IsEarned: false } ? "Advent_Check" : "Advent_AlreadyCollected"), "delay");
        Tween.Wait(3, ShowRings, "windowEffects");
        if (Current is { IsEarned: false })
            _hint = this.HintAfter(3.5f, ShowHand);

        CatchUp();
        EventSteps.EndOpening();
    }

    private void BindDays()
    {
        foreach (var day in _eventInfo?.EventRewards ?? [])
        {
            var place = Days.TakeWhile(window => window.ID != day.Id).Count();
            if (place == Days.Count)
                continue;
            Days[place].Setup(AdventRewards.EventId, day);
            if (day.Date.IsCurrent)
                _currentReward = Math.Max(_currentReward, place);
        }
    }

    /// <summary>Nobody loses a gift for a day without the game.</summary>
    private void CatchUp()
    {
        if (Days.Take(Math.Max(_currentReward, 0)).Count(window => window.UnlockRewards(AdventRewards.EventId)) > 0)
            KeepGifts();
    }

    /// <summary>
    /// Gifts and opened windows reach the disk together, so a game that ends now loses none and gives none twice.
    /// </summary>
    private static void KeepGifts()
    {
        Managers.AssetManager.Refresh();
        EventManager.Save();
    }

    private void ShowRings()
    {
        if (Current is { IsEarned: false } window)
            _ringsEffect = RingsPrefab.Spawn(window.ClosedDoor);
    }

    private void ShowHand()
    {
        if (Current is { } window && Managers.DialogManager.GetCanvasControl(Canvas) is { } canvas)
        {
            Managers.OnboardingManager.Play(
                canvas.MyCamera, new OnboardingGesturePrompt(OnboardingGesture.TAP, [window.ClosedDoor.Position], Time: 0.75f,
                    Delay: 1), "ForegroundDialog");
        }
    }

    private void StopHand()
    {
        if (_hint == null)
            return;
        Managers.OnboardingManager.Stop();
        _hint.Stop();
    }

    private void StopSounds()
    {
        StopVO();
        Managers.MusicManager.StopMusic(2);
        Managers.MusicManager.PlayMusic(_prevMusic);
    }

    private void StopVO() => Managers.SoundManager.HushSequence(_speech);
}
