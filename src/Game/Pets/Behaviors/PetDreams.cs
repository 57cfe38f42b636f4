namespace Pelmora.Pets.Behaviors;

/// <summary>Shows from afar that a pet is asleep.</summary>
public sealed class PetDreams : Component
{
    public required Character Pet { get; set; }
    public required Particles Dreams { get; set; }

    protected override void Update() => Dreams.IsEmitting = Pet is { Brain.CurrentAction: SleepAction, IsFree: true };
}
