using Pelmora.Engine.Interface.Pointers;

namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>
/// Something to be dragged out of a tray. It follows the finger softly, and springs back unless it is let go in a zone.
/// Lengths are those of its tray.
/// </summary>
public class CosmicPizzaModule : Component, ITriggerEnter, ITriggerExit
{
    private const float Lift = 5;

    /// <summary>
    /// In units of the tray. A finger this far below it has pulled the thing as low as it goes, which is half as far.
    /// </summary>
    private const float LowestPull = 1600;
    private const float LowestPlace = 800;
    private const float ReturnSeconds = 0.3f;

    private Vector3 _startDragOffset;

    public CosmicPizzaUIItem Data { get; set; } = new();
    public required Camera Camera { get; set; }

    /// <summary>Lies under it, and stays away while it is dragged.</summary>
    public Node? Shadow { get; set; }
    public required PointerEvents EventTrigger { get; set; }

    public bool IsDragging { get; protected set; }
    protected bool IsInZone { get; set; }
    protected float OriginalScale { get; private set; } = 1;
    protected Vector3 OriginalPosition { get; set; }

    /// <summary>Where it is heading, in the world.</summary>
    protected Vector3 LerpToPosition { get; private set; }

    /// <summary>Whether it may be picked up now.</summary>
    protected virtual bool MayDrag => !IsDragging;

    public void OnTriggerEnter(Collider other)
    {
        if (IsZone(other.Node))
            IsInZone = true;
    }

    public void OnTriggerExit(Collider other)
    {
        if (IsZone(other.Node))
            IsInZone = false;
    }

    protected override void OnCreated()
    {
        (OriginalScale, LerpToPosition, OriginalPosition) = (Node.LocalScale.X, Node.Position, Node.LocalPosition);
        Listen<Action<PointerEvent>>(EventTrigger.BeginDrag, OnBeginDrag);
        Listen<Action<PointerEvent>>(EventTrigger.Drag, OnDrag);
        // What has been carried about was not tapped.
        Listen<Action<PointerEvent>>(EventTrigger.Drag, pointer => pointer.MayClick &= !PointerRouter.HasSlipped(pointer));
        Listen<Action<PointerEvent>>(EventTrigger.EndDrag, OnEndDrag);
        Listen<Action<PointerEvent>>(EventTrigger.Click, OnClick);
    }

    protected override void Update()
    {
        if (!IsDragging || Node.Parent is not { } tray)
            return;
        var target = tray.ToLocal(LerpToPosition);
        if (target.Y < 0)
            target.Y = Easing.Ease(EaseType.EaseOutCubic, 0, -LowestPlace, Math.Max(target.Y, -LowestPull) / -LowestPull);
        Node.LocalPosition = Vector3.Lerp(Node.LocalPosition, target, KitchenView.Approach);
    }

    protected virtual bool IsZone(Node area) => area.Tag == KitchenView.InterestArea;

    protected virtual void OnBeginDrag(PointerEvent pointer)
    {
        if (!MayDrag)
            return;
        OriginalPosition = Node.LocalPosition;
        Grab(pointer);
    }

    protected void Grab(PointerEvent pointer)
    {
        IsDragging = true;
        var finger = Camera.PointAt(pointer.Position, Node.Position.Z);
        Node.LocalPosition -= new Vector3(0, 0, Lift);
        (_startDragOffset, LerpToPosition) = (finger - Node.Position, Node.Position);
        Shadow?.IsSwitchedOn = false;
    }

    protected virtual void OnDrag(PointerEvent pointer)
    {
        if (!IsDragging)
            return;
        var finger = Camera.PointAt(pointer.Position, Node.Position.Z);
        LerpToPosition = new(finger.X - _startDragOffset.X, finger.Y - _startDragOffset.Y, Node.Position.Z);
    }

    protected virtual void OnEndDrag(PointerEvent pointer)
    {
        if (!IsDragging)
            return;
        if (IsInZone)
            OnLetGoInZone();
        else
            Return();
    }

    protected virtual void OnClick(PointerEvent pointer) { }

    protected virtual void OnLetGoInZone()
    {
        Node.LocalPosition = OriginalPosition;
        IsDragging = false;
    }

    /// <summary>Springs back into the tray. Until it is there, nobody can pick it up again.</summary>
    protected void Return(Action? end = null)
    {
        var set = Tween.CreateSet("Return", () =>
        {
            IsDragging = false;
            end?.Invoke();
        });
        // A finger that still moves must not hold it back.
        LerpToPosition = Node.Parent?.ToWorld(OriginalPosition) ?? OriginalPosition;
        set.AddTrack(0).AddLocalRotateTo(Node, Vector3.Zero, ReturnSeconds, EaseType.EaseInOutCubic);
        set.AddTrack(1).AddLocalMoveTo(Node, OriginalPosition, ReturnSeconds, EaseType.EaseInOutCubic);
        set.AddTrack(2).AddScaleTo(Node, OriginalScale, ReturnSeconds, EaseType.EaseInOutCubic);
        set.AddTrack(3).AddWait(0.2f, () => Shadow?.IsSwitchedOn = true);
        set.Play();
    }
}
