namespace Pelmora.World.Objects;

/// <summary>
/// The patch on the ground under a thing, which pales as the thing rises, and the marker that shows where something would land.
/// It moves and turns its own node.
/// </summary>
public sealed class ShadowComponent : Component
{
    private const float MarkerScale = 1.25f;
    private const float GoneAtHeight = 2;
    private const int DrawingOrder = 50;

    /// <summary>In units below the ground. What stands on it is never exactly as high, and still has its shadow.</summary>
    private const float DeepestFoot = -0.05f;

    public static readonly Vector3 RestingAngles = new(0, 180, 0);

    private Color _shadowOriginColor;
    private KivTween.Set? _fade;
    private KivTween.Set? _fadeAnim;
    private bool _initialized;

    /// <summary>From fading out until it has faded in again, height does not count.</summary>
    private bool _manualControl;

    /// <summary>Whose it is; without one it stays where it is put.</summary>
    public Node? MyObject { get; set; }

    /// <summary>On a node of its own, whose scale is the footprint.</summary>
    public required Drawable Sprite { get; set; }

    /// <summary>The marker, on a node of its own too.</summary>
    public Drawable? DropTarget { get; set; }

    public Vector3 FootPrint { get; private set; }
    public Vector3 Target => Node.Position;
    public Vector3 Angle => Node.WorldAngles;

    /// <summary>The place itself when there is no ground below it.</summary>
    public static Vector3 GroundBelow(Vector3 place) =>
        PhysicsWorld.Current.Ray(place + Vector3.UnitY * 5, -Vector3.UnitY, 40, MapLayers.Ground)?.Point ?? place;

    /// <summary>Takes the way it looks now as its look on the ground. Only the first call counts.</summary>
    public void Initialize()
    {
        if (_initialized)
            return;
        (_initialized, _shadowOriginColor, FootPrint) = (true, Sprite.Color, Sprite.Node.LocalScale);
        DropTarget?.Node.LocalScale = FootPrint * MarkerScale;
        DropTarget?.Node.IsSwitchedOn = false;
        DropTarget?.SetAlpha(0);
        Sprite.Node.Add(new ShadowUpdater { ShadowComponent = this });
    }

    /// <summary>Goes to the ground under its object.</summary>
    /// <param name="loose">only a part of the way, for whoever calls it in every frame</param>
    public void UpdateShadow(bool loose)
    {
        if (!MyObject.Exists())
            return;
        Initialize();
        var (share, turnShare) = loose ? (0.4f, 0.3f) : (1, 1);
        var (angles, scale) = (Angle, Sprite.Node.LocalScale);
        float Turned(float from, float to) => from + Angles.Difference(from, to) * turnShare;
        Node.WorldAngles =
            new(Turned(angles.X, RestingAngles.X), Turned(angles.Y, RestingAngles.Y), Turned(angles.Z, RestingAngles.Z));
        Sprite.Node.LocalScale = Vector3.Lerp(scale, FootPrint, share);
        DropTarget?.Node.LocalScale = Vector3.Lerp(scale, FootPrint * MarkerScale, share);
        SetShadow(Vector3.Lerp(Target, GroundBelow(MyObject.Position), share));
    }

    public void SetShadow(Vector3 target)
    {
        Node.Position = target;
        DropTarget?.Node.Position = Sprite.Node.Position;
        if (!_manualControl)
            UpdateOpacity();
    }

    public void SetShadow(Vector3 target, Vector3 angle, Vector3 size)
    {
        Initialize();
        Node.WorldAngles = angle;
        Sprite.Node.LocalScale = size;
        DropTarget?.Node.LocalScale = size * MarkerScale;
        SetShadow(target);
    }

    public void UpdateOpacity()
    {
        if (IsDestroyed || !MyObject.Exists())
            return;
        Initialize();
        var height = MyObject.Position.Y - Target.Y;
        Sprite.Color = _shadowOriginColor.WithAlpha(height < DeepestFoot
            ? 0
            : _shadowOriginColor.A * (1 - Math.Clamp(height / GoneAtHeight, 0, 1)));
        Sprite.Order = DrawingOrder;
    }

    /// <summary>A shadow that has faded out stays so until it is faded in.</summary>
    public void FadeShadow(bool fadeIn, float time, bool resetSize = false)
    {
        Initialize();
        if (_fadeAnim is { Active: true })
        {
            _fadeAnim.Kill();
            _manualControl = false;
        }

        _manualControl |= !fadeIn;
        var (alpha, scale) = (Sprite.Color.A, Sprite.Node.LocalScale);
        _fadeAnim = Tween.StepFunction(progress =>
        {
            Sprite.Color = _shadowOriginColor.WithAlpha(float.Lerp(alpha, fadeIn ? _shadowOriginColor.A : 0, progress));
            if (resetSize)
                Sprite.Node.LocalScale = Vector3.Lerp(scale, FootPrint, progress);
        }, time, EaseType.EaseOutQuad, () => _manualControl = !fadeIn, tag: "fadeShadow");
    }

    public void ToggleDropTarget(bool show)
    {
        if (DropTarget is not { } marker)
            return;
        Initialize();
        var from = marker.Color.A;
        _fade?.Kill();
        marker.Node.IsSwitchedOn = true;
        _fade = Tween.StepFunction(progress => marker.Color = Color.White.WithAlpha(float.Lerp(from, show ? 1 : 0, progress)),
            0.25f, EaseType.EaseInOutSine, () => marker.Node.IsSwitchedOn = show, tag: "fadeDropTarget");
    }
}

/// <summary>Puts a shadow back on the ground when it comes into view, since nobody looks after it meanwhile.</summary>
public sealed class ShadowUpdater : Component
{
    public required ShadowComponent ShadowComponent { get; set; }

    protected override void OnCreated() => ShadowComponent.Sprite.VisibilityChanged += OnVisibilityChanged;
    protected override void OnDestroyed() => ShadowComponent.Sprite.VisibilityChanged -= OnVisibilityChanged;

    private void OnVisibilityChanged(bool isVisible)
    {
        if (isVisible)
            ShadowComponent.UpdateShadow(loose: false);
    }
}
