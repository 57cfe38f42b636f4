namespace Pelmora.Pets.Behaviors;

/// <summary>
/// A pet that is dropped into the trigger on its node, or strolls into it, walks in, vanishes, and comes out of another portal.
/// It sends one pet at a time, and may receive one meanwhile. Its front is where its node looks.
/// </summary>
public sealed class PetPortal : Component, ITriggerEnter, ITriggerExit
{
    private const float WayIn = 2;
    private const float WayOut = 4;
    private const float ExitScatter = 2;

    private FrameTask? _wait;
    private FrameTask? _arrival;
    private Character? _waitingPet;
    private Character? _transferredPet;

    /// <summary>What is hidden of the pet that goes, and of the one that comes.</summary>
    private IReadOnlyList<Drawable> _transferredPetRenderers = [];
    private IReadOnlyList<Drawable> _arrivingPetRenderers = [];

    /// <summary>A pet comes out of any of them.</summary>
    public IReadOnlyList<PetPortal> LinkedPortals { get; set =>
        field = [.. value.Where(portal => portal != null && portal != this)]; } = [];

    /// <summary>A pet has arrived when no more than this is left of its way.</summary>
    public float DestinationThreshold { get; set; } = 0.1f;

    /// <summary>Switched on while a pet goes or comes.</summary>
    public Node? PortalEffect { get; set; }

    public void OnTriggerEnter(Collider other)
    {
        if (PetWithBody(other) is not { BeingTransferred: false } pet || pet == _transferredPet || _wait is { Running: true }
            || LinkedPortals.Count == 0)
            return;
        // Who is called somewhere only passes by, and would be thrown back.
        if (pet.Brain?.GetAttractedInfo() != null)
            return;

        _waitingPet = pet;
        _wait = Run(WaitAndSend(pet));
    }

    public void OnTriggerExit(Collider other)
    {
        if (PetWithBody(other) is { } pet && pet == _waitingPet)
            CancelPetTransfer(pet);
    }

    /// <summary>Lets a pet come out, whose renderers another portal has switched off.</summary>
    public void TransferPet(Character pet, IReadOnlyList<Drawable> renderers)
    {
        // The one before is out of the way by now, or nearly.
        CancelPetTransfer(_transferredPet);
        (_transferredPet, _arrivingPetRenderers) = (pet, renderers);
        _arrival = Run(Arrive(pet));
    }

    /// <summary>
    /// The pet is seen again, and goes on with its day where it is. Another one that is on its way is not disturbed.
    /// </summary>
    public void CancelPetTransfer(Character? pet)
    {
        if (pet == null)
            return;

        if (pet == _waitingPet)
        {
            _wait?.Stop();
            Show(_transferredPetRenderers, true);
            (_waitingPet, _transferredPetRenderers) = (null, []);
        }
        else if (pet == _transferredPet)
        {
            _arrival?.Stop();
            Show(_arrivingPetRenderers, true);
            (_transferredPet, _arrivingPetRenderers) = (null, []);
        }
        else
        {
            return;
        }

        StopWatching(pet);
        SetEffectActive(false);
        if (pet is not { IsDestroyed: false, BeingTransferred: true })
            return;

        pet.BeingTransferred = false;
        pet.LetGo(this);
    }

    public void SetEffectActive(bool active) => PortalEffect?.IsSwitchedOn = active;

    public void SetTransferredPetRenderers(IReadOnlyList<Drawable> renderers) => _transferredPetRenderers = renderers;

    // A portal goes with its district, and the pets stay.
    protected override void OnDisabled()
    {
        CancelPetTransfer(_waitingPet);
        CancelPetTransfer(_transferredPet);
    }

    private static Character? PetWithBody(Collider collider) =>
        collider.Node.FindInParents<Character>() is { } pet && pet.DragEnvObject?.Node == collider.Node ? pet : null;

    private static void Show(IReadOnlyList<Drawable> renderers, bool isShown)
    {
        foreach (var renderer in renderers)
        {
            if (renderer.Exists())
                renderer.Enabled = isShown;
        }
    }

    private IEnumerator<Step> WaitAndSend(Character pet)
    {
        yield return Step.Until(() => pet.IsDestroyed
            || pet is { IsBehaviorEnabled: true, Agent.Enabled: true, BeingTransferred: false });
        if (pet.Exists())
        {
            Signal.Send(SignalType.PetEnteredPortal, pet.Id);
            Watch(pet);
            pet.BeingTransferred = true;
            pet.Brain?.ClearInvestigateInfo();
            pet.Hold(this, walks: true);
            yield return Step.Seconds(1);

            pet.SetDestination(Node.Position - Node.Forward * WayIn);
            yield return Step.Seconds(0.2f);
            yield return Step.Until(() => !IsOnItsWay(pet));
        }

        if (pet.Exists())
        {
            SetEffectActive(true);
            SetTransferredPetRenderers(pet.Node.FindAll<Drawable>().FindAll(renderer => renderer.Enabled));
            Show(_transferredPetRenderers, false);
            pet.Agent?.Enabled = false;
            yield return Step.Seconds(0.5f);
        }

        var (destination, hidden) = (Chance.Pick(LinkedPortals), _transferredPetRenderers);
        if (pet.IsDestroyed || !destination.IsRunning)
        {
            CancelPetTransfer(pet);
            yield break;
        }

        StopWatching(pet);
        (_waitingPet, _transferredPetRenderers) = (null, []);
        destination.TransferPet(pet, hidden);
        SetEffectActive(false);
    }

    private IEnumerator<Step> Arrive(Character pet)
    {
        Watch(pet);
        SetEffectActive(true);
        pet.Hold(this, walks: true);
        pet.PutAt(Node.Position);
        pet.Node.Rotation = Node.Rotation;
        var exit = Node.Position + Node.Forward * WayOut + Chance.InsideBall() * ExitScatter;
        pet.Agent?.Enabled = true;
        yield return Step.NextFrame;

        pet.WarpAgent();
        pet.SetDestination(exit);
        yield return Step.Frames(2);

        Show(_arrivingPetRenderers, true);
        yield return Step.Until(() => !IsOnItsWay(pet));
        if (pet.Exists())
        {
            pet.LetGo(this);
            pet.Brain?.ChooseAction(immediate: true);
            SetEffectActive(false);
            yield return Step.Seconds(2);
            pet.BeingTransferred = false;
        }

        CancelPetTransfer(pet);
    }

    private bool IsOnItsWay(Character pet) =>
        pet.Exists() && pet.Agent is { IsRunning: true, IsOnFloor: true } agent && agent.RemainingDistance > DestinationThreshold;

    private void Watch(Character pet)
    {
        if (pet.DragEnvObject is not PetDrag drag)
            return;

        Listen(drag.OnSelect, CancelPetTransfer);
        Listen(drag.OnDrag, CancelPetTransfer);
    }

    private void StopWatching(Character pet)
    {
        if (pet.DragEnvObject is not PetDrag drag)
            return;

        StopListening(drag.OnSelect, CancelPetTransfer);
        StopListening(drag.OnDrag, CancelPetTransfer);
    }
}
