using System.Globalization;
using Pelmora.Engine.Animation;
using Pelmora.Engine.Texts;

namespace Pelmora.Progression.Events.LockerRocker;

/// <summary>
/// A locker that the child fills: each day opens a door, behind which something to make is waiting, and what the child has made
/// stands there from then on.
/// </summary>
public sealed partial class LockerRockerDialog : DialogController, IRevealStage
{
    public const string EventId = "LockerRocker2022";
    [NamesDialog] private const string OwnName = "LockerRockerDialog";
    [NamesDialog] private const string Callout = "LockerRockerCalloutDialog";
    [NamesLocation] private const string StickerBook = "QuestScene";

    private readonly LockShaker _locks;
    private EventInformation? _eventInfo;
    private string _line = "";
    private bool _isLeaving;

    public LockerRockerDialog() => (_locks, _rewardSequence) = (new(this), new(this, EventId));

    /// <summary>Shown until the first day has begun.</summary>
    public required Node ComingSoonObject { get; set; }
    public required Node BackButton { get; set; }

    /// <summary>The days that are left.</summary>
    public required Text ComingSoonText { get; set; }
    public required Node MainDialogObject { get; set; }
    public IReadOnlyList<LockerDay> Rewards { get; set; } = [];

    public required UserPixelContent PixelContent { get; set; }
    public required UserFreeDrawContent FreeDrawContent { get; set; }
    public required UserMoldContent MoldContent { get; set; }
    public required UserColoringContent ColoringContent { get; set; }
    public required UserGardeningContent GardeningContent { get; set; }
    public required UserPetSelfieContent SelfieContent { get; set; }

    /// <summary>What is made smaller on narrow screens.</summary>
    public required Node Scaler { get; set; }

    /// <summary>How far a locked door shakes.</summary>
    public float ShakeIntensity { get; set; } = 8;

    /// <summary>Sends the child off to make what belongs behind a door.</summary>
    public void LaunchActivity(string dayId)
    {
        if (_isLeaving)
            return;
        Managers.EventManager.LaunchEventActivity("");
        if (Rewards.FirstOrDefault(day => day.ID == dayId) is not { } day)
            return;
        _isLeaving = true;
        Managers.SoundManager.PlaySound("LockerRocker_Transition_Out");
        StopAnimations();
        StopSounds();

        var locations = Managers.LocationManager;
        locations.GetCurrentLocationStateSave().SetString(EventManager.StateRecord, EventManager.LaunchDialog, OwnName);
        var wishes = WishesFor(day);
        wishes.Set(DestinationKey.MiscSaveTo, EventId + day.ID);
        if (day.ActivityColor.Length > 0)
        {
            wishes.Set(DestinationKey.BackgroundColor, day.ActivityColor);
            wishes.Set(DestinationKey.ClearBackground, true);
        }

        locations.GetLocationStateSave(day.Activity).Set(DestinationKey.BackOverride, locations.CurrentLocationName);
        Managers.ActivityLauncher.LaunchActivity(new(day.Activity) { LocationChangeCallback = EndLaunch });
    }

    /// <summary>Back to the map.</summary>
    public void Close()
    {
        if (_isLeaving)
            return;
        _isLeaving = true;
        if (Managers.DialogManager.GetActiveDialog<LockerRockerCalloutDialog>(Callout) is { } callout)
            callout.CheckBadge();
        else
            Managers.DialogManager.ShowAsync(Callout, "Standard");
        EventSteps.Close(OwnName, () =>
        {
            Managers.SoundManager.PlaySound("LockerRocker_Transition_Out");
            StopAnimations();
            StopSounds();
        });
    }

    /// <summary>A door that is locked shakes, and a voice tells why.</summary>
    public void ShakeObject(Node target)
    {
        if (!_locks.Shake(target, ShakeIntensity))
            return;
        PlayVO("LockerRockerUnavailable");
        Managers.SoundManager.PlaySound("General_Locked_Activity");
    }

    public void PlayVO(SoundId sound) => _line = Managers.SoundManager.PlaySound(sound);
    public void StopVO() => Managers.SoundManager.StopSound(_line);

