/*
 * Turns a thing that is let go of near the hoop into an animated shot. AnimateObject picks the
 * outcome from the direction of the throw, LegsOf lays out the points to pass, and Toss builds one
 * tween set from them, with the fall and the bounces after. Arriving at a point shakes and sounds
 * the parts that are hit. The last of these contacts also raises the floor blocker, which EndToss
 * lowers before it ends the drop.
 */
namespace Pelmora.WorldProps.Basketball;

/// <summary>Makes a shot of whatever is let go of near it, pets too. Its destination is the point inside the rim.</summary>
public sealed class BasketballHoop : Target
{
    private const float SecondsPerUnitOfFall = 0.03f;

    /// <summary>From the board to the rim, and each half of a bounce on the ground.</summary>
    private const float HopSeconds = 0.1f;

    private static readonly float[] BounceHeights = [0.5f, 0.25f, 0.1f];

    /// <summary>
    /// Timed against the bounces: 0.1 + 0.075 + 0.025 seconds make up the 0.2 of one bounce, so
    /// each 0.8 ends on a touch of the ground. A change to HopSeconds alone would pull the two
    /// apart.
    /// </summary>
    private static readonly (float Height, float Seconds)[] LandingSquashes =
        [
            (0.8f, 0.025f), (1, 0.1f), (1.1f, 0.075f), (0.8f, 0.025f), (1, 0.1f), (1.1f, 0.075f), (0.8f, 0.025f), (1.1f, 0.05f),
            (1, 0.05f),
        ];

    public required Node BackboardBasketPosition { get; set; }
    public required Node BackboardMissPosition { get; set; }
    public required Node RimPosition { get; set; }
    public required Node RimBounceToPosition { get; set; }

    /// <summary>Keeps pets from under the hoop while something comes down.</summary>
    public required FloorBlocker NavMeshObstacle { get; set; }

    /// <summary>Every shot takes this many times as long.</summary>
    public float ShotSpeedModifier { get; set; } = 2;

    /// <summary>These three rock about their z axes, by degrees.</summary>
    public required Node PostObject { get; set; }
    public required Node BackboardObject { get; set; }
    public required Node RimObject { get; set; }
    /// <summary>
    /// Each part needs a Wobble of its own, because Start stops the shake that the same Wobble
    /// began before. A shake sets all three angles and ends on 0, so a part that rests at another
    /// angle would lose it.
    /// </summary>
    public Wobble PostRock { get; set; } = new();
    public Wobble BackboardRock { get; set; } = new();
    public Wobble RimBounce { get; set; } = new();

    public required Drawable NetRenderer { get; set; }

    /// <summary>The number of the net's material that bends it.</summary>
    public required string NetSwishMaterialParam { get; set; }
    public Wobble NetSwish { get; set; } = new();

    public SoundId BackboardSound { get; set; }
    public SoundId RimSound { get; set; }
    public SoundId BounceSound { get; set; }

    private Vector3 Inside => (Destination ?? Node).Position;

    /// <summary>
    /// Gives false, with nothing tossed, for a throw that points 140 degrees or more away from the
    /// hoop, or for a thing without a map. One let go of without any speed counts as 0 degrees off,
    /// and so is a swish.
    /// </summary>
    public override bool AnimateObject(EnvObject droppedObject)
    {
        NavMeshObstacle.Enabled = false;
        var shot = Shots.Choose(droppedObject.DragVelocity, Inside - droppedObject.MoveTarget.Position, Chance);
        if (shot == Shot.None || droppedObject.Map is not { } map)
            return false;
        var legs = LegsOf(shot);
        Toss(droppedObject, legs, map.VerifyDestination(droppedObject, legs[^1].To, drop: true));
        WorldEnvironment.S_World_Environment?.WorldPetDirector.AttractPet(Node, "neighborhood_basketball");
        return true;
    }

    public void Post() => PostRock.Start(this, degrees => PostObject.LocalAngles = new(0, 0, degrees));
    public void Backboard() => BackboardRock.Start(this, degrees => BackboardObject.LocalAngles = new(0, 0, degrees));
    public void Rim() => RimBounce.Start(this, degrees => RimObject.LocalAngles = new(0, 0, degrees));
    public void Swish(float intensity) =>
        NetSwish.Start(this, bend => NetRenderer.OwnMaterials()[0].Set(NetSwishMaterialParam, bend * intensity));

    protected override void OnCreated() => NavMeshObstacle.Enabled = false;

    /// <summary>
    /// The last point matters beyond the flight, since the landing is worked out from it. Shot.None
    /// has been turned away before this, which leaves only the plain miss for the default case.
    /// </summary>
    private Leg[] LegsOf(Shot shot) => shot switch
    {
        Shot.Swish => [new(Inside, HitNet)],
        Shot.BackboardBasket => [new(BackboardBasketPosition.Position, HitBoard), new(Inside, HitNet)],
        Shot.BackboardRimMiss =>
        [new(BackboardMissPosition.Position, HitBoard), new(RimPosition.Position, HitRim), new(RimBounceToPosition.Position)],
        _ => [new(BackboardMissPosition.Position, MissBoard)],
    };

    private void HitBoard()
    {
        Post();
        Backboard();
        this.PlayHere(BackboardSound);
    }

