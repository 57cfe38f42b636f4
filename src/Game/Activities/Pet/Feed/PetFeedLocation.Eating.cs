/*
 * Handles a bite from the snap to the pet's opinion. TriggerChomp starts the Bite routine, which
 * collects the treats in ChompTrigger, puts each through EatTreat, chews, then passes them to
 * TreatReaction and destroys them. _eatenTreats holds them between those steps, and _bite tells
 * whether the routine still runs, so that one bite at a time takes place.
 */
namespace Pelmora.Activities.Pet.Feed;

/// <summary>The pet bites, chews, and shows what it thinks.</summary>
public sealed partial class PetFeedLocation
{
    private const float SlurpSeconds = 0.16f;
    private static readonly float[] ChewSeconds = [0.2f, 0.7f, 1.15f, 1.6f];

    private readonly List<PetTreat> _eatenTreats = [];
    private FrameTask? _bite;

    /// <summary>The mouth, and all around it that the pet can snap at.</summary>
    public required TreatTrigger ChompTrigger { get; set; }

    /// <summary>Crumbs that fall from the mouth.</summary>
    public Template? ChewFX { get; set; }

    /// <summary>The puff in which a treat goes.</summary>
    public required Template TreatEatenFX { get; set; }

    public bool IsBiting => _bite is { Running: true };

    /// <param name="treat">none for one that is only about to arrive</param>
    public void TriggerChomp(PetTreat? treat)
    {
        // Null passes, as the treats to eat are only looked up after the snap; a held treat is
        // turned away.
        if (IsBiting || IsLeaving || treat != null && treat == _treat)
            return;
        Log.Warning("START CHOMP!", isRoutine: true);
        _bite = Run(Bite());
    }

    private IEnumerator<Step> Bite()
    {
        TriggerPetAnimation(AnimNames.PET_Chomp);
        yield return Step.Seconds(0.13f);
        // The pet may have gone during the wait.
        if (_pet == null)
            yield break;
        foreach (var treat in ChompTrigger.GetContainedTreats().Where(treat => treat != _treat).ToArray())
            EatTreat(treat);
        // An empty snap ends here, so no chewing or judgement follows.
        if (_eatenTreats.Count == 0)
            yield break;

        yield return Step.Seconds(0.35f);
        ClearLookTarget(0);
        TriggerPetAnimation(AnimNames.PET_Chew);
        foreach (var seconds in ChewSeconds)
            Tween.Wait(seconds, TriggerChewFX, "chewFXAnim");
        yield return Step.Seconds(2);
        // Comes before the nodes are destroyed, since the reaction still reads the treats.
        TreatReaction(_eatenTreats);
        ClearEatenTreats();
        yield return Step.Seconds(1);
    }

    private void EatTreat(PetTreat treat)
    {
        Tween.Wait(0.75f, TreatEatenFX.Spawn(Node, treat.Node.Position).Destroy, "treatEatenStop");
        Slurp(treat.Node);
        _eatenTreats.Add(treat);
        TakeOutOfPlay(treat);
        Hints.Complete(PetFeedOnboardingStep.DragTreatToFeed);
        foreach (var line in HintLines)
            Managers.SoundManager.StopSounds(line);
        // VerdictOn runs at once and only the sound waits: it comes about 2.13 seconds into the
        // bite, shortly before the reaction at 2.48.
        Run(DelayPlaySound(2, Request.VerdictOn(treat)));
    }

    /// <summary>A treat counts as caught well beside the mouth, so its likeness flies the rest of the way.</summary>
    private void Slurp(Node treat)
    {
        var model = treat.Get<Model>();
        // The likeness hangs on the location and not on the treat, so taking the treat away does
        // not cut the flight short.
        var likeness = new Node("Morsel", Node) { Position = treat.Position, Rotation = treat.Rotation, WorldScale = treat.WorldScale };
        likeness.Add(new Model { Mesh = model.Mesh, Materials = model.Materials });
        Tween.MoveTo(likeness, ChompTrigger.Node.Position, SlurpSeconds, EaseType.EaseOutQuad);
        Tween.ScaleTo(likeness, 0.2f, SlurpSeconds, EaseType.EaseInQuad, likeness.Destroy);
    }

    private static IEnumerator<Step> DelayPlaySound(float seconds, SoundId verdict)
    {
        yield return Step.Seconds(seconds);
        Managers.SoundManager.PlaySound(verdict);
    }

    private void TriggerChewFX()
    {
        if (ChewFX?.Spawn(Node, ChompTrigger.Node.Position) is { } crumbs)
            Tween.Wait(5, crumbs.Destroy, "chewStop");
    }

    private void TreatReaction(IReadOnlyList<PetTreat> bite)
    {
        // Two hits lead to a new request, one gives the lukewarm reaction, none disgust. In the
        // last two cases the request stays, and the bubble of each missed part bounces.
        var (shapeHit, flavorHit) = Request.HitsIn(bite);
        if (shapeHit && flavorHit)
        {
            Signal.Send(SignalType.ActivityComplete, "PetFeed");
            ResetRequests();
            TriggerPetAnimation(AnimNames.PET_EatReactEnjoy);
        }
        else
        {
            TriggerPetAnimation(shapeHit || flavorHit ? AnimNames.PET_EatReactMeh : AnimNames.PET_EatReactDisgust);
            // The pet thinks once more of what was not right.
            if (!shapeHit)
                _treatBubble?.BounceIcon();
            if (!flavorHit)
                _flavorBubble?.BounceIcon();
        }
    }

    private void ClearEatenTreats()
    {
        foreach (var treat in _eatenTreats)
            treat.Node.Destroy();
        _eatenTreats.Clear();
    }
}
