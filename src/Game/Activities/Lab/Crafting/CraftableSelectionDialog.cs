/*
 * Shows a scrolling row of buildable things over the world and launches the activity of the one
 * that is pressed. OnInitialize fills the row, starts the fade and then allows touch; a press
 * comes back through OnPressStationButton, which launches and then closes. Closing by any route
 * ends in AnimateOut, which runs once and removes the dialog after its animations. Touch is
 * switched off while a press is handled, and Close does nothing during that time.
 */
namespace Pelmora.Activities.Lab.Crafting;

/// <summary>The choice of what to build, over the world.</summary>
public sealed class CraftableSelectionDialog : DialogController, IQuickNav
{
    private const float StationSpacing = 512;

    private bool _touchEnabled;
    /// <summary>
    /// Set by the first closing and not cleared afterwards, so one instance of the dialog can be
    /// closed only once.
    /// </summary>
    private bool _isAnimatingOut;
    private FrameTask? _fade;

    public required InfiniteScroll CraftableScroll { get; set; }

    /// <summary>Fades in over the world.</summary>
    public required Image OverlayImage { get; set; }
    public required PopIn PopIn { get; set; }

    /// <summary>Widens the row for wide windows.</summary>
    public required AspectScaler AspectScaler { get; set; }

    /// <summary>Its stations are the things that can be built.</summary>
    public required QuickNavMenuData MenuData { get; set; }

    public bool OpenOnEnter { get; set; }
    public bool ButtonPressed { get; set; }

    /// <summary>
    /// A 16:9 camera (about 1.78) gives 4 slots, 4:3 gives 3 and 2.2 gives 5. Without a camera the
    /// aspect is null, both comparisons fail and the answer is 3.
    /// </summary>
    public static int NumberOfDefaultSlots => WorldEnvironment.S_Env_Camera?.Aspect switch
    {
        > 2.15f => 5,
        > 1.76f => 4,
        _ => 3,
    };

    public void Close()
    {
        if (_touchEnabled)
            AnimateOut();
    }

    public void AnimateMenu(bool open) => AnimateMenuWithIcon(open, restore: false);

    public void AnimateMenuWithIcon(bool open, bool restore)
    {
        if (!this.Exists())
            return;
        if (open)
            Fade(isIn: true, 0.35f);
        else
            AnimateOut();
    }

    public void OnPressStationButton(QuickNavButtonData data, bool animate)
    {
        var location = ActivitySelector.GetLocationFromActivity(data.ActivityType);
        // An activity without a location launches nothing and leaves the dialog open.
        if (location.Length == 0)
            return;
        Managers.AnalyticsManager.LogEvent("QUICK_NAV", new() { ["location"] = location }, AnalyticsFlags.ALL);
        var launcher = Managers.ActivityLauncher;
        launcher.LaunchActivity(new(launcher.ActivityMap.GetActivityType(data.ActivityType))
        {
            Source = "quick_nav",
            DestinationData = { [DestinationKey.SelectorData] = data.ActivityDestinationData },
        });
        AnimateOut();
    }

    /// <summary>
    /// One switch for two things: whether the row scrolls and whether Close is obeyed.
    /// </summary>
    public void EnableTouch(bool isOn) => _touchEnabled = CraftableScroll.ScrollingIsEnabled = isOn;
    public Vector3 GetRewardViewPortPoint(GameSection section) => Vector3.Zero;
    public void GiveNewReward(GameSection section) { }

    protected override void OnInitialize()
    {
        HideWayBack();
        this.CoverWorld(toggleAudio: false);
        CraftableScroll.FillToFit(Fill);
        Fade(isIn: true, 0.35f);
        EnableTouch(true);
    }

    private void Fill()
    {
        // The spacing has to be set before SetItems lays out the row. A scale of 1.25 gives 640.
        CraftableScroll.HorzSpacing = AspectScaler.ScaleAmount(App.Current.Get<Screen>().Aspect) * StationSpacing;
        var stations = MenuData.Stations.Where(station => station.IsListed)
            .Select(station => new QuickNavMenuDataWrapper(station, this)).ToArray();
        CraftableScroll.SetItems(stations, this, InvType.None, "CraftableDisplayModule");
    }

    private void AnimateOut()
    {
        // A launch and a call to AnimateMenu can both ask for closing; without this check PopAway
        // would run twice and remove the dialog twice.
        if (_isAnimatingOut)
            return;
        _isAnimatingOut = true;
        Run(PopAway());
    }

    private IEnumerator<Step> PopAway()
    {
        Fade(isIn: false, 0.25f);
        var pop = PopIn.Pop(reverse: true);
        // The fade runs alongside, but only the pop is waited for. The dialog is removed last
        // because these steps run on it.
        yield return Step.Until(() => !pop.Active);
        PopIn.Node.IsSwitchedOn = false;
        yield return Step.Seconds(0.1f);
        Managers.DialogManager.Remove("CraftableSelectionDialog");
    }

    private void Fade(bool isIn, float seconds)
    {
        var (from, to) = isIn ? (Color.Clear, Color.White) : (Color.White, Color.Clear);
        // An earlier fade has to stop first, or two tasks would write the overlay's colour in
        // turn.
        _fade?.Stop();
        _fade = Run(Gradually.Over(seconds, share => OverlayImage.Color = Color.Lerp(from, to, share)));
    }

    /// <summary>A station as an item of the row.</summary>
    public sealed class QuickNavMenuDataWrapper : BaseInventoryData
    {
        /// <summary>
        /// The Id is the same text that OnPressStationButton passes on as SelectorData, from which
        /// CraftingLocation chooses what to build.
        /// </summary>
        public QuickNavMenuDataWrapper(QuickNavButtonData data, CraftableSelectionDialog quickNav) =>
            (Data, QuickNav, Id) = (data, quickNav, data.ActivityDestinationData);

        public QuickNavButtonData Data { get; }
        public CraftableSelectionDialog QuickNav { get; }
    }
}
