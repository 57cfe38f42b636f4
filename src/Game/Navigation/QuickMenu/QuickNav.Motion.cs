/*
 * Moves the menu between three states: closed with its button showing, open with the panel over a
 * covered world, and tabs alone at the right edge for a prize. AnimateMenuWithIcon starts the
 * slides of button and panel side by side, and the panel's slide in turn starts the fade of the
 * overlay and the entry of the tabs. AnimateTabsOnly uses the same container with other anchors,
 * so the resting place has to be put back before the panel opens again. The holds on the world and
 * on the way back last across these slides and are ended when the state turns back.
 */
namespace Pelmora.Navigation.QuickMenu;

// How the button, the panel and the tabs come and go.
public sealed partial class QuickNav
{
    private const float ButtonSeconds = 0.3f;
    private const float ButtonAwayY = 300;
    private const float PanelSeconds = 0.65f;

    private (Vector2 AnchorMin, Vector2 AnchorMax, Vector2 Place)? _restingPlace;
    private FrameTask? _menuSlide;
    private FrameTask? _tabsSlide;
    /// <summary>
    /// Number of the latest button slide. If slide 1 is under way when slide 2 starts, the count is
    /// 2, so slide 1 no longer matches and leaves both the button and IsOpen alone.
    /// </summary>
    private int _buttonSlides;
    private Hold? _cover;
    private Hold? _hiddenWayBack;

    /// <summary>Holds the panel and the tabs.</summary>
    public required Node MenuContainer { get; set; }
    public required Node MenuBackground { get; set; }
    public required Node MenuButton { get; set; }
    public required Node CloseButton { get; set; }

    /// <summary>Covers the world.</summary>
    public required Image Overlay { get; set; }

    /// <summary>On while the overlay has faded in fully.</summary>
    public required Node FullCover { get; set; }
    public Curve MenuButtonCurve { get; set; } = Curve.EaseInOut;
    public Curve OverlayCurve { get; set; } = Curve.Linear;

    /// <summary>As long as its button is away.</summary>
    public bool IsOpen { get; private set; }
    /// <summary>
    /// Changes when the button starts to slide, whereas IsOpen changes when it arrives. While the
    /// button leaves its place, both are false.
    /// </summary>
    public bool ButtonsActive { get; private set; }

    private Box MenuBox => MenuContainer.UseBox();

    public void AnimateMenu(bool open)
    {
        if (open)
            Attention.OnArrival(Open);
        else if (!ButtonPressed)
            AnimateMenuWithIcon(open: false, restore: true);

        // The conditions are read when this runs, not when AnimateMenu was called.
        void Open()
        {
            // A sign that is saying its name is about to lead somewhere else.
            if (ButtonsActive && !Attention.IsOpening)
                AnimateMenuWithIcon(open: true, restore: true);
        }
    }

    public void AnimateMenuWithIcon(bool open, bool restore)
    {
        // A call during a panel slide is dropped, not queued, whichever way it wants to go.
        if (_menuSlide is { Running: true })
            return;
        if (open)
        {
            _tabsSlide?.Stop();
            if (_restingPlace is { } place)
                (MenuBox.AnchorMin, MenuBox.AnchorMax, MenuBox.Place) = place;
            Overlay.Node.IsSwitchedOn = CloseButton.IsSwitchedOn = true;
        }

        if (!open)
            _cover?.End();
        // A hold that is still there is kept, so opening twice does not cover the world twice.
        _cover = open ? _cover ?? this.CoverWorld(toggleAudio: false) : null;
        // The button comes back only on closing with restore; otherwise it goes, or stays, away.
        SlideButton(!open && restore);
        _menuSlide = Run(SlideMenu(open));
    }

    /// <summary>Shows only the tabs, for a prize to fly into.</summary>
    public void AnimateTabsOnly(bool open, float delay)
    {
        _tabsSlide?.Stop();
        _tabsSlide = Run(SlideTabs(open, delay));
    }

