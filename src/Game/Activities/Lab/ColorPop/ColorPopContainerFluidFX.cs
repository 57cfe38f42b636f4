/*
 * Tints a skeleton in the paint's colour and starts its clip afresh before the course of
 * SimpleEffect runs. SetColor has to come before the effect is started, because PlayEffect paints
 * the skeleton with CurrentColor again.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Lab.ColorPop;

/// <summary>Paint that runs in a container.</summary>
public sealed class ColorPopContainerFluidFX : SimpleEffect
{
    [NamesClip] public string PlayAnimation { get; set; } = "fluid";

    /// <summary>Drawn on the canvas of the container.</summary>
    public required Skeleton SpineAnim { get; set; }
    public Color CurrentColor { get; private set; }

    public void SetColor(Color color) => CurrentColor = SpineAnim.Color = color;

    protected override IEnumerator<Step> PlayEffect()
    {
        SpineAnim.Color = CurrentColor;
        SpineAnim.ClearTracks();
        yield return Step.EndOfFrame;
        SpineAnim.Queue(PlayAnimation);
        yield return Step.Through(base.PlayEffect());
    }
}
