namespace Pelmora.Pets.Behaviors;

/// <summary>The space around a pet: when that of another one touches it, they may greet.</summary>
public sealed class PetGreetingCollider : Component, ITriggerEnter
{
    public const int PetGreetingLayer = 6;

    /// <summary>That above it, when the content names none.</summary>
    public Character? Pet { get; set; }

    protected override void OnStart() => Pet ??= Node.FindInParents<Character>();

    public void OnTriggerEnter(Collider other)
    {
        if (other.Node.Layer == PetGreetingLayer && other.Find<PetGreetingCollider>()?.Pet is { } friend && Pet != null)
            WorldEnvironment.S_World_Environment?.WorldPetDirector.TryInitiatePetGreeting(Pet, friend);
    }
}
