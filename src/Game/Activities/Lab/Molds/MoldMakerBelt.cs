namespace Pelmora.Activities.Lab.Molds;

/// <summary>A row of things to choose from. It is pulled along, and comes to rest with one of them in the middle.</summary>
public sealed class MoldMakerBelt : Component
{
    private const float WaitingDistance = 25;
    private const float Reach = 150;

    private readonly List<Node> _items = [];
    private KivTween.Set? _snap;
    private Vector3 _start;
    private Vector2 _textureOffset;
    private float _grabOffset;
    private float _lastDelta;
    private bool _isDragging;
    private bool _isEnabled = true;

    public float Spacing { get; set; } = 8.5f;

    /// <summary>How far past the first thing the row may be pulled, and how far it gives way after that.</summary>
    public float DragBeltEdge { get; set; } = 1;
    public float DragBeltEdgeElastic { get; set; } = 8;
    public float BeltAnimateTime { get; set; } = 1;
    public EaseType BeltAnimateEase { get; set; } = EaseType.EaseInOutQuad;
    public float BeltAnimateInTime { get; set; } = 1;
    public float BeltAnimateInDelayTime { get; set; } = 1;
    public EaseType BeltAnimateInEase { get; set; } = EaseType.EaseInOutQuad;

    /// <summary>It waits out of sight for <see cref="AnimateIn"/>.</summary>
    public bool AnimateInOnStart { get; set; } = true;

    /// <summary>Which one is in the middle at first, as a share of all.</summary>
    public float AnimateToPercOnStart { get; set; } = 0.5f;
    public float OffsetPerWorldUnit { get; set; } = 0.0475f;

    /// <summary>How much further than its things it can be taken hold of.</summary>
    public float BeltColliderExtend { get; set; } = 5;
    public string BeltShaderTexName { get; set; } = "_MainTex";

    /// <summary>Nobody calls <see cref="OnLateUpdate"/>.</summary>
    public bool AutoUpdate { get; set; }

    public required Node Content { get; set; }
    public required Drawable Belt { get; set; }

    /// <summary>Lies on the same node as <see cref="Content"/>.</summary>
    public required BoxCollider ColliderRef { get; set; }
    public required Camera EnvCamera { get; set; }

    public int CurrentIndex { get; private set; }
    public bool IsAnimating => _snap is { Active: true };

    public void AddItem(Node item)
    {
        item.SetParent(Content, keepWorldPlace: false);
        item.LocalPosition = new(Spacing * _items.Count, 0, 0);
        _items.Add(item);
        var width = Spacing * _items.Count;
        ColliderRef.Size = ColliderRef.Size with { X = width + 2 * BeltColliderExtend };
        ColliderRef.Center = ColliderRef.Center with { X = (width - Spacing) / 2 };
    }

    public void RemoveItem(Node item) => _items.Remove(item);

    /// <summary>Chooses what will be in the middle when it comes in.</summary>
    /// <param name="index">-1 when the usual one is not among them</param>
    public void ArriveAt(int index)
    {
        // Half a place more, for a quotient may fall just short of its number.
        if (index >= 0)
            AnimateToPercOnStart = (index + 0.5f) / _items.Count;
    }

    public void AnimateIn() =>
        AnimateToItem(Math.Clamp((int)(AnimateToPercOnStart * _items.Count), 0, Math.Max(_items.Count - 1, 0)), arriving: true);

    public void AnimateToItem(int index, bool arriving = false)
    {
        CurrentIndex = index;
        _snap?.Kill();
        var target = Content.LocalPosition with { X = -Spacing * index };
        _snap = arriving
            ? Tween.LocalMoveTo(Content, target, BeltAnimateInTime, BeltAnimateInEase, delay: BeltAnimateInDelayTime)
            : Tween.LocalMoveTo(Content, target, BeltAnimateTime, BeltAnimateEase);
    }

    public void Disable()
    {
        _isEnabled = _isDragging = false;
        ColliderRef.Enabled = false;
    }

    public void OnTap(Vector2 position)
    {
        if (!_isEnabled || _isDragging || FindItem(position) is not (>= 0 and var index))
            return;
        AnimateToItem(index);
        _items[index].FindOrAdd<Hop>().Play();
    }

    public void OnDragStart(Vector2 position)
    {
        if (!_isEnabled || EnvCamera.CheckTouch(position, Layers.All, Reach)?.Collider is not { } touched
            || touched != ColliderRef && FindItem(position) < 0)
        {
            return;
        }

        _snap?.Kill();
        (_isDragging, _lastDelta, _grabOffset) = (true, 0, WorldX(position) - Content.Position.X);
    }

    public void OnDragUpdate(Vector2 position, Vector2 delta)
    {
        if (!_isEnabled || !_isDragging)
            return;
        var edges = new ElasticEdges(-Spacing * (_items.Count - 1), DragBeltEdge, DragBeltEdgeElastic);
        Content.XPositionSet(_start.X + edges.Hold(WorldX(position) - _grabOffset - _start.X));
        _lastDelta = delta.X;
    }

    public void OnDragEnd()
    {
        if (!_isEnabled || !_isDragging)
            return;
        _isDragging = false;
        var place = -Content.LocalPosition.X / Spacing;
        var index = _lastDelta > 0 ? MathF.Floor(place) : _lastDelta < 0 ? MathF.Ceiling(place) : MathF.Round(place);
        AnimateToItem(Math.Clamp((int)index, 0, Math.Max(_items.Count - 1, 0)));
    }

    /// <summary>Lets the belt run along below its things.</summary>
    public void OnLateUpdate()
    {
        // Further than one texture it looks the same, and numbers stay exact.
        _textureOffset.X = OffsetPerWorldUnit * (_start.X - Content.Position.X) % 1;
        Belt.OwnMaterials()[0].SetOffset(BeltShaderTexName, _textureOffset);
    }

    protected override void OnCreated() => _start = Content.Position;

    protected override void OnStart()
    {
        ColliderRef.Enabled = true;
        if (AnimateInOnStart)
            Content.LocalPosition += new Vector3(WaitingDistance, 0, 0);
    }

    protected override void LateUpdate()
    {
        if (AutoUpdate)
            OnLateUpdate();
    }

    protected override void OnDestroyed() =>
        Managers.LocationManager.GetCurrentLocation<MoldMakerLocation>()?.DestroyDanglingMoldMakerModifiers();

    private int FindItem(Vector2 position) =>
        EnvCamera.CheckTouch(position, Layers.All, Reach)?.Collider.Node is { } touched
            ? _items.FindIndex(item => touched == item || touched.IsBelow(item))
            : -1;

    private float WorldX(Vector2 position) =>
        EnvCamera.ScreenToWorld(new(position, Content.Position.Z - EnvCamera.Node.Position.Z)).X;
}
