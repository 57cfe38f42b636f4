namespace Pelmora.Progression.Events.RaredIvera;

/// <summary>
/// The cloakroom of an event: each day has a task, and what comes of it moves into the locker when the child is back. When all is
/// there, the child gets the event's sticker.
/// </summary>
public sealed partial class RaredIveraLocation : LocationController
{
    public const string EventId = "RaredIvera2023";

    /// <summary>In the misc record: the room has welcomed the child.</summary>
    private const string Welcomed = "RaredIvera2023FTUE1";
    private const int SmoothEdges = 4;

    /// <summary>They would cover the room.</summary>
    private static readonly string[] DialogsOfMaps =
        ["NavigationDialog", "WorldQuickNavDialog", "PetSelectionDialog", "CraftableSelectionDialog"];

    private int _antiAliasingSettings;
    private EventInformation? _eventInfo;
    private int _currentTaskIndex = -1;
    private bool _allTaskComplete = true;

    // What these days have brought. Of backpack, pizza and bottle it is the part that answers a touch; their looks come and stay
    // by animation.
    public required Node BackpackCraftable { get; set; }
    public required Node ShoeCraftable { get; set; }
    public required Node Pizza { get; set; }
    public required RaredIveraLocker Locker { get; set; }
    public required RaredIveraBottle Bottle { get; set; }
    public required RaredIveraLunchBox LunchBox { get; set; }
    public required RaredIveraLaptop Laptop { get; set; }

    /// <summary>In the order of the days.</summary>
    public required IReadOnlyList<RaredIveraButton> DayButtons { get; set; }
    public required Node RewardSticker { get; set; }
    public required FX_LockerReveal FxLocker { get; set; }

    public override string Parent => "World";
    public override bool BeginsJourneys => true;
    public override bool ShowBars => false;
    public override IReadOnlyList<string> SoundBundles => ["audio/events/raredivera", "audio/pets", "audio/learning"];

    /// <summary>The event takes place and has begun.</summary>
    public bool FirstTaskAvailable { get; private set; }

    /// <summary>A day has begun whose task is still to be done.</summary>
    public bool HasTask => _currentTaskIndex >= 0;

    private IReadOnlyList<EventRewards> Rewards => _eventInfo?.EventRewards ?? [];

    protected override void Initialize()
    {
        Listen(Managers.InputManager.Taps, OnTap);
        Array.ForEach(DialogsOfMaps, name => Managers.DialogManager.Remove(name));
        _eventInfo = Managers.EventManager.Events.FirstOrDefault(one => one.Id == EventId);
        FirstTaskAvailable = Rewards is [var first, ..] && first.Date.IsCurrent;
        SetUpButtons();
        SmoothenEdges();
        if (!string.IsNullOrEmpty(SaveUtil.Misc.DataSet.GetValue(Welcomed)))
        {
            FxLocker.SetAnimatorTrigger("LunchBox", FX_LockerReveal.Stay);
            FxLocker.SetAnimatorTrigger("Poloroid", FX_LockerReveal.Stay);
            FxLocker.SetAnimatorTrigger("Laptop", FX_LockerReveal.Stay);
        }

        base.Initialize();
    }

    /// <summary>The sounds stay when the child leaves: the last words of a task are still heard on the way to it.</summary>
    protected override IEnumerator<Step> InitializeAsync()
    {
        foreach (var bundle in SoundBundles)
            yield return Step.Through(Managers.SoundManager.LoadAudioBundle(bundle));
        yield return Step.After(Run(Managers.Inventory.LoadType(InvType.Color)));
        if (FirstTaskAvailable)
            yield break;
        FxLocker.ExteriorFXPlay();
        this.PlayOwnSound("RaredIvera_LockerIntroAmbience");
    }

    protected override void Enter()
    {
        RewardSticker.IsSwitchedOn = false;
        var isFirstVisit = string.IsNullOrEmpty(SaveUtil.Misc.DataSet.GetValue(Welcomed));
        if (isFirstVisit && FirstTaskAvailable)
        {
            PlaySoundQueued("RaredIvera_FTUE1");
            Remember(Welcomed, "TRUE");
            FxLocker.ExteriorFXPlay();
        }

        foreach (var day in Rewards)
            ShowKeepsake(day, isFirstVisit);
        Run(ShowRewards(0, IsFinaleDue()));
        Entered();
    }

    protected override void Exit(bool back)
    {
        // A machine that has turned out to be slow meanwhile keeps what it can bear.
        Renderer.Current.Samples = Math.Min(Renderer.Current.Samples, _antiAliasingSettings);
        Exited();
    }

    /// <summary>Keeps a text for good.</summary>
    internal static void Remember(string key, string value)
    {
        SaveUtil.Misc.DataSet.SetValue(key, value);
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Misc, force: true);
    }

    private static bool IsEarned(string key) => SaveUtil.Events.EarnedRewardIDs.Contains(key);
    private static bool IsUnawarded(string key) => SaveUtil.Events.UnawardedRewardIDs.Contains(key);

    private void OnTap(Vector2 position)
    {
        if (SceneCamera is { } camera && PhysicsWorld.Current.Ray(camera.ScreenRay(position)) is { } hit)
            hit.Collider.Node.FindInParents<Touchable>()?.Touch(position, hit.Point);
    }

    private void SetUpButtons()
    {
        for (var i = 0; i < DayButtons.Count; i++)
        {
            var state = RaredIveraButtonState.Available;
            if (_eventInfo != null)
            {
                var day = i < Rewards.Count ? Rewards[i] : null;
                state = day is not { Date.IsCurrent: true } ? RaredIveraButtonState.Locked
                    : day.IsComplete(EventId) ? RaredIveraButtonState.Complete
                    : RaredIveraButtonState.Available;
                _allTaskComplete &= state == RaredIveraButtonState.Complete;
                if (state == RaredIveraButtonState.Available && _currentTaskIndex < 0)
                    _currentTaskIndex = i;
            }

            DayButtons[i].Initialize(new() { DayNumber = i + 1, State = state }, this);
            DayButtons[i].Invitation.IsSwitchedOn = i == _currentTaskIndex;
        }
    }

    private void SmoothenEdges()
    {
        var renderer = Renderer.Current;
        _antiAliasingSettings = renderer.Samples;
        // Where the processor draws, each sample costs as much as the whole picture.
        if (renderer.Quality == PictureQuality.Full)
            renderer.Samples = SmoothEdges;
    }

    /// <summary>What the child has earned and seen stands in its place; what is still to be revealed comes later.</summary>
    private void ShowKeepsake(EventRewards day, bool isFirstVisit)
    {
        var (isNew, isEarned, hasBegun) = (IsUnawarded(day.KeyIn(EventId)), IsEarned(day.KeyIn(EventId)), day.Date.IsCurrent);
        var (thing, isShown, stays) = day.Id switch
        {
            "Shoe" => (ShoeCraftable, isEarned && hasBegun && !isNew, true),
            "Pizza" => (Pizza, isEarned && hasBegun && !isNew, true),
            "Backpack" => (BackpackCraftable, isEarned && hasBegun && !isNew, true),
            "Bottle" => (Bottle.Node, hasBegun && !isNew, true),
            "Laptop" => (Laptop.Node, !isNew, !isFirstVisit),
            "LunchBox" => (LunchBox.Node, !isNew, !isFirstVisit),
            _ => (null, false, false),
        };
        thing?.IsSwitchedOn = isShown;
        if (isShown && stays)
            FxLocker.SetAnimatorTrigger(day.Id, FX_LockerReveal.Stay);
    }
}
