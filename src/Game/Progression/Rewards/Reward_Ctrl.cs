namespace Pelmora.Progression.Rewards;

/// <summary>
/// The reveal: a chest lands, the child opens it, and the prize rises, is named and flies to the tab of its section. It only
/// shows what the child has been given already, so it may be cut short at any moment.
/// </summary>
public sealed partial class Reward_Ctrl : DialogController
{
    private const string ChestTag = "chest";
    private const string HoverTag = "hover";
    private const string ZoomTag = "ZoomZoom";
    private const string ZoomWaitTag = "WaitToZoom";

    private readonly EnumStates<RewardState> _state = new("RewardState");
    private readonly List<Reward> _rewardQueue = [];
    private readonly List<BaseReward> _displays = [];
    private readonly RewardVoice _voice = new();
    private Reward? _currentReward;
    private RewardTypeAction? _action;
    private bool _tryButtonPressed;
    private bool _isWorldChest;
    private bool _isClearing;
    private bool _hasMeterTakenOver;

    private enum RewardState
    {
        Animating,
        AnimatingBlocked,
        ChestReady,
        RewardReady,
    }

    public required Node TryItContainer { get; set; }

    /// <summary>Shows where the button leads.</summary>
    public required Image TryItPicture { get; set; }
    public required Node RewardBackground { get; set; }
    public required Node RewardRemoval { get; set; }

    /// <summary>A <see cref="BaseReward"/> for each kind of prize.</summary>
    public IReadOnlyList<Template> RewardPrefabs { get; set; } = [];
    public required RewardRow Row { get; set; }
    public required Node NextButtonContainer { get; set; }

    /// <summary>The chest has come up on the fishing rod.</summary>
    public bool IsFishingChest { get; private set; }

    public void SetData(IReadOnlyList<Reward> rewards, bool worldChest, bool fishingChest)
    {
        (_isWorldChest, IsFishingChest) = (worldChest, fishingChest);
        (WorldChest.IsSwitchedOn, StandardChest.IsSwitchedOn) = (worldChest, !worldChest);
        TryItContainer.IsSwitchedOn = Row.Node.IsSwitchedOn = false;
        NextButtonContainer.IsSwitchedOn = rewards.Count > 1;
        _displays.AddRange(RewardPrefabs.Select(prefab => prefab.Spawn(DisplayHolder).Get<BaseReward>()));
        _rewardQueue.AddRange(rewards);
        if (rewards.Count > 1)
            SetUpManyRewards();
        else if (rewards.Count == 1)
            ReceiveNextReward();
    }

    /// <summary>Goes to where the prize can be used.</summary>
    public void TryItOut()
    {
        if (_action is not { } action || _tryButtonPressed || !IsActive)
            return;
        _tryButtonPressed = true;
        Managers.RewardManager.SetTryItOut(true);
        KillTweens();
        _voice.Stop();
        EggRemove();

        // The library opens at the page that was won.
        if (_currentReward is { Type: InvType.Page or InvType.GlowArt or InvType.PixelArt } page)
            Managers.LocationManager.SetDestinationData(DestinationKey.SelectedPageOverride, page.Id);
        // The row of clothes opens at the prize, too, as others in it may be new.
        if (_currentReward is { Type: InvType.AccessoryUI } clothes)
            Managers.LocationManager.SetDestinationData(DestinationKey.SelectorData, clothes.Id);
        if (_currentReward is { Type: InvType.Sticker })
            Managers.LocationManager.SetDestinationData(DestinationKey.DefaultTool, nameof(ToolType.Sticker));
        Managers.LocationManager.GoTo(action.Location);

        // A location that is being left already has passed the moment at which reveals are taken away.
        Managers.DialogManager.Remove(Name);
    }

