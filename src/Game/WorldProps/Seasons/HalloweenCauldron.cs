namespace Pelmora.WorldProps.Seasons;

/// <summary>A cauldron whose brew never keeps its colour when it is stirred.</summary>
public sealed class HalloweenCauldron : Touchable
{
    // One of each for every brew.
    public required IReadOnlyList<Particles> Particles { get; set; }
    [OneForEach(nameof(Particles))] public required IReadOnlyList<Drawable> Meshes { get; set; }

    public int CurrentColor { get; private set; }

    public void SetNewColor()
    {
        WorldEnvironment.S_World_Environment?.WorldPetDirector.AttractPet(Node, "halloween_cauldron");
        ChangeBrew();
    }

    protected override void OnEnabled() => Run(Fill());

    private IEnumerator<Step> Fill()
    {
        foreach (var brew in Meshes)
            brew.Enabled = false;
        ChangeBrew();

        // Particles that wake after the cauldron begin at rest.
        yield return Step.EndOfFrame;
        Particles[CurrentColor].Play();
    }

    private void ChangeBrew()
    {
        Particles[CurrentColor].Stop();
        Meshes[CurrentColor].Enabled = false;
        CurrentColor = (CurrentColor + Chance.Range(1, Particles.Count)) % Particles.Count;
        Meshes[CurrentColor].Enabled = true;
        Particles[CurrentColor].Play();
    }
}
