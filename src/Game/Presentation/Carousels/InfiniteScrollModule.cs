namespace Pelmora.Presentation.Carousels;

/// <summary>
/// The base of whatever shows an item in a carousel: a tool, a sticker, a book, a pet. A view is made when its item comes into
/// sight and destroyed when it goes. It must leave taps and drags to the carousel, so it catches none itself.
/// </summary>
public abstract class InfiniteScrollModule : DialogModule
{
    /// <summary>Shown before the first item of a group.</summary>
    public Node? Divider { get; set; }

    public BaseInventoryData BaseData { get; private set; } = new();
    public string Id => BaseData.Id;
    public bool Locked { get; set; }
    public bool IsSelected { get; protected set; }
    public bool HasDivider => Divider is { IsActive: true };

    /// <summary>Puts an item that was pulled out back at once when it is let go; otherwise it glides.</summary>
    public bool InstantReturnOnRelease { get; set; } = true;

    /// <summary>False lets nobody touch, choose or pull it.</summary>
    public virtual bool CanInteract => true;

    /// <summary>Gives it an item to show, and maybe another one later.</summary>
    public virtual void SetData(BaseInventoryData data) => BaseData = data;

    public virtual void Reset() => IsSelected = false;

    /// <param name="top">It has just come in at the right end of the row.</param>
    public virtual void SetDivider(bool active, bool top)
    {
        if (Divider.Exists())
            Divider.IsSwitchedOn = active;
    }

    /// <summary>The child has chosen it.</summary>
    public abstract void Select();

    /// <summary>Another one was chosen, or it was made for an item that comes into sight.</summary>
    public abstract void Unselect();

    /// <summary>It shows what is chosen already.</summary>
    public abstract void MarkSelected();

    /// <summary>It has come to the middle of the row.</summary>
    public virtual void Focus() { }
    public virtual void Unfocus() { }

    /// <summary>A finger lies on it.</summary>
    public virtual void Touch() { }

    /// <summary>It was pulled out of the row.</summary>
    public virtual void DragOut() => Select();

    /// <summary>It follows a finger, given in reference pixels of the screen.</summary>
    public virtual void OnDrag(Vector2 position, Vector2 movement) { }

    /// <summary>It was let go outside the row.</summary>
    public virtual void ReleaseDragOut(Vector2 position) { }
    public virtual void ReturnToDrawer() { }

    protected void DefaultSelectAnim()
    {
        Log.Message("DefaultSelect");
        var bounce = Tween.CreateSet("bounce");
        var track = bounce.AddTrack(0);
        track.AddScaleTo(Node, 0.8f, 0.1f, EaseType.EaseOutQuad);
        track.AddScaleTo(Node, 1, 0.4f, EaseType.EaseOutBounce);
        bounce.Play();
        IsSelected = true;
        Managers.SoundManager.PlaySound("General_Button_Press");
    }

    protected static void DefaultUnselectAnim() => Managers.SoundManager.PlaySound("General_Button_Release");
}