    public void OnNextButtonClicked()
    {
        Log.Message("Next Button Clicked.");
        switch (_state.CurrentState)
        {
            case RewardState.RewardReady:
                Log.Message("Normal Advance");
                if (_rewardQueue.Count == 1)
                    OpenQuickNav();
                else
                    EggRemove();
                break;
            case RewardState.Animating when _rewardQueue.Count > 0 && !_isClearing:
                Log.Message("QuickChange");
                QuickChange();
                break;
            case RewardState.AnimatingBlocked:
                Log.Message("Ignore This Touch...");
                break;
        }
    }

    protected override void OnInitialize()
    {
        RewardRemoval.IsSwitchedOn = EggCelebration.IsSwitchedOn = ChestClickable.IsSwitchedOn =
            EggContainer.IsSwitchedOn = false;
        _state.CreateStates(EnumUtils.GetEnumArray<RewardState>());
        _state.Begin(RewardState.Animating);
    }

    protected override void OnEnter()
    {
        Entered();
        this.CoverWorld(toggleAudio: false);
        Log.Message("Begin Reward Sequence");
        // It is the meter's own chest that flies.
        if (!_isWorldChest)
            RewardManager.Meter?.ChestContainer.IsSwitchedOn = false;
        FlyIn();
    }

    protected override void OnExit()
    {
        Log.Message("Exiting Reward Fill Dialog after reward.");
        GiveBackQuickNav();
        _rewardQueue.Clear();
        Exited();
    }

    protected override void OnTerminate()
    {
        _quickNav?.EnableTouch(true);
        if (!_isWorldChest && !_hasMeterTakenOver)
            Managers.RewardManager.EndRewardAtOnce();
    }

    private void KillTweens() => Tween.Kill(ChestTag, HoverTag, ZoomTag, ZoomWaitTag, "quickNavWait");

    private void SetUpManyRewards()
    {
        SetNextRewardData(_rewardQueue[0]);
        Row.SetUp(_rewardQueue, MakeDisplay);
    }

    private void ReceiveNextReward()
    {
        SetNextRewardData(_rewardQueue[0]);
        _rewardQueue.RemoveAt(0);
    }

    private void SetNextRewardData(Reward reward)
    {
        var display = _displays.Find(display => display.Type == reward.Type);
        _displays.ForEach(other => other.Node.IsSwitchedOn = other == display);
        display?.RewardSprite = reward.Icon;
        _currentReward = reward;
        _action = Managers.RewardManager.GetActionForReward(reward.Type);
        TryItPicture.Picture = display?.PlacePicture ?? TryItPicture.Picture;
    }

    private BaseReward? MakeDisplay(Reward reward, Node parent)
    {
        var display = RewardPrefabs.ElementAtOrDefault(_displays.FindIndex(display => display.Type == reward.Type))?.Spawn(parent)
            .Get<BaseReward>();
        display?.RewardSprite = reward.Icon;
        return display;
    }

    /// <summary>Clears the stage, and hands back to the meter if the chest was its.</summary>
    private void EggRemove()
    {
        if (!IsActive || _isClearing)
            return;
        _isClearing = true;
        _state.SetState(RewardState.Animating);
        // The place may have shown its meter meanwhile, if the child was on its way there.
        if (!_isWorldChest)
            RewardManager.Meter?.HideMeter();
        Managers.DialogManager.Remove(SectionMenu);
        KillTweens();
        foreach (var node in new[] { ChestLight, EggContainer, EggCelebration, RewardBackground, Row.Node, TryItContainer })
            node.IsSwitchedOn = false;
        RewardRemoval.IsSwitchedOn = true;
        Tween.ScaleTo(ChestContainer, 0, 0.35f, EaseType.EaseInBack, () => ChestContainer.IsSwitchedOn = false);
        Tween.UIMoveBy(NextButtonContainer, new(0, -NextButtonRise), 0.4f, EaseType.EaseInBack);
        Tween.Wait(1, () =>
        {
            _hasMeterTakenOver = !_isWorldChest && RewardManager.Meter is { IsActive: true };
            if (_hasMeterTakenOver)
                RewardManager.Meter!.Reset();
            else
                Managers.DialogManager.Remove(Name);
        }, "quickNavWait");
    }
}
