namespace Pelmora.Pets.Menu;

/// <summary>One button of the menu of a pet.</summary>
public sealed class ActivityNavButton : Component
{
    private PetActivity_Ctrl? _control;
    private KivTween.Set? _press;
    private KivTween.Set? _pop;
    private KivTween.Set? _springBack;
    private Node? _pressed;
    private Vector3 _restScale;
    private bool _touching;

    /// <summary>None opens and closes the menu.</summary>
    public PetActivityType Activity { get; set; }
    public required Node BackPanel { get; set; }
    public required Node Icon { get; set; }
    public NewContentBadge? Badge { get; set; }

    public void Init(PetActivity_Ctrl control, bool visible) => (_control, Node.IsSwitchedOn) = (control, visible);

    public void Touch()
    {
        Log.Message($"Touch: {Activity}");
        if (_control is not { IsBusy: false } || _press != null)
            return;
        _touching = true;
        // A touch in the middle of the way back would keep it smaller for good.
        _springBack?.Kill();
        _pressed?.LocalScale = _restScale;
        _pressed = Activity == PetActivityType.None && !_control.IsOpen ? _control.Container : Node;
        _restScale = _pressed.LocalScale;
        _press = Tween.ScaleTo(_pressed, _restScale * 0.8f, 0.08f, EaseType.EaseOutQuad, () => _press = null, tag: "press");
        Managers.SoundManager.PlaySound("General_Button_Press");
    }

    public void Release()
    {
        Log.Message($"Release: {Activity}");
        if (!_touching)
            return;
        _touching = false;
        // After a quick tap it still gives way fully first.
        if (_press != null)
            _press.SetEndAction(Click);
        else
            Click();
        Managers.SoundManager.PlaySound("General_Button_Release");
    }

    public void Cancel()
    {
        Log.Message($"Cancel: {Activity}");
        if (!_touching)
            return;
        _touching = false;
        _press?.Kill();
        SpringBack();
    }

    public void PopIn()
    {
        _pop?.Kill();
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
        _press = null;
        _springBack = Tween.ScaleTo(_pressed, _restScale, 0.1f, EaseType.EaseOutQuad);
    }

    private void Click()
    {
        SpringBack();
        _control?.SelectActivity(Activity);
    }
}
