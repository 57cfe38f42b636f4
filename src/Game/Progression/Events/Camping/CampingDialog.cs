/*
 * Runs the camp dialog from opening to leaving. OnEnter looks up the event and calls Setup, which
 * hands each day's data to the entry with the same id and then shows either the coming-soon sign
 * or the days. If something new was earned, the reveals play first and the invitation follows when
 * they end; otherwise the invitation and the spoken welcome come at once. Update refits the dialog
 * to its window, moves the scenery and passes touches to the reveals. LaunchActivity and Close
 * share _isLeaving, so whichever comes first blocks the other.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Progression.Events.Camping;

/// <summary>
/// A camp on a hill at dusk. Each day opens a tent with something to play; a badge and a present for it are waiting when the
/// child comes back.
/// </summary>
public sealed partial class CampingDialog : DialogController, IRevealStage
{
    public const string EventId = "Camping2023";
    [NamesDialog] private const string Callout = "CampingCalloutDialog";
    [NamesLocation] private const string StickerBook = "QuestScene";
    private const float ShakeIntensity = 8;
    private const float IntroSeconds = 2.5f;

    /// <summary>The height of two tents with their boards.</summary>
    private const float LeastHeight = 1400;
    /// <summary>
    /// Reached at a height of 840, as 1400 * 0.6; in a lower window the dialog shrinks no further.
    /// </summary>
    private const float SmallestScale = 0.6f;

    private readonly LockShaker _locks;
    private EventInformation? _eventInfo;
    /// <summary>
    /// What PlaySound returned for the latest spoken line, kept so that StopVO can stop it.
    /// </summary>
    private string _line = "";

    /// <summary>Small hands tap in bursts, and one way is enough.</summary>
    private bool _isLeaving;

    /// <summary>
    /// Both helpers need this dialog itself, which a field initializer cannot refer to, so they are
    /// made here.
    /// </summary>
    public CampingDialog() =>
        (_locks, _rewardSequence) = (new(this), new(this, EventId) { Coming = ScrollTo, Ended = EndRewards });

    /// <summary>Shown instead of the days until the first one has come.</summary>
    public required Node ComingSoonObject { get; set; }
    public required PelmoraLocalizationTextView ComingSoonText { get; set; }
    public required Node ComingSoonSign { get; set; }
    public required Node MainDialogObject { get; set; }
    public required Node BackButton { get; set; }

    /// <summary>From the top of the hill downwards.</summary>
    public required IReadOnlyList<CampingReward> Rewards { get; set; }
    public required ScrollView ScrollRect { get; set; }

    public required Node RewardPopup { get; set; }
    public required Graphic RewardPopupBackground { get; set; }

    /// <summary>A touch anywhere takes what shows itself.</summary>
    public required Button RewardTouches { get; set; }
    public required Node RewardEffect { get; set; }
    public required Node RewardPlacedEffect { get; set; }
    public required Node CompletePopup { get; set; }

    /// <summary>Leads to where a pet can put on what it has won.</summary>
    public required Node PetDressupButton { get; set; }
    public IReadOnlyList<Node> Clouds { get; set; } = [];
    public IReadOnlyList<Animator> Butterflies { get; set; } = [];

    /// <param name="sceneInformation">a location; after a comma, the page to open there</param>
    public void LaunchActivity([NamesLocation] string sceneInformation)
    {
        if (_isLeaving)
            return;
        _isLeaving = true;
        Managers.EventManager.LaunchEventActivity("");
        Managers.SoundManager.PlaySound("Camping_Transition_Out");
        EventSteps.StopAnimations(this);
        StopSounds();
        // "Place,Page" gives the location "Place" and the page "Page"; anything after a second
        // comma is dropped.
        var parts = sceneInformation.Split(',');
        var info = new ActivityLaunchInfo(parts[0])
        {
            Source = "Event",
            LocationChangeCallback = hasArrived =>
            {
                if (!hasArrived)
                {
                    // The child is still in the camp, so the buttons must work again and the
                    // ambience that StopSounds ended has to restart.
                    _isLeaving = false;
                    Managers.SoundManager.PlaySound("Camping_Ambience");
                    return;
                }

                Managers.DialogManager.Remove(Name);
                Managers.DialogManager.Remove(Callout);
            },
        };
        // The page goes in under both keys; without a comma neither is set.
        if (parts.Length > 1)
            info.DestinationData[DestinationKey.SelectorData] =
                info.DestinationData[DestinationKey.SelectedPageOverride] = parts[1];
        Managers.ActivityLauncher.LaunchActivity(info);
    }

    /// <summary>
    /// Joins both into the comma form so that there is one path out; a comma inside the location
    /// would therefore be taken as the start of the page.
    /// </summary>
    public void LaunchActivity([NamesLocation] string location, string page) => LaunchActivity($"{location},{page}");

    public void Close()
    {
        if (_isLeaving)
            return;
        _isLeaving = true;
        // Rewards may have been unlocked during this visit, so the callout, if it is up, looks
        // again at what is still waiting.
        Managers.DialogManager.GetActiveDialog<CampingCalloutDialog>(Callout)?.CheckBadge();
        EventSteps.Close(Name, leaving: () =>
        {
            Managers.SoundManager.PlaySound("Camping_Transition_Out");
            EventSteps.StopAnimations(this);
            StopSounds();
        });
    }

    /// <summary>Goes to the book in which the sticker of the camp waits.</summary>
    public void CloseCompletePopup()
    {
        CompletePopup.IsSwitchedOn = false;
        // Earned before setting off, so the sticker does not depend on the child's arrival at the
        // book.
        EventManager.EarnSticker(EventId);
        Managers.LocationManager.GoTo(StickerBook, hasArrived =>
        {
            if (hasArrived)
                Managers.DialogManager.Remove(Name);
            else
                BackButton.IsSwitchedOn = true;
        });
        RewardPopup.IsSwitchedOn = false;
    }

    /// <summary>What is locked shakes its head.</summary>
    public void ShakeObject(Node target)
    {
        // When Shake declines, the spoken line and the sound are left out as well.
        if (!_locks.Shake(target, ShakeIntensity))
            return;
        PlayVO("Camping_Challenge_Not_Available");
        Managers.SoundManager.PlaySound("General_Locked_Activity");
    }

    /// <summary>
    /// Replaces the remembered line without stopping the one before it, which StopVO can then no
    /// longer reach.
    /// </summary>
    public void PlayVO(SoundId sound) => _line = Managers.SoundManager.PlaySound(sound);

    protected override void OnEnter()
    {
        Run(WaitForLoadingScreenRoutine());
        // Must come before Setup, which reads it; null there means that no day is set up and the
        // coming-soon side shows.
        _eventInfo = Managers.EventManager.Find(EventId);
        HideWayBack();
        FitIntoWindow();
        Setup();
        Entered();
    }

    protected override void Update()
    {
        // Done each frame so that the dialog follows a window that changes its size.
        FitIntoWindow();
        Drift();
        if (RewardTouches.IsPressed)
            OnTap();
    }

    private void StopVO() => Managers.SoundManager.StopSound(_line);

    private void StopSounds()
    {
        StopVO();
        foreach (var sound in (SoundId[])["Camping_Ambience", "Camping_Transition_In", "Camping_Reward"])
            Managers.SoundManager.StopSounds(sound);
    }

    /// <summary>A low and wide window shows the whole camp smaller.</summary>
    private void FitIntoWindow()
    {
        var room = Node.Parent!.UseBox().Size;
        var scale = Math.Clamp(room.Y / LeastHeight, SmallestScale, 1);
        // The box is divided by the scale so that, once shrunk, it fills the window again: a room
        // 1050 high gives 0.75 and a box 1400 high.
        if (Node.LocalScale.X != scale)
            Node.LocalScale = new(scale);
        Node.UseBox().Size = room / scale;
    }

    /// <summary>
    /// Waits until the location is ready and three frames more before the world is covered.
    /// </summary>
    private IEnumerator<Step> WaitForLoadingScreenRoutine()
    {
        yield return Step.Until(() => Managers.LocationManager.IsReady);
        for (var i = 0; i < 3; i++)
            yield return Step.NextFrame;
        this.CoverWorld(toggleAudio: true);
    }

    private void Setup()
    {
        RewardEffect.IsSwitchedOn = RewardPopup.IsSwitchedOn = false;
        SendButterflies();

        // allActive starts as true and falls with the first day that is not current, so it means
        // something only together with isActive.
        var (isActive, allActive, isRewarding) = (false, true, false);
        DateTime? start = null;
        if (_eventInfo != null)
        {
            foreach (var day in _eventInfo.EventRewards)
            {
                // A day of the event without an entry here counts neither for the start nor for
                // the flags.
                if (Rewards.FirstOrDefault(entry => entry.ID == day.Id) is not { } entry)
                    continue;
                // Keeps the earliest day. A comparison with null is false, so the first day found
                // is taken as it is.
                start = start < day.Date.Time ? start : day.Date.Time;
                isActive |= day.Date.IsCurrent;
                allActive &= day.Date.IsCurrent;
                entry.Setup(day);
            }

            // Set before DisplayRewards, which hides the button again while it has something to
            // reveal.
            BackButton.IsSwitchedOn = isActive;
            isRewarding = isActive && DisplayRewards();
        }

        SetVisibilityOfComingSoonAndMainSections(isActive);
        SlideIn();
        Managers.SoundManager.PlaySound("Camping_Transition_In");
        Managers.SoundManager.PlaySound("Camping_Ambience");
        // While rewards play, EndRewards does the inviting later, and the intro line is left out
        // so that it does not talk over them.
        if (!isRewarding)
        {
            Invite();
            PlayIntroAudio(isActive, allActive);
        }

        // Days drops the part of a day, hence the one added: 2 days and 5 hours to go shows 3, and
        // 5 hours shows 1.
        if (!isActive && start is { } first)
            ShowCountdown((first - Managers.TimeManager.LocalNow).Days + 1);
        EventSteps.EndOpening();
    }

    private void ShowCountdown(int days)
    {
        ComingSoonText.SetInsertedStrings(days);
        ComingSoonText.LocalizationId = "camping-starts-in-days";
    }

    private void SetVisibilityOfComingSoonAndMainSections(bool isActive)
    {
        if (!isActive)
        {
            // Read before the sign is shrunk to nothing, as this is the size to which both sign
            // and text grow back.
            var size = ComingSoonSign.LocalScale.X;
            ComingSoonSign.LocalScale = ComingSoonText.Node.LocalScale = Vector3.Zero;
            var bounce = Tween.CreateSet("bounce");
            bounce.SetDelay(0.5f);
            bounce.AddTrack(0).AddScaleTo(ComingSoonSign, size, 0.5f, EaseType.EaseOutBounce);
            // Holds the text back until the sign has finished its half second.
            bounce.AddTrack(1).AddWait(0.5f);
            bounce.AddTrack(1).AddScaleTo(ComingSoonText.Node, size, 0.5f, EaseType.EaseOutBounce);
            bounce.Play();
        }

        (ComingSoonObject.IsSwitchedOn, MainDialogObject.IsSwitchedOn) = (!isActive, isActive);
    }

    private void SlideIn()
    {
        var intro = Tween.CreateSet("intro");
        foreach (var (index, section) in new[] { ComingSoonObject, MainDialogObject }.Index())
        {
            // Each section is pushed 100 off and then moved to zero, so zero has to be its resting
            // place. The index serves as the track, which lets both move together.
            section.UseBox().Place -= new Vector2(0, 100);
            intro.AddTrack(index).AddUIMoveTo(section, Vector2.Zero, IntroSeconds, EaseType.EaseOutCubic);
        }

        intro.Play();
    }

    /// <summary>Goes to the first tent that still has a badge to win, which asks for the child.</summary>
    private void Invite()
    {
        // Passes over days that are earned or still locked. With two earned and the third open,
        // place is 2; if no day is left, it equals the count and nobody is invited.
        var place = Rewards.TakeWhile(day => day.IsEarned || !day.PlayButton.IsSwitchedOn).Count();
        if (place == Rewards.Count)
            return;
        var way = Tween.CreateSet("delay");
        AddScrollTo(way.AddTrack(0), PositionOf(place));
        way.Play();
        Rewards[place].PlayButton.Find<ClipPlayer>()?.Play();
    }

    /// <summary>
    /// The choice is made after the three seconds, so the last-day line is marked as heard only
    /// when it is about to play. Later visits in the same run get the usual welcome.
    /// </summary>
    private void PlayIntroAudio(bool isActive, bool allActive) => Tween.Wait(3, () =>
    {
        var heard = App.Current.Get<Heard>();
        var isLastDay = isActive && allActive && !heard.PlayedLastDay;
        heard.PlayedLastDay |= isLastDay;
        PlayVO(!isActive ? "Camping_Coming_Soon" : isLastDay ? "Camping_Last_Day" : "Camping_Welcome");
    }, "delay");

    /// <summary>Lasts for the run of the game.</summary>
    private sealed class Heard
    {
        public bool PlayedLastDay { get; set; }
    }
}
