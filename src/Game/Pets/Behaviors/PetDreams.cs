namespace Pelmora.Pets.Behaviors;

/// <summary>Shows from afar that a pet is asleep. It is smaller then, and leaves a toy beside it its taps.</summary>
public sealed class PetDreams : Component
{
    private static readonly Vector3 Curled = new(0.75f, 0.75f, 1);

    private Vector3 _standing;

    public required Character Pet { get; set; }
    public required Particles Dreams { get; set; }

    /// <summary>Where a finger meets the pet.</summary>
    public required BoxCollider Reach { get; set; }

    protected override void OnStart() => _standing = Reach.Size;

    protected override void Update()
    {
        var isAsleep = Pet is { Brain.CurrentAction: SleepAction, IsFree: true };
        Dreams.IsEmitting = isAsleep;
        Reach.Size = isAsleep ? _standing * Curled : _standing;
        Reach.Center = new(0, Reach.Size.Y / 2, 0);
    }
}
