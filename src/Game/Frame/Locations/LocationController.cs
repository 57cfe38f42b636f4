using Pelmora.Engine.Platform;

namespace Pelmora.Frame.Locations;

/// <summary>Told how a change of location, an entry or an exit has ended.</summary>
public delegate void LocationChangeCallback(bool success);

public enum LocationState
{
    Inactive,
    Entering,
    Active,
    Exiting,
    Loading,
}

/// <summary>
/// The base of every screen, on a node of its scene. A location loads what it needs in <see cref="InitializeAsync"/>;
/// <see cref="Enter"/> ends with <see cref="Entered"/>, <see cref="Exit"/> with <see cref="Exited"/>.
/// </summary>
public abstract class LocationController : Component, ILoadsSounds
{
    /// <summary>A parent of this name says that there is no way back.</summary>
    public const string Root = "Root";

    private readonly EnumStates<LocationState> _state = new("LocationState");
    private readonly List<LocationChangeCallback> _enteredActions = [];
    private readonly List<LocationChangeCallback> _exitedActions = [];
    private bool _travelingBack;
    private double _beganAt;
    private bool _hasContent;

    protected LocationController()
    {
        _state.CreateStates(EnumUtils.GetEnumArray<LocationState>());
        _state.GetState(LocationState.Entering).OnEnter = BaseEnter;
        _state.GetState(LocationState.Exiting).OnEnter = BaseExit;
        _state.Begin(LocationState.Inactive);
    }

    public bool DisableNavigation { get; set; }
    public NavigationButtonType NavigationStyle { get; set; }

    /// <summary>Unknown leaves the music as it is, None stops it.</summary>
    public MusicId MusicId { get; set; }
    public bool MusicFadeOnExit { get; set; }
    public bool ShowRewardMeter { get; set; }
    public bool ShowQuickNav { get; set; }

    /// <summary>News and prizes may be shown here when the location has loaded.</summary>
    public bool EnableAlerts { get; set; }
    public bool WaitForTheme { get; set; }
    public Camera? SceneCamera { get; set; }

    /// <summary>Where back leads instead of <see cref="Parent"/>.</summary>
    [NamesLocation] public string BackLocationOverride { get; set; } = "";

    /// <summary>Nobody is to leave just now, as while something shows itself.</summary>
    public bool HidesWayBack
    {
        get;
        set
        {
            field = value;
            Managers.LocationManager.ShowOrHideWayBack();
        }
    }

    /// <summary>Runs in place of going back.</summary>
    public Action? BackOverride { get; set; }

    public string Name => Node.Scene.Name;

    /// <summary>What the location before has left for this one.</summary>
    public SaveFile LocationStateInfo { get; private set; } = new();

    /// <summary>For how long the child has been here, loading included.</summary>
    protected float SecondsHere => (float)(Clock.Seconds - _beganAt);

    internal bool IsInitComplete { get; private set; }

    /// <summary>Everything has been freed, and the scene may be unloaded.</summary>
    public bool Terminated { get; set; }

    public bool IsInactive => _state.Is(LocationState.Inactive);
    public bool IsActive => _state.Is(LocationState.Active);
    public bool IsExiting => _state.Is(LocationState.Exiting);

    /// <summary>Children set out from here and come back here. What the last journey was for is forgotten then.</summary>
    public virtual bool BeginsJourneys => false;

    /// <summary>Very wide windows get bars at their sides.</summary>
    public virtual bool ShowBars => true;

    /// <summary>A screen of the start, on which there is nothing to play yet.</summary>
    public virtual bool OnlyWaits => false;

    /// <summary>The bundles of sounds that it loads, beside those that are loaded everywhere.</summary>
    [NamesSoundBundle] public virtual IReadOnlyList<string> SoundBundles => [];

    /// <summary>What the inventory holds while the child is here. A pet needs <see cref="InvType.PetPart"/>.</summary>
    protected virtual IReadOnlyList<InvType> ItemKinds => [];

