using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Seats;

/// <summary>Bounces whoever is put on it, until the child takes them off.</summary>
public sealed class TrampolineController : Constrainer
{
    private static readonly string[] Bounces = ["Trampoline1", "Trampoline2", "Trampoline3"];

    private FrameTask? _bounceCoroutine;

    /// <summary>Moves the cloth and the attach point, at the trigger "Jump".</summary>
    public required Animator Animator { get; set; }

    /// <summary>Keeps other pets off it while it is in use.</summary>
    public required FloorBlocker NavMeshObstacle { get; set; }

    /// <summary>The seconds in the air.</summary>
    public float JumpTime { get; set; } = 1;

    /// <summary>The seconds in which the cloth gives way.</summary>
    public float Delay { get; set; } = 0.15f;

    /// <summary>Which of the three bounces pets do, from 1; below 0 they choose anew each time.</summary>
    public int AnimationIndex { get; set; } = -1;

    public override void ReleaseConstraint(IConstrainable constrainable)
    {
        base.ReleaseConstraint(constrainable);
        NavMeshObstacle.Enabled = false;
        _bounceCoroutine?.Stop();
    }

    protected override void OnConstrainObject(IConstrainable constrainable)
    {
        base.OnConstrainObject(constrainable);
        NavMeshObstacle.Enabled = true;
        _bounceCoroutine?.Stop();
        _bounceCoroutine = Run(BounceRoutine(constrainable));
    }

    private IEnumerator<Step> BounceRoutine(IConstrainable constrainable)
    {
        var rider = constrainable.SceneObject;
        rider.Rotation = Quaternion.Identity;
        yield return Step.NextFrame;
        while (rider.Exists())
        {
            Animator.SetTrigger("Jump");
            yield return Step.Seconds(Delay);
            this.PlayHere("Open_Trampoline");
            constrainable.Pose(AnimationIndex < 0 ? Chance.Pick(Bounces) : $"Trampoline{AnimationIndex}");
            yield return Step.Seconds(JumpTime);
            yield return Step.NextFrame;
        }

        NavMeshObstacle.Enabled = false;
    }
}
