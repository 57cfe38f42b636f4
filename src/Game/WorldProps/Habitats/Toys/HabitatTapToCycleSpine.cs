/*
 * Maps each state of the cycle to a named animation of a skeleton, played once or looped.
 */
namespace Pelmora.WorldProps.Habitats.Toys;

/// <summary>Plays the next of its movements at each tap.</summary>
public sealed class HabitatTapToCycleSpine : CyclingTouchable
{
    public required SkeletonUtil Anim { get; set; }
    public required IReadOnlyList<string> Anims { get; set; }
    public bool LoopAnims { get; set; }

    protected override int Count => Anims.Count;

    protected override void Show(int item)
    {
        // None is -1 and no index into Anims, so the figure is left as it is.
        if (item != None)
            Anim.PlayAnimation(Anims[item], LoopAnims);
    }
}
