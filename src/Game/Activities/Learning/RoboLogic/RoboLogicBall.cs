/*
 * Moves a paint ball over the board by a chain of hops. Setup picks the colour and starts the
 * first hop; AnimateMove looks up what lies at the landing place and starts a tween, and
 * OnAnimateMoveDone either bounces off the tile there and starts the next hop or bursts the ball
 * and despawns it. BounceOff must run between two hops, because it sets the direction and jump
 * height that the next one uses. Meanwhile Show handles the skeleton alone, apart from the
 * movement of the node.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Learning.RoboLogic;

/// <summary>A ball of paint. It hops from tile to tile, and bursts where there is none. Its parent is the board.</summary>
public sealed class RoboLogicBall : Component
{
    /// <summary>A ball that is about to burst falls a little further.</summary>
    private const float LastHopExtraSeconds = 0.05f;

    private static readonly Vector3 OutOfView = new(-100, 0, 0);

    /// <summary>
    /// Null until Setup. Despawn then destroys the node itself instead of handing the ball to the
    /// location.
    /// </summary>
    private RoboLogicLocation? _location;
    private Vector3 _skeletonStartPos;
    private KivTween.Set? _animateMove;
    private bool _jumpHigh;
    /// <summary>
    /// What was found at the landing place when the hop began; null means that the hop ends in a
    /// burst.
    /// </summary>
    private RoboLogicInputTile? _nextHitTile;
    private bool _hitTarget;

    public float JumpTime { get; set; } = 0.533f;
    public float JumpHighTime { get; set; } = 0.733f;
    public EaseType AnimateMoveEase { get; set; } = EaseType.Linear;

    /// <summary>The trail follows this bone.</summary>
    public string BallBoneName { get; set; } = "ball";
    public required Animator BallAnimator { get; set; }
    public required Skeleton BallSkeleton { get; set; }
    public required Node BallTrailFX { get; set; }
    public IReadOnlyList<Particles> BallTrailFXs { get; set; } = [];

    public RoboLogicBallColor BallColor { get; private set; }
    public int BallColorIndex => (int)BallColor;
    /// <summary>
    /// Right at first, then changed by the tiles that the ball lands on. A spring leaves it alone.
    /// </summary>
    public RoboLogicInputDirection Direction { get; private set; }

    public void Setup(RoboLogicLocation location)
    {
        _location = location;
        BallColor = Chance.Pick(Enum.GetValues<RoboLogicBallColor>());
        (_jumpHigh, Direction) = (false, RoboLogicInputDirection.Right);
        AnimateMove(location, location.GetFirstTilePosition());
        Run(Show());
    }

    public void Despawn()
    {
        if (_location.Exists())
            _location.DespawnBall(this);
        else
            Node.Destroy();
    }

    protected override void OnCreated() => _skeletonStartPos = BallSkeleton.Node.LocalPosition;

    protected override void OnEnabled()
    {
        var follower = BallTrailFX.FindOrAdd<BoneFollower>();
        (follower.Skeleton, follower.Bone, follower.FollowsTurn) = (BallSkeleton, BallBoneName, false);
        ToggleTrail(false);
    }

    protected override void OnDisabled()
    {
        // Ends the hop along with the ball, and clears what it was aiming at so that nothing is
        // carried into a later use.
        _animateMove?.Kill();
        (BallSkeleton.Enabled, _nextHitTile, _hitTarget) = (false, null, false);
    }

    /// <summary>
    /// The node is already hopping, so only the skeleton is put aside. The waits give the animator
    /// a full frame to take the colour and start before the skeleton returns to its place.
    /// </summary>
    private IEnumerator<Step> Show()
    {
        // It takes its colour where nobody sees it.
        BallSkeleton.Node.LocalPosition = OutOfView;
        BallSkeleton.Enabled = true;
        yield return Step.EndOfFrame;
        BallAnimator.SetFloat("JumpHeight", 0);
        BallAnimator.SetInt("Color", BallColorIndex);
        BallAnimator.SetTrigger("Play");
        yield return Step.NextFrame;
        yield return Step.EndOfFrame;
        BallSkeleton.Node.LocalPosition = _skeletonStartPos;
    }

    private void AnimateMove(RoboLogicLocation location, Vector3 landing)
    {
        _animateMove?.Kill();
        (_nextHitTile, _hitTarget) = location.CheckPosition(landing);
        // The ball goes to the exact hit point instead of the middle of the cell.
        if (_hitTarget)
            landing = location.TargetHitPos.Position;
        // A plain hop onto a tile takes 0.533 seconds by default and one without a tile 0.583;
        // high jumps take 0.733 and 0.783.
        var seconds = (_jumpHigh ? JumpHighTime : JumpTime) + (_nextHitTile == null ? LastHopExtraSeconds : 0);
        _animateMove =
            Tween.LocalMoveTo(Node, location.Board.ToLocal(landing), seconds, AnimateMoveEase, () => OnAnimateMoveDone(location));
    }

    private void OnAnimateMoveDone(RoboLogicLocation location)
    {
        // A hop into a gap ends in paint, however late it is filled; but the tile that was aimed at may be gone or replaced.
        if (_nextHitTile != null && location.CheckPosition(Node.Position).Tile is { } tile)
        {
            BounceOff(tile);
            // A spring carries the ball two cells on, over the one between: heading right with a
            // spacing of 100, it lands 200 further right.
            AnimateMove(location, Node.Position + new Vector3(Direction.Way() * location.GridSpacing * (_jumpHigh ? 2 : 1), 0));
            return;
        }

        // This splat comes with every burst; a hit on the target adds a second one.
        location.SpawnBallSplatFX(Node.Position, BallColor, onTarget: false);
        if (_hitTarget)
        {
            location.SpawnBallSplatFX(Node.Position, BallColor, onTarget: true);
            location.OnBallHitTarget();
            Managers.SoundManager.PlaySound("RoboLogic_HitTarget");
        }
        else
        {
            location.OnBallSplat(Node.Position);
            Managers.SoundManager.PlaySound("RoboLogic_Splat");
        }

        Despawn();
    }

    private void BounceOff(RoboLogicInputTile tile)
    {
        tile.OnHit();
        // Decided anew at each tile, so a high jump lasts for one hop.
        _jumpHigh = tile.InputType == RoboLogicInputType.Spring;
        if (!_jumpHigh)
            Direction = RoboLogicDirections.InputTypeToInputDirection(tile.InputType);
        BallAnimator.SetFloat("JumpHeight", _jumpHigh ? 1 : 0);
        // Each hop begins its bow anew, so that the ball is down whenever it lands.
        BallAnimator.SetTrigger("Play");
        ToggleTrail(_jumpHigh);
        if (_jumpHigh)
            Managers.SoundManager.PlaySound("RoboLogic_Spring");
        else
            Managers.SoundManager.PlaySound("RoboLogic_Bounce");
    }

    /// <summary>
    /// Off from the moment the ball is enabled, and on only during a high jump.
    /// </summary>
    private void ToggleTrail(bool isOn)
    {
        foreach (var particles in BallTrailFXs)
        {
            if (isOn)
                particles.Play();
            else
                particles.Stop();
        }
    }
}
