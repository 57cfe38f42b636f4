using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Arcade.IceCream;

/// <summary>Sauce or sprinkles: they fall straight down, and stay on the top scoop when they meet it.</summary>
public class IceCreamTopping : Component
{
    private IceCreamLocation? _location;
    private SpawnPool? _pool;

    /// <summary>It may land mirrored.</summary>
    public bool Flippable { get; set; }
    public float FallAnimSpeed { get; set; } = 1;
    public float LandAnimSpeed { get; set; } = 1;
    public required Drawable RendererRef { get; set; }
    public required Collider ColliderRef { get; set; }
    public Template? LandOnScoopFX { get; set; }
    public SoundId LandSound { get; set; }
    public bool Landed { get; private set; }

    public virtual void Setup(IceCreamLocation location, SpawnPool pool)
    {
        (_location, _pool, Landed) = (location, pool, false);
        (ColliderRef.IsTrigger, ColliderRef.Enabled) = (true, true);
        Find<Animator>()?.Speed = FallAnimSpeed;
    }

    public virtual void SetSortOrder(int order) => RendererRef.Order = order;

    public virtual void OnFalling()
    {
        if (_location == null)
            return;
        Node.Position -= Vector3.UnitY * _location.ToppingsFallSpeed * Clock.DeltaSeconds;
        if (_location.IsFarBelow(Node))
            Despawn();
    }

    /// <param name="animate">it snaps onto the middle of the scoop, with its effect</param>
    public virtual void OnLanded(IceCreamScoop scoop, bool animate)
    {
        // One that the scoop forgot would come back with it out of the pool.
        scoop.DespawnTopping();
        (Landed, scoop.Topping, ColliderRef.Enabled) = (true, this, false);
        SetSortOrder(scoop.Scoop.Order + 1);
        if (Find<Animator>() is { } animator)
        {
            animator.Speed = LandAnimSpeed;
            animator.SetTrigger("Landed");
        }

        Node.SetParent(scoop.Node);
        Managers.SoundManager.PlaySound(LandSound);
        if (Flippable)
            Node.LocalScale = new(MathUtils.RandomChance(50) ? -1 : 1, 1, 1);
        if (!animate)
            return;
        (Node.LocalPosition, Node.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        _location?.SpawnEffect(LandOnScoopFX, Node.Position, Node.Rotation, RendererRef.Order + 1);
    }

    public virtual void Despawn()
    {
        if (_pool != null)
            _pool.Despawn(Node);
        else
            Node.Destroy();
    }

    protected override void Update()
    {
        if (!Landed)
            OnFalling();
    }
}