    public void StopSounds()
    {
        StopVO();
        foreach (var sound in (ReadOnlySpan<SoundId>)["LockerRocker_Ambience", "LockerRocker_Transition_In", "Camping_Reward"])
            Managers.SoundManager.StopSounds(sound);
    }

    public void StopAnimations() => EventSteps.StopAnimations(this);

    protected override void OnEnter()
    {
        Scaler.FindOrAdd<NarrowScaler>();
        _eventInfo = Managers.EventManager.Find(EventId);
        this.CoverWorld(toggleAudio: true);
        Setup();
        Entered();
    }

    protected override void OnExit()
    {
        // The hum of the corridor goes on by itself, even on the way to the sticker book.
        StopSounds();
        Exited();
    }

    private void Setup()
    {
        ShowCreations();
        (RewardEffect.IsSwitchedOn, RewardPopup.IsSwitchedOn) = (false, false);

        var (isActive, allActive, firstDay) = (false, true, DateTime.MaxValue);
        foreach (var day in _eventInfo?.EventRewards ?? [])
        {
            if (Rewards.FirstOrDefault(one => one.ID == day.Id) is not { } door)
                continue;
            firstDay = firstDay < day.Date.Time ? firstDay : day.Date.Time;
            isActive |= day.Date.IsCurrent;
            allActive &= day.Date.IsCurrent;
            door.Setup(day);
        }

        Invite();
        (ComingSoonObject.IsSwitchedOn, MainDialogObject.IsSwitchedOn, BackButton.IsSwitchedOn) = (!isActive, isActive, true);
        if (!isActive || !DisplayRewards())
            PlayIntroAudio(isActive, allActive);
        if (!isActive && firstDay < DateTime.MaxValue)
            ComingSoonText.Content = ((firstDay - Managers.TimeManager.LocalNow).Days + 1).ToString(CultureInfo.InvariantCulture);
        EventSteps.EndOpening();
    }

    /// <summary>Only one door at a time asks to be touched.</summary>
    private void Invite()
    {
        var next = Rewards.FirstOrDefault(door => door.ActiveBackground.IsSwitchedOn);
        foreach (var door in Rewards)
        {
            door.ActiveBackground.FindInChildren<ClipPlayer>()?.Enabled = door == next;
            door.ActiveBackground.FindInChildren<Reminder>()?.Enabled = door == next;
        }
    }

    /// <summary>Activities that make things get the state of the library that leads to them, or else that of this map.</summary>
    private static SaveFile WishesFor(LockerDay day) => day.ActivityInfoLocation.Length > 0
        ? Managers.LocationManager.GetLocationStateSave(day.ActivityInfoLocation)
        : Managers.LocationManager.GetCurrentLocationStateSave();

    private void ShowCreations()
    {
        PixelContent.Setup();
        FreeDrawContent.Setup();
        ColoringContent.Setup();
        GardeningContent.Setup();
        SelfieContent.Setup();
        Run(MoldContent.Setup(this));
    }

    private void PlayIntroAudio(bool isActive, bool allActive) => Tween.Wait(3, () =>
    {
        var memory = App.Current.Get<Memory>();
        if (!isActive)
        {
            PlayVO("LockerRockerAttentionStudents");
        }
        else if (allActive && !memory.PlayedLastDay)
        {
            memory.PlayedLastDay = true;
            PlayVO("LockerRockerTodayLastDay");
        }
        else
        {
            PlayVO("LockerRockerWelcomeStudents");
        }
    }, "delay");

    private void EndLaunch(bool success)
    {
        _isLeaving = false;
        if (success)
        {
            Managers.DialogManager.Remove(OwnName);
            Managers.DialogManager.Remove(Callout);
            return;
        }

        // The child has stayed, as when it was asked for a pet and chose none.
        Managers.LocationManager.ForgetWishes();
        Managers.EventManager.ForgetLaunch();
        Managers.LocationManager.GetCurrentLocationStateSave().SetString(EventManager.StateRecord, EventManager.LaunchDialog, "");
    }

    /// <summary>What holds until the program ends.</summary>
    private sealed class Memory
    {
        public bool PlayedLastDay { get; set; }
    }
}
