namespace Pelmora.WorldProps.Habitats.Jungle;

/// <summary>One of the bamboo pipes, whose id is its note, from 1.</summary>
public sealed class JunglePipe : Touchable
{
    public required SkeletonUtil SpinePipe { get; set; }
    public required Template NoteFX { get; set; }

    public override void Activate(Vector2 position, Vector3 hitPoint, ActivateType type)
    {
        Managers.SoundManager.PlaySound("Jungle_BambooTubes", Id - 1);
        SpinePipe.PlayAnimation($"instrument{Id}", loop: false);
        this.Puff(NoteFX, 2, "musicNote");
    }
}
