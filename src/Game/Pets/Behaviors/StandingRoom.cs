namespace Pelmora.Pets.Behaviors;

/// <summary>
/// Judges places for a pet as the child sees them: clear of other pets, of the edges of the screen, and of what can be tapped or
/// hides it.
/// </summary>
internal sealed class StandingRoom(Character pet, EnvironmentMap map)
{
    /// <summary>
    /// As a share of the spacing. A pet that has less room than this makes way by the whole spacing, or it would shuffle all the
    /// time.
    /// </summary>
    private const float TooCloseShare = 0.85f;
    private const float StepSpacings = 0.55f;
    private const int MostSteps = 6;

    private const float MarginShareOfScreen = 0.125f;

    /// <summary>What is wider or higher than this is easily tapped beside a pet, and does not hide one.</summary>
    private const float LargestToy = 4.5f;

    /// <summary>From the middle of the screen, whose edge is at 1.</summary>
    private const float OutOfViewHalfScreens = 1.3f;

    /// <summary>
    /// In or behind a toy, in another pet, before the train or what the child looks for, or cut off by the edge:
    /// nobody stays there, whatever it is doing.
    /// </summary>
    public const float GraveFault = 3;

    // What speaks against a place. Only a gain of more than the least fault is worth a walk.
    public const float LeastFault = 0.3f;
    private const float FaultOfStep = 0.04f;
    private const float FaultOfToy = 1;
    private const float FaultOfSign = 2;
    private const float FaultOfEdge = 3.5f;
    private const float FaultOfHeap = 6;
    private const float FaultOfRails = 6;
    private const float FaultOfCoveringFind = 5;
    private const float FaultOfBeingHidden = 6;

    /// <summary>Level with the pet, nearer to the child, and further back.</summary>
    private static readonly float[] RowSpacings = [0, -1, 1];

    /// <summary>What a pet hides, at scale 1. The view is followed at the height of its face.</summary>
    private static readonly Vector3 Outline = new(1.3f, 1.4f, 0.2f);
    private static readonly Vector3 Middle = new(0, 0.9f, 0);
    private static readonly Vector3 Face = new(0, 1.3f, 0);

    /// <summary>Whoever sleeps is hardly higher.</summary>
    private static readonly Vector3 Belly = new(0, 0.18f, 0);
    private const float HidingReach = 9;

    private bool _mayLeave;
    private readonly RayHit[] _behind = new RayHit[8];
    private readonly Collider[] _around = new Collider[8];

    public EnvironmentMap Map => map;
    public float Spacing => Staging.Spacing * Scale;

    private float Scale => pet.Node.LocalScale.X;
    private Vector3 Eye => map.EnvCam.Node.Position;

    /// <summary>0 in the middle of the screen, -1 and 1 at its edges.</summary>
    public float Across(Vector3 place) => map.EnvCam.WorldToViewport(place).X * 2 - 1;

    public bool IsAtEdge(Vector3 place) => MathF.Abs(Across(place)) > 1 - 2 * MarginShareOfScreen;

    public bool IsCompany(Character other) =>
        other != pet && other is { IsDestroyed: false, Node.IsActive: true, IsDragging: false }
            && MathF.Abs(other.Node.Position.Y - pet.Node.Position.Y) <= Staging.Spacing;

    /// <summary>None when the place is good, or all around it is no better.</summary>
    /// <param name="gain">for less nobody moves</param>
    /// <param name="mayLeave">a place out of view is good, too</param>
    public Vector3? FindBetterThan(Vector3 place, float gain = LeastFault, bool mayLeave = false)
    {
        _mayLeave = mayLeave;
        Vector3? best = null;
        var least = FaultsOf(place, Spacing * TooCloseShare, float.PositiveInfinity) - gain;
        for (var steps = 1; steps <= MostSteps && steps * FaultOfStep < least; steps++)
        {
            foreach (var row in RowSpacings)
            {
                Try(new(-steps * StepSpacings, 0, row), steps + MathF.Abs(row) * 2);
                Try(new(steps * StepSpacings, 0, row), steps + MathF.Abs(row) * 2);
            }
        }

        return best;

        void Try(Vector3 way, float steps)
        {
            var effort = steps * FaultOfStep;
            if (effort < least && FloorMap.Current.Nearest(place + way * Spacing, 1) is { } floor
                && effort + FaultsOf(floor, Spacing, least - effort) is var faults && faults < least
                && FloorMap.Current.PathExists(pet.Node.Position, floor))
                (best, least) = (floor, faults);
        }
    }

