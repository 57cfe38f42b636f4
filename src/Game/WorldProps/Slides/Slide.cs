using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Slides;

/// <summary>
/// Takes a pet or a thing at its top and lets it ride down. A pet walks off; a thing stays where it has arrived.
/// </summary>
public class Slide : Constrainer
{
    private const float SettleSeconds = 0.2f;
    private static readonly Vector3 HopAside = new(0, 0.4f, 0);

    private FrameTask? _ride;
    private Vector3 _riderScale;
    private bool _reachedEnd;
    private bool _isFollowed;

    /// <summary>Carries the attach point.</summary>
    public required SplineFollower SplineFollower { get; set; }
    public required SplinePath SplinePath { get; set; }

    /// <summary>Keeps pets out of the way of a thing that comes down.</summary>
    public required FloorBlocker NavMeshObstacle { get; set; }

    /// <summary>The seconds for which the camera follows a ride.</summary>
    public float SlideTime { get; set; }

    /// <summary>Gets the trigger "Slide" in each ride.</summary>
    public Animator? SlideEffect { get; set; }
    public float SlideEffectDelay { get; set; }
    public bool DoesCameraFollow { get; set; }
    public bool HideShadow { get; set; }
    public Vector3 CameraOffset { get; set; } = Vector3.UnitY;

    /// <summary>A pet takes one of these states for its ride.</summary>
    public IReadOnlyList<string> PetAnimations { get; set; } = [AnimNames.PET_Slide];

    public override bool TryConstrainObject(IConstrainable constrainable)
    {
        // A pet that slides of its own accord must not take the camera away from what the child does.
        var isSentByChild = constrainable.Draggable is not PetDrag { IsSelected: false };
        if (!base.TryConstrainObject(constrainable))
            return false;
        _isFollowed = DoesCameraFollow && isSentByChild;
        return true;
    }

    public override void ReleaseConstraint(IConstrainable constrainable)
    {
        base.ReleaseConstraint(constrainable);

        // Also for who is lifted off halfway, and is not to be put down at the foot a moment later.
        _ride?.Stop();
        NavMeshObstacle.Enabled = SplineFollower.IsFollowing = false;
        SplineFollower.Restart();
        if (!constrainable.SceneObject.Exists())
            return;
        constrainable.SceneObject.LocalScale = _riderScale;
        if (HideShadow)
            constrainable.ShowShadow(true);
    }

    protected override void OnStart()
    {
        SplineFollower.Path = SplinePath;
        Listen(SplineFollower.EndReached, OnReachEnd);
        SplineFollower.Restart();
        NavMeshObstacle.Enabled = SplineFollower.IsFollowing = false;
    }

    protected override void OnConstrainObject(IConstrainable constrainable)
    {
        (_reachedEnd, _riderScale) = (false, constrainable.SceneObject.LocalScale);
        SplineFollower.Restart();
        SplineFollower.IsFollowing = true;
        base.OnConstrainObject(constrainable);
        _ride = SplineFollower.Run(SlideRoutine(constrainable));
        if (HideShadow)
            constrainable.ShowShadow(false);
    }

    private void OnReachEnd() => _reachedEnd = true;

    private IEnumerator<Step> SlideRoutine(IConstrainable rider)
    {
        var pose = PetAnimations.Count > 0 ? Chance.Pick(PetAnimations) : AnimNames.PET_Slide;
        rider.Pose(pose);
        if (rider.Pet != null)
            Managers.SoundManager.PlaySound("Pet_Happy");
        else
            NavMeshObstacle.Enabled = true;
        if (SlideEffect != null && SlideEffectDelay > 0)
            yield return Step.Seconds(SlideEffectDelay);
        SlideEffect?.SetTrigger("Slide");

        // The end of the fall that brought it here asks for another state.
        rider.Pose(pose);
        yield return Step.Seconds(SettleSeconds);
        rider.Pose(pose);
        if (_isFollowed)
            WorldEnvironment.S_World_Environment?.CameraFollow(rider.SceneObject, SlideTime, CameraOffset, true, true);

        while (!_reachedEnd)
        {
            rider.SceneObject.LocalScale = _riderScale * SplineFollower.Node.LocalScale.X;
            yield return Step.NextFrame;
        }

        rider.SceneObject.LocalScale = _riderScale;
        rider.Pose(AnimNames.GENERIC_Idle);
        NavMeshObstacle.Enabled = false;
        yield return Step.NextFrame;
        if (rider.Pet == null)
        {
            rider.SceneObject.FindInChildren<FloorBlocker>()?.Enabled = false;
            yield return Step.Frames(2);
        }

        LetOff(rider);
    }

    private void LetOff(IConstrainable rider)
    {
        // What came down before still lies there.
        if (rider.Pet == null && rider.Draggable is { Map: { } map } follower
            && !map.HasRoom(follower, follower.MoveTarget.Position))
        {
            rider.Throw(HopAside);
            return;
        }

        rider.ReleaseConstrained(reset: false, enableBehavior: true);
        if (rider.Pet != null || rider.Draggable is not { } thing)
            return;
        SlideEndConstrainer.Park(rider, Node);
        thing.ShadowManager?.UpdateShadow(loose: false);
    }
}