    private void MissBoard()
    {
        HitBoard();
        NavMeshObstacle.Enabled = true;
    }

    private void HitRim()
    {
        Rim();
        this.PlayHere(RimSound);
        NavMeshObstacle.Enabled = true;
    }

    private void HitNet()
    {
        this.PlayHere("Neighborhood_Basketball_Swish");
        Swish(1);
        NavMeshObstacle.Enabled = true;
    }

    /// <summary>The toss is the thing's own, and goes on when the hoop has gone with its district.</summary>
    private Action WhileHere(Action? action) => () =>
    {
        if (IsRunning)
            action?.Invoke();
    };

    private void Toss(EnvObject thing, Leg[] legs, Vector3 landing)
    {
        var (moving, inside) = (thing.MoveTarget, Inside);
        var shadow = thing.ShadowManager?.Target ?? ShadowComponent.GroundBelow(moving.Position);
        // An upward speed of 1 gives (0.3 + 0.08) * 2 = 0.76 seconds of rise; a fast downward
        // throw gives 0 and starts falling at once. The modifier stretches rise, fall and drop,
        // while hops, bounces and landing squashes keep their own lengths.
        var rise = MathF.Max(0.3f * thing.DragVelocity.Y + 0.08f, 0) * ShotSpeedModifier;
        var fall = MathF.Max((moving.Position.Y + 3 - shadow.Y) * SecondsPerUnitOfFall, 0) * ShotSpeedModifier;
        var drop = MathF.Max((inside.Y - landing.Y) * SecondsPerUnitOfFall, 0) * ShotSpeedModifier;

        // What comes back off the board flies flatter, and gets there a hop earlier.
        var (height, earlier) = legs.Length > 1 ? (1.5f, MathF.Min(HopSeconds, fall)) : (3, 0);
        var toss = thing.DropAnimation = thing.Tween.CreateSet("toss", () => EndToss(thing, landing));
        var way = toss.AddTrack(0);
        // With a rise of 0.76 and a fall of 0.3, a basket off the board takes 0.96 seconds to the
        // board and 0.1 to the net. That is rise + fall again, the moment at which the shadow
        // arrives under the hoop.
        for (var i = 0; i < legs.Length; i++)
            way.AddMoveTo(moving, legs[i].To, i == 0 ? rise + fall - earlier : HopSeconds, EaseType.Linear,
                WhileHere(legs[i].Arrive));
        way.AddMoveTo(moving, landing, drop, EaseType.Linear, WhileHere(() => this.PlayHere(BounceSound)));
        foreach (var bounce in BounceHeights)
        {
            way.AddMoveTo(moving, landing + Vector3.UnitY * bounce, HopSeconds, EaseType.Linear);
            way.AddMoveTo(moving, landing, HopSeconds, EaseType.Linear);
        }

        // Lies on top of the straight first leg: what the rise adds in height the fall takes away
        // again, so the thing meets its first point exactly. Both must therefore last as long as
        // that leg.
        var arc = toss.AddTrack(1);
        arc.AddMoveToModifier(moving, new(0, height, 0), rise, EaseType.EaseOutSine);
        arc.AddMoveToModifier(moving, new(0, -height, 0), fall - earlier, EaseType.EaseInSine, () => ReachHoop(thing));

        // Uses the position read when the toss began, so these steps need nothing from a hoop that
        // may be gone by then.
        var shade = toss.AddTrack(2);
        shade.AddStepFunction(share => thing.SetShadowPosition(Vector3.Lerp(shadow, inside with { Y = landing.Y }, share)),
            rise + fall, EaseType.Linear);
        shade.AddStepFunction(share => thing.SetShadowPosition(Vector3.Lerp(inside with { Y = landing.Y }, landing, share)), drop,
            EaseType.Linear);

        var squash = toss.AddTrack(3);
        foreach (var (tall, seconds) in ((float, float)[])[(1, rise), (1.25f, fall),
            (1.25f, MathF.Max(drop - 0.025f, 0)), .. LandingSquashes])
            squash.AddSquash(thing, tall, seconds);
        thing.EnableColliders();
        toss.Play();
    }

    /// <summary>
    /// Runs at the first contact, so the drop is announced while the thing is still in the air.
    /// </summary>
    private static void ReachHoop(EnvObject thing)
    {
        if (thing is PetDrag { Pet: var pet })
        {
            pet.AdjustOrientationToSurface();
            thing.ShadowManager?.Node.LocalRotation = Quaternion.Identity;
        }

        thing.SetSpriteOrder();
        Signal.Send(SignalType.EnvObjectDrop, thing);
    }

    /// <summary>
    /// Something else may have taken hold of the pet during the toss; its walker is then not moved
    /// to the landing.
    /// </summary>
    private void EndToss(EnvObject thing, Vector3 landing)
    {
        NavMeshObstacle.Enabled = false;
        thing.DropAnimation = null;
        if (thing is PetDrag { Pet: { CurrentlyConstrained: false } pet })
            pet.Agent?.Warp(landing);
        thing.EndDrop();
    }

    /// <summary>A straight piece of a shot.</summary>
    private readonly record struct Leg(Vector3 To, Action? Arrive = null);
}
