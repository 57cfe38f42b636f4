/*
 * Bobs a node on a sine wave and turns it a little each frame, while it waits to be caught. On
 * start one colour is picked from ColorOptions and shared by the crayon, its particles and
 * CrayonColor. Collect ends the sparkles and swaps the star for the burst; later calls return
 * false and change nothing.
 */
namespace Pelmora.Activities.Pet.Dash;

/// <summary>A crayon that bobs and turns over the street until the runner catches it.</summary>
public sealed class DashStar : DashInteractable
{
    private float _time;
    private bool _collected;

    /// <summary>All that is seen of it.</summary>
    public required Node Star { get; set; }

    /// <summary>Bounces in a second.</summary>
    public float BounceSpeed { get; set; } = 1;

    public float BounceMagnitude { get; set; } = 0.3f;

    /// <summary>In degrees per second.</summary>
    public float RotationSpeed { get; set; } = 360;

    public required Node CollectionBurst { get; set; }

    /// <summary>Holds what sparkles while it waits.</summary>
    public required Node ParticleRoot { get; set; }

    public IReadOnlyList<Color> ColorOptions { get; set; } = [];
    public required Model CrayonRenderer { get; set; }
    public IReadOnlyList<Particles> ColorParticles { get; set; } = [];
    public Color CrayonColor { get; private set; } = Color.White;

    public override bool Collect()
    {
        if (_collected)
            return false;
        _collected = true;
        ParticleRoot.FindAll<Particles>().ForEach(sparkles => sparkles.Destroy());
        (CollectionBurst.IsSwitchedOn, Star.IsSwitchedOn) = (true, false);
        return true;
    }

    protected override void OnStart()
    {
        if (ColorOptions.Count == 0)
            return;
        CrayonRenderer.Color = Chance.Pick(ColorOptions);
        // Half transparent, unlike the crayon itself; with no options to pick from it stays opaque
        // white.
        CrayonColor = CrayonRenderer.Color.WithAlpha(0.5f);
        foreach (var particles in ColorParticles)
            particles.Color = CrayonRenderer.Color;
    }

    protected override void Update()
    {
        // The phase in radians, wrapped at a full turn so that it stays small and exact. At
        // BounceSpeed 1, a quarter of a second adds 1.57, which lifts the star to its top of 0.3.
        _time = (_time + Clock.DeltaSeconds * MathF.Tau * BounceSpeed) % MathF.Tau;
        // Normalized because rounding errors would otherwise pile up over many multiplications.
        Star.LocalRotation =
            Quaternion.Normalize(Star.LocalRotation * Angles.Turn(new(0, RotationSpeed * Clock.DeltaSeconds, 0)));
        Star.LocalPosition = Star.LocalPosition with { Y = MathF.Sin(_time) * BounceMagnitude };
    }
}
