using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Presentation.Controls;

/// <summary>
/// Gives a button the feel of all buttons: it gives way under the finger, springs back and sounds. It hears the finger through
/// the <see cref="PointerEvents"/> of its node.
/// </summary>
public sealed class BtnUtil : Component
{
    private bool _touching;
    private bool _setup;
    private KivTween.Set? _press;

    /// <summary>Whether fingers move it. A button that is out of use does not move either.</summary>
    public bool Interactable { get; set; }

    /// <summary>What grows and shrinks; its own node when none is named.</summary>
    public Node? AnimTarget { get; set; }
    public BoundEvent<BtnUtil> ClickAction { get; } = new();

    /// <summary>The size under the finger, as a share of its own.</summary>
    public float ScaleDown { get; set; } = 0.8f;

    /// <summary>How far it springs before it rests again.</summary>
    public float ScaleUp { get; set; } = 1.1f;
    public bool AnimateOnEnable { get; set; } = true;
    public SoundId PressSound { get; set; } = "General_Button_Press";

    /// <summary>Where on the screen it was pressed last.</summary>
    public Vector3 TouchPos { get; private set; }

    /// <summary>The scale at rest, taken when the button first appears.</summary>
    public Vector3 OriginalScale { get; set; }

    public void Touch()
    {
        if (!AnimTarget.Exists())
            return;
        Press(() => _press = null);
        Managers.SoundManager.PlaySound(PressSound);
    }

    public void Release()
    {
        if (!AnimTarget.Exists() || !_touching)
            return;
        _touching = false;
        // After a quick tap it still gives way fully first.
        if (_press is { } press)
            press.SetEndAction(PopUp);
        else
            PopUp();
        Managers.SoundManager.PlaySound("General_Button_Release");
    }

    public void PopUp()
    {
        if (!AnimTarget.Exists())
            return;
        KillAnimation();
        _press = Tween.CreateSet("popup", () => _press = null);
        var track = _press.AddTrack(0);
        track.AddScaleTo(AnimTarget, OriginalScale * ScaleUp, 0.1f, EaseType.EaseOutQuad);
        track.AddScaleTo(AnimTarget, OriginalScale, 0.06f, EaseType.EaseInQuad);
        _press.Play();
    }

    /// <summary>Moves as if a finger had tapped it.</summary>
    public void PressRelease()
    {
        if (!AnimTarget.Exists())
            return;
        Press(() =>
        {
            _press = null;
            Release();
        });
        Managers.SoundManager.PlaySound("General_Button_Press");
    }

    public void KillAnimation()
    {
        _press?.Kill();
        _press = null;
    }

    public void OnPointerDownDelegate(PointerEvent pointer)
    {
        if (!Interactable || Find<Control>() is { IsUsable: false })
            return;
        TouchPos = new(pointer.Position, 0);
        Touch();
    }

    public void OnPointerClickDelegate(PointerEvent pointer)
    {
        if (!Interactable)
            return;
        Release();
        ClickAction.Invoke(this);
    }

    public void OnPointerExitDelegate(PointerEvent pointer)
    {
        if (Interactable)
            Release();
    }

    protected override void OnEnabled()
    {
        if (!_setup)
            SetUp();
        if (AnimateOnEnable)
            PopUp();
    }

    protected override void OnDisabled()
    {
        KillAnimation();
        _touching = false;
        if (OriginalScale != Vector3.Zero)
            AnimTarget?.LocalScale = OriginalScale;
    }

    private void SetUp()
    {
        _setup = true;
        AnimTarget ??= Node;
        OriginalScale = AnimTarget.LocalScale;
        if (Find<PointerEvents>() is not { } events)
            return;
        events.Down.Add(OnPointerDownDelegate);
        events.Click.Add(OnPointerClickDelegate);
        events.Exit.Add(OnPointerExitDelegate);
    }

    private void Press(Action end)
    {
        _touching = true;
        KillAnimation();
        _press = Tween.CreateSet("press", end);
        _press.AddTrack(0).AddScaleTo(AnimTarget, OriginalScale * ScaleDown, 0.08f, EaseType.EaseOutQuad);
        _press.Play();
    }
}
