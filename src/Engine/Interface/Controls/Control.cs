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

    /// <summary>Without one, a pressed control looks as it does at other times.</summary>
    public ControlLook? Pressed { get; set; }
    public ControlLook? Disabled { get; set; }

    /// <summary>Whether it may be used now: running, switched on, and in no group that forbids it.</summary>
    public bool IsUsable => IsRunning && IsInteractable && CanvasGroup.Allows(Node);

    /// <summary>A finger has come down on it, and is still on the screen.</summary>
    public bool IsPressed { get; private set; }

    /// <summary>When it last appeared, or was switched on.</summary>
    internal double UsableSince { get; private set; }

    float IFading.Alpha => _look.Alpha;

    public virtual void OnPointerDown(PointerEvent pointer) => IsPressed = true;
    public virtual void OnPointerUp(PointerEvent pointer) => IsPressed = false;
    public void OnPointerEnter(PointerEvent pointer) => _isPointedAt = true;
    public void OnPointerExit(PointerEvent pointer) => _isPointedAt = false;

    protected internal override void OnEnabled()
    {
        UsableSince = App.Current.Clock.UnscaledSeconds;
        Show(Choose());
    }

    protected internal override void OnDisabled()
    {
        (IsPressed, _isPointedAt) = (false, false);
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
        return (IsPressed && _isPointedAt && IsUsable ? Pressed : null) ?? Plain;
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
