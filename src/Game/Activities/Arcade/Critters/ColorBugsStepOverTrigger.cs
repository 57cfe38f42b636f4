/*
 * Trigger events merely set a target scale, and LateUpdate eases the node towards it, so swelling
 * can turn into shrinking midway. Enabling starts over at normal size.
 */
namespace Pelmora.Activities.Arcade.Critters;

/// <summary>Swells a little while the caterpillar crawls over it.</summary>
public sealed class ColorBugsStepOverTrigger : Component, ITriggerEnter, ITriggerExit
{
    private const string HitTag = "InterestArea";
    private const float HitScale = 1.15f;
    private const float ScaleEase = 6.5f;

    private float _targetScale = 1;
    private float _currentScale = 1;

    public void SetScale(float scale) => Node.LocalScale = new(_currentScale = scale);

    public void OnTriggerEnter(Collider other)
    {
        if (other.Node.Tag == HitTag)
            _targetScale = HitScale;
    }

    public void OnTriggerExit(Collider other)
    {
        if (other.Node.Tag == HitTag)
            _targetScale = 1;
    }

    protected override void OnEnabled() => SetScale(_targetScale = 1);

    protected override void LateUpdate()
    {
        // At 60 frames per second a step closes about 11 % of the gap; the cap at 1 keeps a long
        // frame from overshooting.
        if (MathF.Abs(Node.LocalScale.X - _targetScale) > 1e-4f)
            SetScale(float.Lerp(_currentScale, _targetScale, MathF.Min(Clock.DeltaSeconds * ScaleEase, 1)));
    }
}
