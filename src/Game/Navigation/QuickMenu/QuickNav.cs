/*
 * Builds the menu from TabData and fills its grid with the activities of the chosen section.
 * Initialize spawns the tabs and selects the first; a tab reports its choice through
 * SetTabSelected, which starts FillTab to replace the buttons. A pressed button hands its activity
 * to OnPressStationButton, which launches it and closes the menu unless the launch is refused.
 * ButtonPressed is the lock that menu, tabs and buttons share during a press.
 */
using Pelmora.Engine.Interface.Layouts;

namespace Pelmora.Navigation.QuickMenu;

/// <summary>The menu of the world: a tab for each section, and on each a button for every activity of it.</summary>
public sealed partial class QuickNav : DialogController, IQuickNav, IWorldQuickNav
{
    private const float TabHeight = 300;
    private const float Gap = 100;
    private const float LargestStation = 1.3f;

    /// <summary>From one button to the next.</summary>
    private static readonly Vector2 LongestStep = new(560, 460);

    private readonly List<QuickNavTab> _tabs = [];
    private QuickNavTab? _selectedTab;
    private FrameTask? _tabFill;
    /// <summary>
    /// The cell size as first read. FitGrid overwrites the grid's own value, so reading that again
    /// would let the cells grow from one fit to the next.
    /// </summary>
    private Vector2? _cellSize;

    public required IReadOnlyList<QuickNavMenuData> TabData { get; set; }
    public required Template TabPrefab { get; set; }
    public required Template StationPrefab { get; set; }
    public required GradientEffect PanelFace { get; set; }
    public required Node TabsContainer { get; set; }
    public required Node StationContainer { get; set; }
    public required Column TabsLayoutGroup { get; set; }
    public required Grid GridLayoutGroup { get; set; }
    public required CanvasGroup CanvasGroup { get; set; }

    public bool OpenOnEnter { get; set; }
    public bool ButtonPressed { get; set; }

    public void Initialize()
    {
        (Node.IsSwitchedOn, ButtonsActive, MenuBackground.IsSwitchedOn) = (true, true, false);
        Empty(TabsContainer);
        Empty(StationContainer);
        _tabs.Clear();
        foreach (var data in TabData)
        {
            _tabs.Add(TabPrefab.Spawn<QuickNavTab>(TabsContainer));
            _tabs[^1].Initialize(data, this);
        }

        // TabData must hold at least one tab, or this index throws. The call comes back through
        // SetTabSelected, so that LayOut below already finds a chosen tab.
        _tabs[0].SetSelected(true, updateMenu: true);
        LayOut();
        _restingPlace ??= (MenuBox.AnchorMin, MenuBox.AnchorMax, MenuBox.Place);
        Overlay.Node.IsSwitchedOn = MenuContainer.IsSwitchedOn = CloseButton.IsSwitchedOn = false;
        SlideButton(open: true);
    }

    public void SetTabSelected(QuickNavTab tab)
    {
        if (tab == _selectedTab || ButtonPressed)
            return;
        // With updateMenu true the chosen tab would call this method again, without end, as
        // _selectedTab is not yet changed.
        _tabs.ForEach(other => other.SetSelected(other == tab, updateMenu: false));
        PanelFace.EffectGradient = tab.MenuData.PanelColors;
        // A fill still under way would go on to initialise buttons that the new one destroys.
        _tabFill?.Stop();
        _tabFill = Run(FillTab(tab.MenuData));
        _selectedTab = tab;
    }

    public void OnPressStationButton(QuickNavButtonData data, bool animate)
    {
        var location = ActivitySelector.GetLocationFromActivity(data.ActivityType);
        if (location.Length == 0 || StationPress.LacksEgg(data.ActivityType))
            return;
        StationPress.EmptyBoat(data.ActivityType);
        Managers.AnalyticsManager.LogEvent("QUICK_NAV", new() { ["location"] = location }, AnalyticsFlags.ALL);
        // The callback sets isRefused, which is read right after the launch, so a refusal counts
        // only if it is reported before LaunchActivity returns.
        var (launcher, isRefused) = (Managers.ActivityLauncher, false);
        launcher.LaunchActivity(new(launcher.ActivityMap.GetActivityType(data.ActivityType))
        {
            Source = "quick_nav",
            DestinationData = { [DestinationKey.SelectorData] = data.ActivityDestinationData },
            LocationChangeCallback = success => isRefused = !success,
        });

        // The child stays where it is, and can choose something else.
        if (isRefused)
            return;
        // The pet picker passes animate as false, since PickPet closes the menu itself.
        if (animate && !ButtonPressed)
            AnimateMenuWithIcon(open: false, restore: true);
        SlideButton(open: false);
    }

