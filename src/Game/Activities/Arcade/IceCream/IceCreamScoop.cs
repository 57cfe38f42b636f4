namespace Pelmora.Activities.Arcade.IceCream;

public enum IceCreamScoopState
{
    Falling,
    Stacked,
    Fell,
}

/// <summary>A ball of ice cream: it falls, hangs on a spring from the one below it, and tells when it leans too far.</summary>
public sealed class IceCreamScoop : Component, IContact, ITriggerEnter
{
    private IceCreamLocation? _location;
    private SpawnPool? _pool;
    private bool _wasInView;

    public required Sprite Scoop { get; set; }
    public required Collider ColliderRef { get; set; }
    public required FlatBody Body { get; set; }
    public required FlatSpring Joint { get; set; }

    /// <summary>Hides the end of a topping that sticks in it.</summary>
    public required SpriteMask Mask { get; set; }

    /// <summary>So light that a scoop which misses bounces off the tower and does not knock it over.</summary>
    public float FallingMass { get; set; } = 0.05f;

    /// <summary>The heavier, the less the tower bends when the cone moves.</summary>
    public float StackedMass { get; set; } = 16;

    public IceCreamScoopState State { get; private set; }
    public bool IsTop { get; set; }
    public Color FlavorColor { get; set; }
    public IceCreamTopping? Topping { get; set; }
    public bool IsStacked => State == IceCreamScoopState.Stacked && Node.IsActive;

    /// <summary>Degrees from upright, to whichever side.</summary>
    public float Lean => MathF.Abs(float.Ieee754Remainder(Node.LocalAngles.Z, 360));

    public void Setup(IceCreamLocation location, SpawnPool pool)
    {
        (_location, _pool) = (location, pool);
        Reset();
    }

    public void Reset()
    {
        LetFall(IceCreamScoopState.Falling);
        (Mask.Enabled, Joint.Enabled, Joint.To, IsTop, Body.Mass) = (false, false, null, false, FallingMass);
    }

    public void OnStacked() => (State, Joint.Enabled, Body.Mass) = (IceCreamScoopState.Stacked, true, StackedMass);

    /// <summary>The spring holds on, so a tower comes down as a chain.</summary>
    public void BreakOff() => LetFall(IceCreamScoopState.Fell);

    public void Despawn()
    {
        DespawnTopping();
        if (_pool != null)
            _pool.Despawn(Node);
        else
            Node.Destroy();
    }

    public void DespawnTopping()
    {
        if (Topping.Exists())
            Topping.Despawn();
        Topping = null;
    }

    /// <summary>Stands on the line from the scoop below, and ends the round when that line is too flat.</summary>
    public void CheckLean()
    {
        if (_location == null || !IsStacked || Joint.To is not { } below || Body.Motion == FlatMotion.Static)
            return;
        var way = Node.Position - below.Node.Position;
        var radians = way.Length() > 0.00001f ? MathF.Atan2(-way.X, way.Y) : 0;
        Node.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, radians);
        if (float.RadiansToDegrees(MathF.Abs(radians)) > _location.LeanBreakAngle)
            _location.OnScoopBreakOff();
    }

    public void OnContact(Collider other)
    {
        if (State == IceCreamScoopState.Falling)
            _location?.OnScoopHit(this, other);
    }

    public void OnTriggerEnter(Collider other)
    {
        if (IsTop && IsStacked && other.Find<IceCreamTopping>() is { Landed: false } topping)
            topping.OnLanded(this, animate: true);
    }

    protected override void Update()
    {
        if (State == IceCreamScoopState.Falling && _location?.IsFarBelow(Node) == true)
            Despawn();
        else
            CheckLean();
        var isInView = _location?.IsInView(Node) == true;
        if (_wasInView && !isInView && State == IceCreamScoopState.Fell)
            _location?.SplashOf(this);
        _wasInView = isInView;
    }

    protected override void OnDisabled()
    {
        Reset();
        DespawnTopping();
    }

    private void LetFall(IceCreamScoopState state) =>
        (State, Body.Motion, Body.IsAwake, Body.GravityScale, Body.Drag, Body.AngularDrag) =
        (state, FlatMotion.Dynamic, true, 1, 0, 1000);
}
