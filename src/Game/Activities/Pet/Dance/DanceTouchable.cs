namespace Pelmora.Activities.Pet.Dance;

/// <summary>A toy on the stage that is switched on and off, and aimed by a pointer that moves with the finger.</summary>
public abstract class DanceTouchable : Component
{
    private const float SquashSeconds = 0.15f;
    private static readonly Vector3 Squashed = new(1.3f, 0.6f, 1.3f);

    private KivTween.Set? _onTween;
    private KivTween.Set? _offTween;
    private Vector3 _baseScale;
    private Vector3 _up;
    private Vector2 _dragStartPos;

    /// <summary>Where on the screen the pointer was left.</summary>
    private Vector2 _dragEndPos;

    /// <summary>The stage on which it stands.</summary>
    public PetDanceLocation? Location { get; set; }

    /// <summary>The part that turns, with its forward axis.</summary>
    public required Node MoveObject { get; set; }

    /// <summary>Where it stands in a wide window.</summary>
    public required Node WideTarget { get; set; }

    /// <summary>What it aims at: the square of one unit around this node stands for the whole screen.</summary>
    public required Node DragPlane { get; set; }
    public bool IsOn { get; private set; }

    protected static Vector2 ScreenSize => App.Current.Get<Screen>().Size;

    public virtual void OnDown(Vector2 position) { }
    public virtual void OnUp(Vector2 position) { }
    public virtual void OnTap(Vector2 position) => Toggle();
    public virtual void OnDragStart(Vector2 position) => _dragStartPos = position;
    public virtual void OnDragUpdate(Vector2 position) => MoveObject.LookAt(ConvertScreenToWorldPlanePos(position), _up);
    public virtual void OnDragEnd(Vector2 position) => _dragEndPos = GetAdjustedInput(position);

    public void MoveToWideTarget() => Node.Position = WideTarget.Position;

    public void Toggle()
    {
        IsOn = !IsOn;
        if (_onTween is { Active: true })
            _onTween.ForceEnd();
        if (_offTween is { Active: true })
            _offTween.ForceEnd();
        (IsOn ? _onTween ??= OnAnim() : _offTween ??= OffAnim()).Play();
    }

    protected override void OnStart()
    {
        (_baseScale, _up) = (MoveObject.LocalScale, MoveObject.Up);
        var origin = DragPlane.ToLocal(MoveObject.Position);
        var direction = DragPlane.ToLocal(MoveObject.Position + MoveObject.Forward) - origin;
        if (origin.Z * direction.Z < 0)
            _dragEndPos = ((origin - direction * origin.Z / direction.Z).AsVector2() + new Vector2(0.5f)) * ScreenSize;
        Toggle();
    }

    /// <summary>Made once, and played whenever it is switched on.</summary>
    protected virtual KivTween.Set OnAnim() => Squash("DanceTouchableTurnOn");
    protected virtual KivTween.Set OffAnim() => Squash("DanceTouchableTurnOff");

    protected Vector3 ConvertScreenToWorldPlanePos(Vector2 position) =>
        DragPlane.ToWorld(new(GetAdjustedInput(position) / ScreenSize - new Vector2(0.5f), 0));

    private Vector2 GetAdjustedInput(Vector2 position)
    {
        var wanted = _dragEndPos + position - _dragStartPos;
        var pointer = Vector2.Clamp(wanted, Vector2.Zero, ScreenSize);
        // What goes beyond the edge is forgotten, so that the pointer follows at once when the finger turns back.
        _dragEndPos += pointer - wanted;
        return pointer;
    }

    private KivTween.Set Squash(string tag)
    {
        var set = Tween.CreateSet(tag);
        set.AddTrack(0).AddScaleTo(MoveObject, _baseScale * Squashed, SquashSeconds, EaseType.EaseInBack);
        set.AddTrack(0).AddScaleTo(MoveObject, _baseScale, SquashSeconds, EaseType.EaseOutBack);
        return set;
    }
}
