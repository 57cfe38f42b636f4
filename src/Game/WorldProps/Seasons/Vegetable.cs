/*
 * Drives one vegetable through growing, being ready and being pulled, with a single task in
 * _growing. OnStart runs Grow directly; Pull replaces whatever is running with GrowAgain, which
 * waits and then goes through Grow. VegetablePatch reads IsReady to choose which one to pull, as
 * Pull does not check it.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Seasons;

/// <summary>Grows in its bed, leaps out when it is pulled, and grows again.</summary>
public sealed class Vegetable : Component
{
    private const float SeedSize = 0.001f;

    private Vector3 _growParticleScale;
    private FrameTask? _growing;

    public required Particles GrowParticle { get; set; }
    public required Particles PullParticle { get; set; }
    public required Particles VegetableParticle { get; set; }
    public required Animator Animator { get; set; }
    public float GrowTime { get; set; } = 5;

    /// <summary>The seconds until it can be pulled, grown or not.</summary>
    public float ReadyTime { get; set; } = 4;
    public Curve GrowCurve { get; set; } = Curve.Linear;

    /// <summary>The seconds for which its place stays empty.</summary>
    public float DelayTime { get; set; } = 2;
    public bool IsReady { get; private set; }

    public void Pull()
    {
        // A Grow left running would go on setting the scale and turn IsReady back to true.
        _growing?.Stop();
        IsReady = false;
        Animator.SetTrigger("Reset");
        GrowParticle.Stop();
        PullParticle.Play();
        VegetableParticle.Play();
        _growing = Run(GrowAgain());
    }

    protected override void OnStart()
    {
        // Must be read before Grow runs, since Grow shrinks the node to SeedSize and scales up
        // from this value each time.
        _growParticleScale = GrowParticle.Node.LocalScale;
        _growing = Run(Grow());
    }

    private IEnumerator<Step> GrowAgain()
    {
        yield return Step.Seconds(DelayTime);
        yield return Step.Through(Grow());
    }

    private IEnumerator<Step> Grow()
    {
        Animator.SetTrigger("Grow");
        GrowParticle.Node.LocalScale = new(SeedSize);
        GrowParticle.Play();
        for (var elapsed = 0f; elapsed < GrowTime;)
        {
            yield return Step.NextFrame;
            elapsed += Clock.DeltaSeconds;
            // Counts from the start of growth, so after a pull the defaults take 2 + 4 = 6
            // seconds.
            IsReady = elapsed >= ReadyTime;
            GrowParticle.Node.LocalScale = _growParticleScale * GrowCurve.At(elapsed / GrowTime);
        }

        GrowParticle.Stop();
        // Covers a ReadyTime longer than GrowTime: with 7 and 5 it is ready at 5.
        IsReady = true;
    }
}
