/*
 * Colours the particles of one spray with the three colours of a flavour and adds the flavour's
 * own effect at the point of impact.
 */
namespace Pelmora.Activities.Pet.Feed;

/// <summary>One squirt from the nozzle.</summary>
public sealed class FlavorSplat : Component
{
    public List<Particles> AccentParticles { get; set; } = [];
    public List<Particles> BasesParticles { get; set; } = [];
    public List<Particles> ShadeParticles { get; set; } = [];

    /// <summary>Where it hits, and pieces of the flavour fly.</summary>
    public required Node Impact { get; set; }

    public void Dye(PetTreatFlavorItem flavor)
    {
        AccentParticles.ForEach(particles => particles.Dye(flavor.AccentColor));
        BasesParticles.ForEach(particles => particles.Dye(flavor.BaseColor));
        ShadeParticles.ForEach(particles => particles.Dye(flavor.ShadeColor));
        // A flavour without an effects prefab adds nothing here and only colours the spray.
        flavor.EffectsPrefab?.Spawn(Impact);
    }
}