    /// <param name="enough">
    /// with this many faults already found, what is behind the place is left out, since that takes longest to find out
    /// </param>
    private float FaultsOf(Vector3 place, float wantedGap, float enough)
    {
        var faults = IsAtEdge(place) && !(_mayLeave && MathF.Abs(Across(place)) > OutOfViewHalfScreens) ? FaultOfEdge : 0;
        foreach (var other in map.Characters)
        {
            // Who is walking counts where it is going.
            if (IsCompany(other)
                && Staging.Gap(place, other.Agent is { HasPath: true } walker ? walker.Destination : other.Node.Position, Eye)
                    is var gap && gap < wantedGap)
                faults += LeastFault + FaultOfHeap * (1 - gap / Spacing);
        }

        if (faults < enough && IsOnRails(place))
            faults += FaultOfRails;
        if (faults < enough && IsInToy(place))
            faults += FaultOfHeap;
        if (faults < enough)
            faults += FaultsOfHiding(place);
        return faults < enough && IsBehindToy(place) ? faults + FaultOfBeingHidden : faults;
    }

    /// <summary>Whatever can be carried, also what does not answer a touch.</summary>
    private bool IsInToy(Vector3 place)
    {
        var count = PhysicsWorld.Current.OverlapBall(place + Middle * Scale, Outline.X / 2 * Scale, _around, MapLayers.Objects);
        foreach (var reach in _around.AsSpan(0, count))
        {
            if (reach.Node.FindInParents<EnvObject>() is { Movable: true, IsPet: false })
                return true;
        }

        return false;
    }

    /// <summary>Mostly hidden, or in it.</summary>
    private bool IsBehindToy(Vector3 place)
    {
        var belly = place + Belly * Scale;
        var view = Vector3.Normalize(Eye - belly) * HidingReach * Scale;
        var count = PhysicsWorld.Current.SweepBox(belly, new(0.2f), view, _behind, MapLayers.Touchables);
        foreach (ref readonly var hit in _behind.AsSpan(0, count))
        {
            if (IsToy(hit.Collider))
                return true;
        }

        return false;
    }

    private bool IsOnRails(Vector3 place)
    {
        var count = PhysicsWorld.Current.OverlapBall(place + Middle * Scale, Outline.X / 2 * Scale, _around, MapLayers.Triggers);
        foreach (var reach in _around.AsSpan(0, count))
        {
            if (reach.Find<RailRoadCrossing>() != null)
                return true;
        }

        return false;
    }

    private float FaultsOfHiding(Vector3 place)
    {
        var view = Vector3.Normalize(place + Face * Scale - Eye) * HidingReach * Scale;
        var count = PhysicsWorld.Current.SweepBox(place + Middle * Scale, Outline * Scale, view, _behind, MapLayers.Touchables);
        var worst = 0f;
        foreach (var hit in _behind.AsSpan(0, count))
        {
            var fault = FaultOfHiding(hit.Collider);
            // Nobody stands in a toy because all around it is taken.
            worst = MathF.Max(worst, fault == FaultOfToy && hit.Distance == 0 ? FaultOfHeap : fault);
        }

        return worst;
    }

    private static float FaultOfHiding(Collider reach)
    {
        if (reach.Node.FindInParents<Touchable>() is { IsSoughtAfter: true })
            return FaultOfCoveringFind;
        if (reach.Node.FindInParents<ActivitySelector>() != null)
            return FaultOfSign;
        return IsToy(reach) ? FaultOfToy : 0;
    }

    /// <summary>It does something when it is touched, and a pet before it would be in the way.</summary>
    private static bool IsToy(Collider reach) => reach.Bounds.Size is { X: < LargestToy, Y: < LargestToy }
        && reach.Node.FindInParents<Touchable>() is not (null or Jiggling or Splashing)
        && reach.Node.FindInParents<Character>() == null;
}
