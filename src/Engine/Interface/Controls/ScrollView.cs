using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Interface.Layouts;
using Pelmora.Engine.Interface.Pointers;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Interface.Controls;

/// <summary>
/// Lets a finger move content that is larger than its window. The content glides on when it is let go and springs back
/// at its ends. Inside another one, the first direction of the drag tells which of them moves.
/// </summary>
public sealed class ScrollView : Component, IHold, IBeginDrag, IDrag, IEndDrag, IChangesHands, IPointerScroll
{
    private Vector2 _grip;
    private Vector2 _placeAtGrip;
    private Vector2 _lastPlace;
    private Vector2 _lastPosition = new(float.NaN);
    private PointerEvent? _holder;

    /// <summary>What moves.</summary>
    public Node? Content { get; set; }

    /// <summary>The window that it is seen through; this node itself when there is none.</summary>
    public Node? Window { get; set; }

    public bool IsHorizontal { get; set; } = true;
    public bool IsVertical { get; set; } = true;

    /// <summary>False stops the content hard at its ends.</summary>
    public bool IsElastic { get; set; } = true;

    /// <summary>How long it takes to spring back.</summary>
    public float ElasticSeconds { get; set; } = 0.1f;

    /// <summary>False stops the content where it is let go.</summary>
    public bool Glides { get; set; } = true;

    /// <summary>What is left of the speed after a second of gliding.</summary>
    public float SpeedKept { get; set; } = 0.135f;

    /// <summary>How far a notch of the wheel moves the content.</summary>
    public float WheelStep { get; set; } = 120;

    public ScrollBar? HorizontalBar { get; set; }
    public ScrollBar? VerticalBar { get; set; }

    /// <summary>In canvas units a second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>Told with the new <see cref="Position"/> whenever that has changed.</summary>
    public BoundEvent<Vector2> Scrolled { get; } = new();

    /// <summary>0 to 1: from the left and from the bottom, so the upper end is at 1.</summary>
    public Vector2 Position
    {
        get => new(Across.Position, Upwards.Position);
        set
        {
            App.Current.Get<Arranging>().Arrange();
            var (window, content) = (WindowRect, ContentRect);
            var wanted = window.Min - value * (content.Size - window.Size);
            Move(new(IsHorizontal ? wanted.X - content.X : 0, IsVertical ? wanted.Y - content.Y : 0));
        }
    }

    bool IChangesHands.MayChangeHands => true;

    private Node WindowNode => Window.Exists() ? Window : Node;
    private Rect WindowRect => WindowNode.UseBox().Rect;

    private Rect ContentRect
    {
        get
        {
            if (Content?.Box is not { } box)
                return WindowRect;
            var place = new Vector2(Content.LocalPosition.X, Content.LocalPosition.Y);
            var scale = new Vector2(Content.LocalScale.X, Content.LocalScale.Y);
            return Rect.Between(place + box.Rect.Min * scale, place + box.Rect.Max * scale);
        }
    }

    private ScrollAxis Across => new(WindowRect.X, WindowRect.Width, ContentRect.X, ContentRect.Width);
    private ScrollAxis Upwards => new(WindowRect.Y, WindowRect.Height, ContentRect.Y, ContentRect.Height);

    public void StopMovement() => Velocity = default;

    void IHold.OnHold() => StopMovement();

    public void OnBeginDrag(PointerEvent pointer)
    {
        var way = Vector2.Abs(pointer.Position - pointer.PressPosition);
        if ((way.X > way.Y ? !IsHorizontal : !IsVertical) && Listeners.Find<IDrag>(Node.Parent) is { } outer)
        {
            pointer.DragTarget = outer;
            Listeners.Tell<IBeginDrag>(outer, pointer, static (one, news) => one.OnBeginDrag(news));
            return;
        }

        if (Content?.Box is not { } content || PointAt(pointer) is not { } point)
            return;
        _holder = pointer;
        (_grip, _placeAtGrip) = (point, content.Place);
        _lastPlace = content.Place;
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (pointer != _holder || Content?.Box is not { } content || PointAt(pointer) is not { } point)
            return;
        var step = _placeAtGrip + point - _grip - content.Place;
        if (!IsHorizontal)
            step.X = 0;
        if (!IsVertical)
            step.Y = 0;
        var beyond = Beyond(step);
        // A finger that pulls beyond the end feels the content resist more and more.
        if (IsElastic)
            beyond -= new Vector2(Across.Stretch(beyond.X), Upwards.Stretch(beyond.Y));
        Move(step - beyond);
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (pointer == _holder)
            _holder = null;
    }

