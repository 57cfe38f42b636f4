namespace Pelmora.WorldProps.Seats;

/// <summary>A bench or a blanket: pets stay on it, and do the same thing every now and then.</summary>
public class Seat : Constrainer
{
    private const int MostVisitors = 32;

    /// <summary>The seconds until the pet in each slot does it again.</summary>
    private float[] _animationTriggerTimes = [];

    /// <summary>The state that pets go to; empty leaves them standing.</summary>
    public string Animation { get; set; } = "";

    /// <summary>The least seconds between two times; at 0 they do it only when they sit down.</summary>
    public float AnimationLoopTime { get; set; }

    /// <summary>Up to this many seconds are added each time, so that neighbours fall out of step.</summary>
    public float RandomAnimationTime { get; set; }

    /// <summary>Its own box when none is named.</summary>
    public BoxCollider? Collider { get; set; }

    protected override void OnCreated()
    {
        Collider ??= Find<BoxCollider>();
        base.OnCreated();
        _animationTriggerTimes = new float[Constrainables.Length];
    }

    // Whoever sat here when the district went is still there when it comes back.
    protected override void OnEnabled()
    {
        if (Collider is not { Node: var box })
            return;
        var inside = new Collider[MostVisitors];
        var count =
            PhysicsWorld.Current.OverlapBox(box.ToWorld(Collider.Center), Collider.Size * box.WorldScale, box.Rotation, inside);
        foreach (var visitor in inside.AsSpan(0, count))
            OnTriggerEnter(visitor);
    }

    protected override void OnDisabled()
    {
        CollidingConstrainables.Clear();
        foreach (var held in Constrainables.ToArray())
        {
            if (held is null or Component { IsDestroyed: true })
                continue;
            held.ReleaseConstrained(reset: false, enableBehavior: false);
            held.CurrentlyConstrainable = true;
        }
    }

    protected override void OnConstrainObject(IConstrainable constrainable)
    {
        _animationTriggerTimes[Array.IndexOf(Constrainables, constrainable)] = NextInterval();
        if (Animation.Length > 0)
            constrainable.Pose(Animation);
        base.OnConstrainObject(constrainable);
    }

    protected override void Update()
    {
        if (Animation.Length == 0 || AnimationLoopTime <= 0)
            return;
        for (var slot = 0; slot < Constrainables.Length; slot++)
        {
            if (Constrainables[slot] is not Character pet || (_animationTriggerTimes[slot] -= Clock.DeltaSeconds) > 0)
                continue;
            _animationTriggerTimes[slot] += NextInterval();
            pet.Pose(Animation);
        }
    }

    private float NextInterval() => AnimationLoopTime + Chance.Range(0, RandomAnimationTime);
}
