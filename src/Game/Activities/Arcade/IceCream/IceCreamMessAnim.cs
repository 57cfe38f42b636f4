/*
 * Holds the animated node out of view, waits, gives it a random flavor and puts it back a frame
 * later. Setup hands over a camera, and Update starts the run once the node is within that
 * camera's width, unless Play came first. OnDisabled stops the run and drops the camera, so a
 * reused node needs Setup again.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Arcade.IceCream;

/// <summary>A scoop that comes down late, and bursts on the pavement before the child's eyes.</summary>
public sealed class IceCreamMessAnim : Component
{
    private static readonly Vector3 OutOfView = new(-100, 0, 0);

    private Camera? _watchedCamera;
    private Vector3 _home;
    private bool _isPlaying;

    public int TotalAnimFlavors { get; set; } = 5;
    public float PlayDelay { get; set; } = 1;
    public required Drawable Mesh { get; set; }
    public required Animator Animator { get; set; }

    /// <summary>Unless it is played before, it plays when this camera sees it.</summary>
    public void Setup(Camera camera) => _watchedCamera = camera;

    public void Play(bool instant, float delay) => Run(PlayAnim(instant, delay));

    public IEnumerator<Step> PlayAnim(bool instant, float delay)
    {
        // Stays set after the run ends, so Update starts no second one until OnDisabled clears it.
        _isPlaying = true;
        Animator.Speed = instant ? 10 : 1;
        (Animator.Node.LocalPosition, Animator.Node.IsSwitchedOn) = (_home + OutOfView, true);
        Animator.SetInt("Flavor", -1);
        // Instant quickens the animator but not this wait: with a delay of 0.4 it lasts 1.4
        // seconds.
        yield return Step.Seconds(delay + PlayDelay);
        Animator.SetInt("Flavor", Chance.Range(0, TotalAnimFlavors));
        yield return Step.EndOfFrame;
        Animator.Node.LocalPosition = _home;
        if (instant)
            yield break;
        yield return Step.Seconds(0.3f);
        Managers.SoundManager.PlaySound("IceCream_Score_Splat");
    }

    protected override void OnCreated() => _home = Animator.Node.LocalPosition;

    protected override void Update()
    {
        // Without a camera the pattern fails on null; height is not checked.
        if (!_isPlaying && _watchedCamera?.WorldToViewport(Node.Position).X is >= 0 and <= 1)
            Play(instant: false, 0);
    }

    protected override void OnDisabled()
    {
        StopTasks();
        Animator.SetInt("Flavor", -1);
        (Animator.Speed, Animator.Node.IsSwitchedOn, _isPlaying, _watchedCamera) = (1, false, false, null);
    }
}