    /// <summary>The location that back leads to.</summary>
    public abstract string Parent { get; }
    public virtual string CreativeId => "";
    public virtual string LocationName => Name;

    /// <summary>True when the location has answered the wish to go back itself.</summary>
    public virtual bool GoBackOverride()
    {
        // Read first: a dialog that closes in this call sets the override back.
        var goBack = BackOverride;
        goBack?.Invoke();
        return goBack != null;
    }

    /// <summary>Tells whether somebody else may lead the child away. Where it would lose something, it is asked first.</summary>
    public virtual void AskToLeave(Action<bool> answer) => answer(true);

    /// <summary>Going back only does this, such as closing what is open.</summary>
    public Hold TakeWayBack(Action goBack)
    {
        var before = BackOverride;
        BackOverride = goBack;
        return new(() =>
        {
            if (BackOverride == goBack)
                BackOverride = before;
        });
    }

    /// <summary>Begins to get ready; an override ends, now or later, with <see cref="InitComplete"/>.</summary>
    protected virtual void Initialize()
    {
        Run(GetReady());

        IEnumerator<Step> GetReady()
        {
            yield return Step.Through(InitializeAsync());
            InitComplete();
        }
    }

    /// <summary>Loads what the location needs before it can be entered.</summary>
    protected virtual IEnumerator<Step> InitializeAsync()
    {
        yield break;
    }

    /// <summary>
    /// Loads the <see cref="ItemKinds"/> and the <see cref="SoundBundles"/> side by side. They are given back at the end.
    /// </summary>
    protected IEnumerator<Step> LoadContent()
    {
        _hasContent = true;
        yield return Step.AfterAll(
        [
            .. ItemKinds.Select(kind => Run(Managers.Inventory.LoadType(kind))),
            .. SoundBundles.Select(bundle => Run(Managers.SoundManager.LoadAudioBundle(bundle))),
        ]);
    }

    protected virtual void Enter() => Entered();
    protected virtual void Exit(bool back) => Exited();

    /// <summary>
    /// Keeps what the child has made so far: it leaves, or the window is being closed in the middle of it. What is kept later on
    /// the way out, such as a portrait, is kept here only while <see cref="Lifecycle.IsClosing"/>.
    /// </summary>
    protected virtual void KeepUnfinished() { }

    /// <summary>Frees what was loaded; an override that needs time calls this one when it is done.</summary>
    public virtual void Terminate()
    {
        Terminated = true;
        if (_hasContent)
            UnloadContent();
        Managers.OnboardingManager.Stop();
        Managers.SoundManager.StopAllStopSoundSequences();
    }

    /// <summary>
    /// Called when the child leaves for another location. What is written here comes with <see cref="LocationStateInfo"/> when
    /// the child is back from there.
    /// </summary>
    public virtual void SaveReturnData(SaveFile saveTo, string returnFrom) { }

    /// <summary>Hands the location what was left for it; an empty store when there is nothing.</summary>
    public void SetSaveData(SaveFile? save) => LocationStateInfo = save ?? new();

    /// <summary>To be called when the location has all that it needs to be entered.</summary>
    protected void InitComplete() => IsInitComplete = true;

    protected void Entered(bool success = true)
    {
        if (ShowRewardMeter && Managers.Game.ShowMeter)
            Managers.DialogManager.ShowAsync("RewardFillDialog", "Perspective");
        _state.SetState(LocationState.Active);
        TellAll(_enteredActions, success);
    }

    protected virtual void Exited(bool success = true)
    {
        _state.SetState(LocationState.Inactive);
        TellAll(_exitedActions, success);
    }

    protected SaveField GetDestinationDataField(DestinationKey key) => LocationStateInfo.GetField(SaveFile.Destination, key.Name);

