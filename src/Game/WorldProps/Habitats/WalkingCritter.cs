/*
 * Sends an animal to a randomly picked target and switches it to its idle animation on arrival.
 * GoToTarget starts the walk after Initialize and after each drop, and Update watches the agent
 * until it is close enough. Subclasses supply the walking animation and the depth sorting.
 */
namespace Pelmora.WorldProps.Habitats;

/// <summary>A small animal that walks to one of its favourite places, and does so again whenever it has been put down.</summary>
public abstract class WalkingCritter : EnvObject
{
    protected const float WalkingPace = 0.85f;
    private const float RestingPace = 0.7f;

    private bool _isPathing;
    private bool _pathStarted;

    public required Drawable CrabRenderer { get; set; }
    public required FloorWalker CrabAgent { get; set; }
    public required SkeletonUtil Spine { get; set; }
    public required IReadOnlyList<Node> Targets { get; set; }

    /// <summary>The parent of the targets, which are meant as places of the map.</summary>
    public required Node TargetContiner { get; set; }

    protected abstract string IdleAnimation { get; }

    public override void Initialize(EnvironmentMap map)
    {
        base.Initialize(map);
        // The targets take their places from this parent, so it has to move before GoToTarget
        // reads their positions.
        TargetContiner.Position = Vector3.Zero;
        CrabAgent.Warp(MoveTarget.Position);
        GoToTarget();
    }

    /// <summary>
    /// Clearing _isPathing makes Update idle while the animal is carried, so no arrival is
    /// reported; EndDrop enables the agent again before it asks for a new path.
    /// </summary>
    public override void StartDrag(Vector2 position) => (CrabAgent.Enabled, _isPathing, _pathStarted) = (false, false, false);

    public override void EndDrop()
    {
        base.EndDrop();
        CrabAgent.Enabled = true;
        GoToTarget();
    }

    protected abstract void Walk(bool toTheRight);
    protected abstract void SortByDepth();

    protected override void Update()
    {
        if (!_isPathing)
            return;

        SortByDepth();
        ShadowManager?.UpdateShadow(loose: false);
        // The remaining distance says nothing before there is a path, so arrival is tested only
        // once one has been seen. The flag then stays set, even if the agent gives up its path on
        // arriving.
        _pathStarted |= CrabAgent.HasPath;
        if (!_pathStarted || CrabAgent.RemainingDistance > CrabAgent.StoppingDistance + 0.01f)
            return;

        Log.Warning("End Path", isRoutine: true);
        _isPathing = false;
        Spine.PlayAnimation(IdleAnimation, loop: true, timeScale: RestingPace);
    }

    private void GoToTarget()
    {
        Log.Warning("Start Path", isRoutine: true);
        var destination = Chance.Pick(Targets).Position;
        (_isPathing, _pathStarted) = (true, CrabAgent.GoTo(destination));
        Walk(toTheRight: destination.X > MoveTarget.Position.X);
    }
}
