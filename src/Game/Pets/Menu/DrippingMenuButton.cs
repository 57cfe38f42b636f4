/*
 * Makes a menu button give way under a finger: Touch shrinks it, Release lets it spring back and
 * runs Click, and Cancel springs it back without a click. Init has to come first, since Touch
 * ignores a button that has no menu. PopIn and PopOut show and hide it separately, through the
 * scale of its panel and icon.
 */
namespace Pelmora.Pets.Menu;

/// <summary>One button of a dripping menu.</summary>
public abstract class DrippingMenuButton : Component
{
    private KivTween.Set? _press;
    private KivTween.Set? _pop;
    private KivTween.Set? _springBack;
    /// <summary>
    /// Stays set after the release, so the next Touch can restore it even when that touch shrinks
    /// another node.
    /// </summary>
    private Node? _pressed;
    private Vector3 _restScale;
    private bool _touching;

    public required Node BackPanel { get; set; }
    public required Node Icon { get; set; }
    public NewContentBadge? Badge { get; set; }

    protected DrippingMenu? Menu { get; private set; }

    /// <summary>What the log calls it. The one called "None" takes the whole closed menu along when it is pressed.</summary>
    protected abstract string Id { get; }

    public void Init(DrippingMenu menu, bool visible) => (Menu, Node.IsSwitchedOn) = (menu, visible);

    public void Touch()
    {
        Log.Message($"Touch: {Id}");
        if (Menu is not { IsBusy: false } || _press != null)
            return;
        _touching = true;
        // A touch in the middle of the way back would keep it smaller for good.
        _springBack?.Kill();
        _pressed?.LocalScale = _restScale;
        _pressed = Id == "None" && !Menu.IsOpen ? Menu.Container : Node;
        // Measured at each touch, as the target need not rest at 1: a container at 1.2 shrinks to
        // 0.96 and returns to 1.2.
        _restScale = _pressed.LocalScale;
        _press = Tween.ScaleTo(_pressed, _restScale * 0.8f, 0.08f, EaseType.EaseOutQuad, () => _press = null, tag: "press");
        Managers.SoundManager.PlaySound("General_Button_Press");
    }

    public void Release()
    {
        Log.Message($"Release: {Id}");
        // Only a press that Touch accepted may click, and only once; after a release, Cancel no
        // longer stops the click.
        if (!_touching)
            return;
        _touching = false;
        // After a quick tap it still gives way fully first.
        if (_press != null)
            _press.SetEndAction(SpringBackAndClick);
        else
            SpringBackAndClick();
        Managers.SoundManager.PlaySound("General_Button_Release");
    }

    public void Cancel()
    {
        Log.Message($"Cancel: {Id}");
        if (!_touching)
            return;
        _touching = false;
        _press?.Kill();
        SpringBack();
    }

    public abstract void Click();

    public void PopIn()
    {
        _pop?.Kill();
        // Zero before the node is switched on, or the button would show at full size before it
        // grows.
        BackPanel.LocalScale = Icon.LocalScale = Vector3.Zero;
        Node.IsSwitchedOn = true;
        Badge?.Initialize(pop: true);
        _pop = Tween.CreateSet("pop");
        Grow(0, BackPanel, 1.1f, 0.15f);
        Grow(1, Icon, 1.2f, 0.2f);
        _pop.Play();

        void Grow(int index, Node part, float largest, float seconds)
        {
            var track = _pop.AddTrack(index);
            track.AddScaleTo(part, largest, seconds, EaseType.EaseInQuad);
            track.AddScaleTo(part, 1, seconds, EaseType.EaseOutQuad);
        }
    }

    public void PopOut()
    {
        Badge?.Hide(bounce: false);
        _pop?.Kill();
        BackPanel.LocalScale = Icon.LocalScale = Vector3.Zero;
        Node.IsSwitchedOn = false;
    }

    private void SpringBack()
    {
        // While this is set, Touch turns down new presses, so it is cleared on the way to both a
        // click and a cancel.
        _press = null;
        _springBack = Tween.ScaleTo(_pressed, _restScale, 0.1f, EaseType.EaseOutQuad);
    }

    private void SpringBackAndClick()
    {
        SpringBack();
        Click();
    }
}