    public void OnPointerScroll(PointerEvent pointer)
    {
        var turn = pointer.Wheel;
        if (!IsVertical && turn.X == 0)
        {
            // A wheel that only turns up and down is meant for the list around this row, and for the row where there is none.
            if (Listeners.Find<IPointerScroll>(Node.Parent) is { } outer)
            {
                Listeners.Tell<IPointerScroll>(outer, pointer, static (one, news) => one.OnPointerScroll(news));
                return;
            }

            turn = new(turn.Y, 0);
        }

        var step = new Vector2(IsHorizontal ? turn.X : 0, IsVertical ? -turn.Y : 0) * WheelStep;
        StopMovement();
        Move(step - Beyond(step));
    }

    protected internal override void OnEnabled()
    {
        HorizontalBar?.Changed.Add(FollowHorizontalBar);
        VerticalBar?.Changed.Add(FollowVerticalBar);
    }

    protected internal override void OnDisabled()
    {
        HorizontalBar?.Changed.Remove(FollowHorizontalBar);
        VerticalBar?.Changed.Remove(FollowVerticalBar);
        _holder = null;
        Velocity = default;
    }

    protected internal override void LateUpdate()
    {
        if (Content?.Box is not { } content)
            return;
        var seconds = App.Current.Clock.UnscaledDeltaSeconds;
        if (_holder != null)
            Velocity = Glides
                ? Vector2.Lerp(Velocity, (content.Place - _lastPlace) / seconds, Math.Min(seconds * 10, 1))
                : default;
        else
            Glide(seconds);
        _lastPlace = content.Place;

        var position = Position;
        if (position == _lastPosition)
            return;
        var isFirst = float.IsNaN(_lastPosition.X);
        _lastPosition = position;
        ShowBars(position);
        if (!isFirst)
            Scrolled.Invoke(position);
    }

    private void Glide(float seconds)
    {
        var beyond = Beyond(default);
        if (beyond == default && Velocity == default)
            return;
        var velocity = Velocity;
        var step = new Vector2(
            Glide(beyond.X, ref velocity.X, seconds),
            Glide(beyond.Y, ref velocity.Y, seconds));
        if (!IsElastic)
            step -= Beyond(step);
        Velocity = velocity;
        Move(step);
    }

    /// <summary>The way of one step along one axis.</summary>
    private float Glide(float beyond, ref float velocity, float seconds)
    {
        if (beyond == 0 || !IsElastic)
        {
            velocity = Glides ? velocity * MathF.Pow(SpeedKept, seconds) : 0;
            if (Math.Abs(velocity) < 1)
                velocity = 0;
            return velocity * seconds;
        }

        return ScrollAxis.SpringBack(beyond, ref velocity, ElasticSeconds, seconds);
    }

    /// <summary>How far the content would stand beyond its end after a step.</summary>
    private Vector2 Beyond(Vector2 step) =>
        new(IsHorizontal ? Across.Beyond(step.X, side: 0) : 0, IsVertical ? Upwards.Beyond(step.Y, side: 1) : 0);

    private void Move(Vector2 step)
    {
        if (step != default && Content?.Box is { } content)
            content.Place += step;
    }

    private Vector2? PointAt(PointerEvent pointer) => Node.FindInParents<Canvas>()?.PointOn(WindowNode, pointer.Position);

    private void ShowBars(Vector2 position)
    {
        var (window, content) = (WindowRect, ContentRect);
        if (HorizontalBar.Exists())
        {
            HorizontalBar.Size = window.Width / Math.Max(content.Width, 1);
            HorizontalBar.Value = position.X;
        }

        if (VerticalBar.Exists())
        {
            VerticalBar.Size = window.Height / Math.Max(content.Height, 1);
            VerticalBar.Value = position.Y;
        }
    }

    private void FollowHorizontalBar(float value) => FollowBar(_lastPosition.X, value, new(value, Position.Y));
    private void FollowVerticalBar(float value) => FollowBar(_lastPosition.Y, value, new(Position.X, value));

    private void FollowBar(float last, float value, Vector2 position)
    {
        // The bar also tells what it was just told.
        if (Math.Abs(Math.Clamp(last, 0, 1) - value) < 0.0001f)
            return;
        StopMovement();
        Position = position;
    }
}
