/*
 * Builds the two tweens of a mould, a looping float and a tremble of limited length, and keeps one
 * of each so that a new one ends the one before. Both take the node's local position at the call
 * as the place of rest, so where the node is then decides what it moves around.
 */
namespace Pelmora.Activities.Lab.Molds;

/// <summary>
/// How a filled mould moves, and the figure after it: it floats until another one does, and trembles under each tap.
/// </summary>
public sealed class MoldMotion(MoldMakerLocation works)
{
    private KivTween.Set? _animateMold;
    private KivTween.Set? _animateMoldCast;

    public void FloatAnimateMold(Node floating)
    {
        _animateMoldCast?.Kill();
        var (rest, half, seconds) =
            (floating.LocalPosition, new Vector3(0, works.MoldCastAnimateYAmount / 2, 0), works.MoldCastAnimateTime);
        _animateMoldCast = works.Tween.CreateSet("AnimateMoldCast");
        // The moves take a quarter, a half and a quarter of the time and end at rest, so the loop
        // has no jump.
        var way = _animateMoldCast.AddTrack(0).Loop();
        way.AddLocalMoveTo(floating, rest - half, seconds * 0.25f, EaseType.EaseOutQuad);
        way.AddLocalMoveTo(floating, rest + half, seconds * 0.5f, EaseType.EaseInOutQuad);
        way.AddLocalMoveTo(floating, rest, seconds * 0.25f, EaseType.EaseInQuad);
        _animateMoldCast.Play();
    }

    public void ShakeMold(MoldMakerMold mold, float seconds)
    {
        StopShaking();
        _animateMold = works.Tween.CreateSet("ShakeMold");
        var (way, rest, stepSeconds) = (_animateMold.AddTrack(0), mold.Node.LocalPosition, 0.1f / works.BreakMoldShakeFrequency);
        var tremor = new Tremor(works.BreakMoldShakeX, works.BreakMoldShakeY);
        // The small subtraction keeps float error from adding a step: 1 second in steps of 0.1
        // gives 10, not 11.
        foreach (var (offset, share) in tremor.Steps((int)MathF.Ceiling(seconds / stepSeconds - 1e-3f)))
        {
            var place = rest + new Vector3(offset * works.BreakMoldShakeIntensity, 0);
            way.AddLocalMoveTo(mold.Node, place, stepSeconds * share, EaseType.Linear);
        }

        _animateMold.Play();
    }

    public void StopShaking() => _animateMold?.Kill();
}