    /// <summary>True when another activity wants to know what was made.</summary>
    public bool KeepIdForOthers(string id)
    {
        if (LocationStateInfo.Take(DestinationKey.MiscSaveTo) is not { Length: > 0 } key)
            return false;
        SaveUtil.Misc.DataSet.SetValue(key, id);
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Misc, force: true);
        return true;
    }

    /// <summary>Asks the location to leave; one that is still coming leaves as soon as it has entered.</summary>
    internal void LeaveLocation(bool goingBack, LocationChangeCallback onComplete)
    {
        if (IsInactive)
        {
            onComplete(true);
        }
        else if (IsActive || IsExiting)
        {
            _exitedActions.Add(onComplete);
            if (IsExiting)
                return;
            _travelingBack = goingBack;
            _state.SetState(LocationState.Exiting);
        }
        else
        {
            _enteredActions.Add(_ => LeaveLocation(goingBack, onComplete));
        }
    }

    /// <summary>The location manager has loaded the scene.</summary>
    internal void Begin(SaveFile received)
    {
        _beganAt = Clock.Seconds;
        SetSaveData(received);
        foreach (var camera in Node.Scene.Roots.SelectMany(root => root.FindAll<Camera>()))
            camera.LayerMask = camera.LayerMask & ~GameLayers.InterfaceMask | 1 << GameLayers.SpaceObjects;
        _state.SetState(LocationState.Loading);
        Initialize();

        if (Managers.SaveManager.SaveFile is not { } save)
            return;
        save.Misc.DataSet.SetValue(LocationName, "seen");
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Misc, force: true);
    }

    /// <summary>Enters once, however often the location says that it is ready.</summary>
    internal void BeginEntering()
    {
        if (_state.Is(LocationState.Loading))
            _state.SetState(LocationState.Entering);
    }

    // For classes that stand between this one and the screens, which override Enter and Exit without calling their base.
    private protected virtual void BeforeEnter() { }
    private protected virtual void BeforeExit() { }

    private void BaseEnter()
    {
        _travelingBack = false;
        if (MusicId != MusicId.Unknown)
            Managers.MusicManager.PlayMusic(MusicId, MusicManager.DefaultFadeTime);

        if (LocationStateInfo.Take(DestinationKey.BackOverride) is { Length: > 0 } wayBack)
            BackLocationOverride = wayBack;

        Run(Dress());
        Listen(Lifecycle.Current.Closing, () =>
        {
            // A location that has been left has already kept its work.
            if (IsActive)
                KeepUnfinished();
        });
        BeforeEnter();
        Enter();
    }

    private void BaseExit()
    {
        if (MusicFadeOnExit && MusicId != MusicId.Unknown)
            Managers.MusicManager.StopMusic(MusicManager.DefaultFadeTime / 2);
        Managers.DialogManager.Hide("RewardFillDialog");
        Managers.DialogManager.GetActiveDialog<SessionCountdown_Ctrl>("SessionCountdownDialog")?.HideCount();
        KeepUnfinished();
        BeforeExit();
        Exit(_travelingBack);
    }

    private void UnloadContent()
    {
        foreach (var kind in ItemKinds)
            Managers.Inventory.UnloadType(kind);
        foreach (var bundle in SoundBundles)
            Managers.SoundManager.UnloadAudioBundle(bundle);
        // What pets have worn here stays loaded until this call.
        Managers.PetBuilder.UnloadAccessories();
    }

    /// <summary>Adds what the season brings to this location.</summary>
    private IEnumerator<Step> Dress()
    {
        if (WaitForTheme)
            yield return Step.Until(() => Managers.ThemeManager.CurrentTheme != null);
        if (Managers.ThemeManager.GetDressingForCurrentLocation() is { } dressing)
            dressing.Spawn(Node).Position = Vector3.Zero;
    }

    private static void TellAll(List<LocationChangeCallback> actions, bool success)
    {
        var told = actions.ToArray();
        actions.Clear();
        foreach (var action in told)
            action(success);
    }
}
