using Pelmora.Engine.Animation;

namespace Pelmora.Pets;

/// <summary>
/// The child's newest pet, who stands at this node, looks on and is glad. Until there is one, a friend stands in for it.
/// </summary>
public sealed class WatchingPet : Component
{
    /// <summary>The pet sees the finger far in front of the screen, and so keeps its face turned to the child.</summary>
    private const float FingerDistance = -1500;

    private bool _hasParts;

    public required Node StandIn { get; set; }
    public SoundId Giggle { get; set; }

    public bool IsCheering
    {
        get;
        set
        {
            field = value;
            Animator?.SetBool("Cheer", value);
        }
    }

    private Animator? Animator => Node.FindInChildren<Animator>();

    public IEnumerator<Step> Arrive()
    {
        if (Managers.PetBuilder.GetLatestUsesrPet() is { } pet)
        {
            _hasParts = true;
            yield return Step.Through(Managers.Inventory.LoadType(InvType.PetPart));
            StandIn.IsSwitchedOn = Managers.PetBuilder.InstantiatePet(pet, Node) == null;
        }

        yield return Step.Seconds(1);
        Animator?.SetTrigger("Wave");
        yield return Step.Until(() => Managers.InputManager.TouchCount > 0);
        if (Node.FindInParents<Canvas>()?.ShownBy is { } camera)
            Node.Add(new FingerWatcher { Camera = camera, Distance = FingerDistance });
    }

    /// <summary>Before the next location loads what it needs.</summary>
    public void Leave()
    {
        if (_hasParts)
            Managers.Inventory.UnloadType(InvType.PetPart);
    }

    public void Rejoice() => Animator?.SetTrigger(Chance.Pick(new[] { "Jump", "HappySpin", "WaveHello_TwoHands" }));

    public void Tickle()
    {
        Animator?.SetTrigger("React");
        Managers.SoundManager.PlaySound(Giggle);
    }
}
