/*
 * Flies the prize to the menu tab of its section and later puts the menus in order again.
 * OpenQuickNav runs TakeWorldMenu, which finds or loads the menu, keeps it in _quickNav with touch
 * off and then calls ZoomToQuickNav. The flight reports to the menu on arrival and clears the
 * stage if no prize waits. GiveBackQuickNav runs as the reveal exits.
 */
namespace Pelmora.Progression.Rewards;

// The menu is borrowed, to show the child in which section its prize now lives.
public sealed partial class Reward_Ctrl
{
    [NamesDialog] private const string SectionMenu = "QuickNavDialog";
    [NamesDialog] private const string WorldMenu = "WorldQuickNavDialog";

    private IQuickNav? _quickNav;
    private FrameTask? _takingQuickNav;

    private void OpenQuickNav()
    {
        if (!IsActive)
            return;
        // A tap may come before the three seconds set in EggBurstEnd are over; that wait would
        // then start a second flight.
        Tween.Kill(ZoomWaitTag);
        _state.SetState(RewardState.Animating);
        _takingQuickNav = Run(TakeWorldMenu());
    }

    private IEnumerator<Step> TakeWorldMenu()
    {
        var menu = Managers.DialogManager.GetActiveDialog<QuickNav>(WorldMenu);
        if (menu == null)
        {
            yield return Step.After(
                Managers.DialogManager.ShowAsync<QuickNav>(WorldMenu, "Dialog", loaded: shown => menu = shown));
            menu?.Initialize();
            WorldEnvironment.S_World_Environment?.QuickNav = menu;
        }

        if (menu != null)
        {
            SetUpQuickNav(menu);
            yield return Step.NextFrame;
            menu.Node.IsSwitchedOn = true;
            menu.AnimateTabsOnly(true, 0);
            yield return Step.Seconds(0.5f);
        }

        // Runs without a menu too: PlaceOfTab then falls back to the middle of the right edge.
        ZoomToQuickNav();
    }

    private void SetUpQuickNav(IQuickNav menu)
    {
        _quickNav = menu;
        menu.EnableTouch(false);
        menu.OpenOnEnter = true;
    }

    private void ZoomToQuickNav()
    {
        // Hovering moves the same node and would pull against the flight.
        Tween.Kill(HoverTag);
        _quickNav?.EnableTouch(false);
        _state.SetState(RewardState.Animating);

        var section = Inventory.GetSectionOfItem(_currentReward?.Type ?? InvType.None);
        var target = PlaceOfTab(section);
        var set = Tween.CreateSet(ZoomTag);
        // Covers a quarter of the height first: from 930 to a tab at 130 that is -200. With the
        // next step it takes 1 second, as do tracks 2 and 3.
        set.AddTrack(1).AddLocalMoveBy(EggContainer, new(-200, (target.Y - EggContainer.LocalPosition.Y) / 4, 0),
            0.4f, EaseType.EaseInOutQuad);
        set.AddTrack(1).AddLocalMoveTo(EggContainer, target, 0.6f, EaseType.EaseInCubic, () => _quickNav?.GiveNewReward(section));
        // 150 - 220 + 70 is 0, so the swing ends where it began.
        set.AddTrack(2).AddLocalMoveBy(EggRotation, new(0, 150, 0), 0.25f, EaseType.EaseOutSine);
        set.AddTrack(2).AddLocalMoveBy(EggRotation, new(0, -220, 0), 0.45f, EaseType.EaseInOutSine);
        set.AddTrack(2).AddLocalMoveBy(EggRotation, new(0, 70, 0), 0.3f, EaseType.EaseInSine);
        set.AddTrack(3).AddSquashes(EggContainer, EaseType.EaseInOutQuad, (0.5f, 0.5f, 0.9f), (0.2f, 0.2f, 0.1f));
        // Comes 0.75 seconds after arrival. If prizes wait, the state stays Animating, so the next
        // button leads to QuickChange.
        set.AddTrack(4).AddWait(1.75f, () =>
        {
            TryItContainer.IsSwitchedOn = false;
            if (_rewardQueue.Count == 0)
                EggRemove();
        });
        set.Play();
    }

    /// <summary>On the plane of the canvas, as the prize's holder counts places.</summary>
    private Vector3 PlaceOfTab(GameSection section)
    {
        var viewport = _quickNav?.GetRewardViewPortPoint(section) ?? new Vector3(1, 0.5f, 0);
        var screen = new Vector2(viewport.X, viewport.Y) * App.Current.Get<Screen>().Size;
        return new(Managers.DialogManager.GetCanvasType(Canvas)?.PointOn(EggContainer.Parent!, screen) ?? default, 0);
    }

    private void GiveBackQuickNav()
    {
        var dialogs = Managers.DialogManager;
        dialogs.Remove(SectionMenu);
        // TakeWorldMenu may have handed this menu to the WorldEnvironment, so it stays while there
        // is one.
        if (WorldEnvironment.S_World_Environment == null)
            dialogs.Remove(WorldMenu);
        if (Managers.LocationManager is { IsReady: true, CurrentLocation.ShowQuickNav: true })
            dialogs.ShowAsync(SectionMenu, "Standard");
    }
}
