using System.Numerics;
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface.Controls;

/// <summary>Something to press, and how it looks while it is left alone, pressed, or out of use.</summary>
public abstract class Control : Component, IFading, IPointerDown, IPointerUp, IPointerEnter, IPointerExit
{
    private static readonly ControlLook Plain = new();

    private ControlLook _look = Plain;
    private Drawing.Picture? _ownPicture;
    private Vector2 _faceShift;
    private bool _isPointedAt;
    private bool _isPressed;

    /// <summary>The control's own switch, which also shows.</summary>
    public bool IsInteractable
    {
        get;
        set
        {
            if (value && !field)
                UsableSince = App.Current.Clock.UnscaledSeconds;
            field = value;
        }
    } = true;

    /// <summary>What the looks change; the image on the same node when there is none.</summary>
    public Image? Image { get; set; }

    /// <summary>What the looks shift, such as the sign on a button.</summary>
    public Node? Face { get; set; }

    /// <summary>None looks as when it is left alone.</summary>
    public ControlLook? Pressed { get; set; }
    public ControlLook? Disabled { get; set; }

    /// <summary>Whether it may be used now: running, switched on, and in no group that forbids it.</summary>
    public bool IsUsable => IsRunning && IsInteractable && CanvasGroup.Allows(Node);

    /// <summary>When it last appeared, or was switched on.</summary>
    internal double UsableSince { get; private set; }

    float IFading.Alpha => _look.Alpha;

    public virtual void OnPointerDown(PointerEvent pointer) => _isPressed = true;
    public virtual void OnPointerUp(PointerEvent pointer) => _isPressed = false;
    public void OnPointerEnter(PointerEvent pointer) => _isPointedAt = true;
    public void OnPointerExit(PointerEvent pointer) => _isPointedAt = false;

    protected internal override void OnEnabled()
    {
        UsableSince = App.Current.Clock.UnscaledSeconds;
        Show(Choose());
    }

    protected internal override void OnDisabled()
    {
        (_isPressed, _isPointedAt) = (false, false);
        Show(Plain);
    }

    protected internal override void LateUpdate()
    {
        var look = Choose();
        if (look != _look)
            Show(look);
    }

    private ControlLook Choose()
    {
        if (!IsInteractable)
            return Disabled ?? Plain;
        return (_isPressed && _isPointedAt && IsUsable ? Pressed : null) ?? Plain;
    }

    private void Show(ControlLook look)
    {
        if ((Image ?? Find<Image>()) is { } image)
        {
            // The picture may have been changed since, so it is only put back when it is still the look's own.
            if (_look.Picture != null && image.Picture == _look.Picture)
                image.Picture = _ownPicture;
            if (look.Picture != null)
                (_ownPicture, image.Picture) = (image.Picture, look.Picture);
            image.Tint = look.Tint;
        }

        if (Face?.Box is { } face)
        {
            face.Place += look.Shift - _faceShift;
            _faceShift = look.Shift;
        }

        _look = look;
    }
}
