namespace Pelmora.Activities.Pet.Wash;

/// <summary>All suds and drips of one pet.</summary>
public sealed class WashPetEffectsRoot : Component
{
    /// <summary>How long the pet crouches before it shakes itself.</summary>
    private const float WindUpSeconds = 0.4f;

    public IReadOnlyList<WashPetEffects> AllEffects { get; private set; } = [];

    /// <summary>Water that falls from the wet pet, that the wind blows off, and that it shakes off.</summary>
    public required Particles DripEffects { get; set; }
    public required Particles DryingDripEffects { get; set; }
    public required Particles ShakeEffects { get; set; }

    public bool SudsActive() => SudsCount() > 0;

    /// <summary>The number of soaped places.</summary>
    public int SudsCount()
    {
        var count = 0;
        for (var i = 0; i < AllEffects.Count; i++)
            count += AllEffects[i].SudsActive() ? 1 : 0;
        return count;
    }

    /// <summary>Lets all of them slide off.</summary>
    public void StopEmittingSuds()
    {
        foreach (var effects in AllEffects)
            effects.StopEmittingSuds();
    }

    public bool DripsActive() => DripEffects.IsEmitting;
    public bool DryingDripsActive() => DryingDripEffects.IsEmitting;
    public void EnableDripEffects(bool isOn) => DripEffects.IsEmitting = isOn;
    public void EnableDryingDripEffects(bool isOn) => DryingDripEffects.IsEmitting = isOn;

    public void ShakeOff() => Tween.Wait(WindUpSeconds, () =>
    {
        ShakeEffects.Play();
        Managers.SoundManager.PlaySound("PetWash_Shake");
    });

    protected override void OnCreated() => AllEffects = Node.FindAll<WashPetEffects>(evenInactive: true);
}

/// <summary>Moves its node to another socket of the pet, so that suds on a foot do not nod with the head.</summary>
public sealed class OnSocket : Component
{
    public PetSocket Socket { get; set; }

    protected override void OnStart()
    {
        if (Node.FindInParents<PetBase>()?.GetSocketTransform(Socket) is { } socket)
            Node.SetParent(socket, keepWorldPlace: false);
    }
}