    public GameSection SectionOf(PetActivityType activity) =>
        TabData.FirstOrDefault(tab => tab.Stations.Any(station => station.ActivityType == activity))?.GameSection
        ?? GameSection.NONE;

    public Vector3 GetRewardViewPortPoint(GameSection section) => RewardPoint.Of(TabOf(section)?.NewContentPosition);

    public void GiveNewReward(GameSection section)
    {
        TabOf(section)?.AnimateNewContentBadge();
        AnimateTabsOnly(open: false, delay: 1);
    }

    public void EnableTouch(bool isOn) => CanvasGroup.IsInteractable = isOn;

    public void ShowPetSelection() => Attention.OnArrival(() =>
    {
        if (ButtonsActive && !Attention.IsOpening)
            WorldEnvironment.S_World_Environment?.ShowPetSelection();
    });

    public void LogOpen() => Managers.AnalyticsManager.LogEvent("UI_Open", new() { ["name"] = "QuickNav" }, AnalyticsFlags.ALL);

    protected override void OnStart()
    {
        Listen(App.Current.Get<Screen>().Resized, LayOut);
        // Whoever shows it may have initialised it in the same frame.
        if (_tabs.Count == 0)
            Node.IsSwitchedOn = false;
    }

    private static void Empty(Node container)
    {
        foreach (var child in container.Children.ToArray())
            child.Destroy();
    }

    private QuickNavTab? TabOf(GameSection section) => _tabs.Find(tab => tab.MenuData.GameSection == section);

    private void LayOut()
    {
        var screen = App.Current.Get<Screen>();
        // Shares out the height that the tabs leave: 1800 with five tabs gives (1800 - 1500) / 5 =
        // 60. With less than 1500 the spacing turns negative and the tabs overlap.
        TabsLayoutGroup.Spacing = (screen.Size.Y - TabData.Count * TabHeight) / TabData.Count;
        // 0 at an aspect of 1.333 and 1 from about 2.165 on. The two gaps below add up to 100: a
        // narrow screen puts it all between the rows, a wide one between the columns.
        var wideness = Math.Clamp((screen.Aspect - 1.333f) / 0.83233f, 0, 1);
        GridLayoutGroup.Spacing = new(Gap * wideness, Gap * (1 - wideness));
        if (_selectedTab != null)
            FitGrid(_selectedTab.MenuData.Stations.Count(station => station.IsListed));
    }

    /// <summary>In two rows or in three, whichever lets the buttons be larger. They move apart where room is left.</summary>
    private void FitGrid(int stations)
    {
        var grid = GridLayoutGroup;
        var cell = _cellSize ??= grid.CellSize;
        // Seven stations take 4 columns in two rows, or 3 in three. For a box of 2000 by 1000,
        // cells of 400 and gaps of 50, two rows fit at 1.14 and three at 0.77, so two are taken. A
        // tie also goes to two.
        var rows = ScaleFor(2) >= ScaleFor(3) ? 2 : 3;
        var (columns, scale) = (ColumnsFor(rows), ScaleFor(rows));
        // The container gets scaled, so its room in grid units is its size divided by the scale;
        // one gap is added since n cells have n - 1 gaps. In the same example the step is 450 by
        // 462.5, cut to 460, and the cells become 400 by 410.
        var step = (StationContainer.UseBox().Size / scale + grid.Spacing) / new Vector2(columns, rows);
        grid.CellSize = Vector2.Max(cell, Vector2.Min(step, LongestStep) - grid.Spacing);
        (grid.Columns, StationContainer.LocalScale) = (columns, new(scale));

        // Rounds up; the 1 keeps the width in ScaleFor above zero for a tab without stations.
        int ColumnsFor(int rows) => Math.Max(1, (stations + rows - 1) / rows);

        float ScaleFor(int rows)
        {
            var fit = StationContainer.UseBox().Size
                / (new Vector2(ColumnsFor(rows), rows) * (cell + grid.Spacing) - grid.Spacing);
            return MathF.Min(LargestStation, MathF.Min(fit.X, fit.Y));
        }
    }

    private IEnumerator<Step> FillTab(QuickNavMenuData tab)
    {
        Empty(StationContainer);
        var stations = tab.Stations.Where(station => station.IsListed).ToList();
        FitGrid(stations.Count);
        // All have their places before the first one shows, so that none moves away from under a finger.
        var buttons = stations.ConvertAll(_ => StationPrefab.Spawn<QuickNavButton>(StationContainer));
        buttons.ForEach(button => button.Node.LocalScale = Vector3.Zero);
        foreach (var (button, station) in buttons.Zip(stations))
        {
            button.Node.LocalScale = Vector3.One;
            button.Initialize(station, this);
            yield return Step.Seconds(0.04f);
        }
    }
}