    /// <summary>Where two slides meet, the later one has the button.</summary>
    public IEnumerator<Step> SlideButtonRoutine(bool open, float time, bool remove)
    {
        if (!this.Exists())
            yield break;
        ButtonsActive = open;
        // The way back comes and goes with the button.
        if (open)
            _hiddenWayBack?.End();
        _hiddenWayBack = open ? null : _hiddenWayBack ?? WhileShown(Managers.LocationManager.HideWayBack());
        var (slide, button) = (++_buttonSlides, MenuButton.UseBox());
        // Starts from where the button is now, so a slide that takes over from another does not
        // jump.
        var (start, end) = (button.Place, button.Place with { Y = open ? 0 : ButtonAwayY });
        yield return Step.Through(Gradually.Over(time, share =>
        {
            if (IsLatest())
                button.Place = Vector2.Lerp(start, end, Math.Clamp(MenuButtonCurve.At(share), 0, 1));
        }));

        if (IsLatest())
            (IsOpen, button.Place) = (!open, end);

        // Stands outside the IsLatest check, so a slide that was overtaken still removes the
        // dialog.
        if (remove && this.Exists())
            Managers.DialogManager.Remove(Name);

        bool IsLatest() => this.Exists() && slide == _buttonSlides;
    }

    private void SlideButton(bool open) => Run(SlideButtonRoutine(open, ButtonSeconds, remove: false));

    private IEnumerator<Step> SlideMenu(bool open)
    {
        _tabFill?.Stop();
        Empty(StationContainer);
        MenuContainer.IsSwitchedOn = MenuBackground.IsSwitchedOn = true;
        Run(FadeOverlay(open));
        if (open)
            Run(EnterTabs());
        var rest = _restingPlace?.Place ?? default;
        // Far enough up to clear the window: a background 1200 high on a screen of 1080 gives a Y
        // of 2280.
        var away = rest with { Y = MenuBackground.UseBox().Size.Y + App.Current.Get<Screen>().Size.Y };
        yield return Step.Through(Gradually.Over(PanelSeconds, share => MenuBox.Place = open
            ? Vector2.Lerp(away, rest, Easing.Ease(EaseType.EaseOutCubic, 0, 1, share))
            : Vector2.Lerp(rest, away, Easing.Ease(EaseType.EaseInCubic, 0, 1, share))));

        if (open)
        {
            // Done only once the panel has come to rest. There must be at least one tab, or the
            // index throws.
            _selectedTab = null;
            SetTabSelected(_tabs[0]);
        }
        else
        {
            MenuContainer.IsSwitchedOn = MenuBackground.IsSwitchedOn = false;
            _tabs.ForEach(tab => tab.HideTab());
        }
    }

    private IEnumerator<Step> FadeOverlay(bool isVisible)
    {
        (Overlay.Node.IsSwitchedOn, FullCover.IsSwitchedOn) = (true, false);
        var (from, to) = isVisible ? (default(Color), Color.White) : (Color.White, default);
        yield return Step.Through(
            Gradually.Over(0.15f, share => Overlay.Color = Color.Lerp(from, to, Math.Clamp(OverlayCurve.At(share), 0, 1))));
        // The curve need not end at 1, so the final colour is set outright.
        Overlay.Color = to;
        Overlay.Node.IsSwitchedOn = FullCover.IsSwitchedOn = CloseButton.IsSwitchedOn = isVisible;
    }

    private IEnumerator<Step> EnterTabs()
    {
        yield return Step.NextFrame;
        foreach (var tab in _tabs)
        {
            tab.AnimateIn();
            yield return Step.Seconds(0.1f);
        }
    }

    /// <summary>The tabs stay hidden beyond the right edge of their container, which moves left by as much.</summary>
    private IEnumerator<Step> SlideTabs(bool open, float delay)
    {
        if (delay > 0)
            yield return Step.Seconds(delay);
        Overlay.Node.IsSwitchedOn = CloseButton.IsSwitchedOn = false;
        _tabFill?.Stop();
        Empty(StationContainer);
        MenuContainer.IsSwitchedOn = true;
        _tabs.ForEach(tab => tab.SetSelected(false, updateMenu: false));
        // When the tabs leave the button is away already, or has been called back by the end of the prize.
        if (open)
            SlideButton(open: false);
        // Must be read before the anchors change. A box already at the right edge goes on from its
        // present X; any other starts at 200. Opening from 200 to -250 passes -25 halfway.
        var (start, end) = (MenuBox.AnchorMin.X == 1 ? MenuBox.Place.X : 200, open ? -250 : 250);
        (MenuBox.AnchorMin, MenuBox.AnchorMax) = (new(1, 0), new(1, 1));
        yield return Step.Through(Gradually.Over(ButtonSeconds, share => MenuBox.Place = new(float.Lerp(start, end, share), 0)));
    }
}
