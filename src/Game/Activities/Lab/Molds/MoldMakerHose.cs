/*
 * Dyes a hose in its colours at the start and lets it squirt on a tap. OnTap fires the animation
 * and takes a spray from the pool, which lives as long as the hose and is emptied with it.
 */
using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Lab.Molds;

/// <summary>A glass of colour over the tank, which squirts when it is tapped.</summary>
public sealed class MoldMakerHose : Component
{
    private readonly SpawnPool _sprays = new();

    public MoldMakerColorKind ColorKind { get; set; }
    public Color HoseColor { get; set; } = Color.White;
    public Color ChamberColor { get; set; } = Color.White;
    public required Animator Animator { get; set; }
    public required Template SprayFX { get; set; }

    /// <summary>Where the spray begins; it goes where this node points up.</summary>
    public required Node SprayPos { get; set; }
    public required Sprite HoseFill { get; set; }
    public required Sprite NozzleFill { get; set; }
    public required Sprite ChamberFill { get; set; }

    public void OnTap()
    {
        Animator.SetTrigger("Fire");
        // Without a spray, or without an effect on it, the tap still shows the hose's animation.
        if (_sprays.Spawn(SprayFX)?.Find<SimpleEffect>() is not { } spray)
            return;
        // A spray from the pool may have been used before, so its place, rotation and dye are set
        // anew before Setup.
        spray.Node.SetParent(SprayPos, keepWorldPlace: false);
        (spray.Node.LocalPosition, spray.Node.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        spray.Node.FindAll<Particles>().ForEach(particles => particles.Dye(HoseColor));
        spray.Setup(_sprays);
    }

    protected override void OnStart()
    {
        HoseFill.Color = NozzleFill.Color = HoseColor;
        ChamberFill.Color = ChamberColor;
    }

    protected override void OnDestroyed() => _sprays.DestroyAll();
}
