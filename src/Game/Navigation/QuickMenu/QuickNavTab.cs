/*
 * Slides a section's tab in and out, shows whether it is chosen, and passes a tap on to the menu.
 * A tap enters by the one-argument SetSelected, which plays the sound; the menu answers through
 * the other overload, silently, to repaint its tabs. Initialize leaves the tab hidden until
 * AnimateIn.
 */
namespace Pelmora.Navigation.QuickMenu;

/// <summary>The tab of a section, at the right edge of the menu.</summary>
public sealed class QuickNavTab : Component
{
    private const float HiddenX = 250;
    private const float StandsOut = 46;

    private QuickNav? _menu;
    private FrameTask? _entrance;

    public required Picture SelectedSprite { get; set; }

    /// <summary>What slides.</summary>
    public required Node TabAnimationContainer { get; set; }

    /// <summary>What stands out from the other tabs when this one is chosen.</summary>
    public required Node Face { get; set; }
    public required Image TabBackground { get; set; }
    public required Image IconImage { get; set; }
    public required NewContentBadge NewContentBadge { get; set; }

    public QuickNavMenuData MenuData { get; private set; } = new();
    public Vector3 NewContentPosition => IconImage.Node.Position;

    public void Initialize(QuickNavMenuData data, QuickNav menu)
    {
        (MenuData, _menu, IconImage.Picture) = (data, menu, data.TabIcon);
        HideTab();
    }

    /// <summary>What a tap does.</summary>
    public void SetSelected(bool selected)
    {
        // In the world, a tap during a press is dropped before it makes a sound or changes the
        // tab.
        if (WorldEnvironment.S_World_Environment != null && _menu is { ButtonPressed: true })
            return;
        Managers.SoundManager.PlaySound(MenuData.TabSound);
        SetSelected(selected, updateMenu: true);
    }

    public void SetSelected(bool selected, bool updateMenu)
    {
        TabBackground.Picture = selected ? SelectedSprite : MenuData.TabBackground;
        // A negative X moves the face to the left, away from the right edge.
        Face.UseBox().Place = new(selected ? -StandsOut : 0, 0);
        if (selected && updateMenu)
            _menu?.SetTabSelected(this);
    }

    public void HideTab()
    {
        // Otherwise a running entrance would slide the tab back in after it is hidden.
        _entrance?.Stop();
        NewContentBadge.Badge.IsSwitchedOn = false;
        SlideTo(HiddenX);
    }

    public void AnimateIn()
    {
        HideTab();
        _entrance = Run(AnimateInRoutine());
    }

    public void AnimateNewContentBadge()
    {
        NewContentBadge.Types = MenuData.ContentTypes;
        NewContentBadge.Initialize(pop: true);
    }

    private void SlideTo(float x) => TabAnimationContainer.UseBox().Place = TabAnimationContainer.UseBox().Place with { X = x };

    private IEnumerator<Step> AnimateInRoutine()
    {
        yield return Step.NextFrame;
        // The share runs from 0 to 1, so X falls from 250 to 0: at 0.6 it is 100.
        yield return Step.Through(Gradually.Over(0.2f, share => SlideTo(HiddenX * (1 - share))));
        yield return Step.Seconds(0.25f);
        AnimateNewContentBadge();
    }
}
