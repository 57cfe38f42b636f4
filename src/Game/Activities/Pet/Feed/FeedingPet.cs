/*
 * Runs the pet's side of feeding: the turns of its head, the bite, and the reaction.
 * TriggerInterest and TriggerInterestExit steer the head; TriggerChomp starts Bite, a timed
 * routine that gathers the treats near the mouth, chews, and calls JudgeBite. Eaten treats wait in
 * _eatenTreats between swallowing and judging, so they can still be compared with the request.
 * Arrive supplies the head control, and Leave stops both the routine and the head.
 */
using PetFeedOnboardingStep = Pelmora.Activities.Pet.Feed.PetFeedLocation.PetFeedOnboardingStep;

namespace Pelmora.Activities.Pet.Feed;

/// <summary>The pet keeps its eyes on a treat that comes near, bites, chews, and shows what it thinks.</summary>
public sealed class FeedingPet(PetFeedLocation bar, FeedRounds rounds, TreatTossing tossing)
{
    private const float SlurpSeconds = 0.16f;

    private static readonly float[] ChewSeconds = [0.2f, 0.7f, 1.15f, 1.6f];

    private readonly List<PetTreat> _eatenTreats = [];
    private FrameTask? _bite;
    private HeadLookController? _headLook;
    private PetTreat? _petTreatTarget;

    /// <summary>The turn of the head, towards a treat or away from it.</summary>
    private KivTween.Set? _lookAnim;

    public bool IsBiting => _bite is { Running: true };

    /// <param name="treat">none for one that is only about to arrive</param>
    public void TriggerChomp(PetTreat? treat)
    {
        // A bite that catches something blocks the next for about 3.48 seconds (0.13 + 0.35 + 2 +
        // 1); an empty snap blocks it for 0.13 only.
        if (IsBiting || bar.IsLeaving || treat != null && treat == tossing.Held)
            return;
        Log.Warning("START CHOMP!", isRoutine: true);
        _bite = bar.Run(Bite());
    }

    public void TriggerInterest(PetTreat treat)
    {
        if (IsBiting)
            return;
        bar.TriggerPetAnimation(AnimNames.PET_Anticipation);
        _petTreatTarget = treat;
        SetLookTarget(treat.Node);
    }

    public void TriggerInterestExit(PetTreat treat)
    {
        // Another treat may have drawn the eyes since, so only the one last looked at may turn
        // them away.
        if (treat != _petTreatTarget)
            return;
        ClearLookTarget(4);
        _petTreatTarget = null;
    }

    public void Arrive(Character? pet) => _headLook = pet?.Find<HeadLookController>();

    /// <summary>What was eaten counts once it is chewed, or when the child leaves before that.</summary>
    public void JudgeBite()
    {
        // The routine and an early departure may both ask; the empty list makes sure that a bite
        // counts once.
        if (_eatenTreats.Count == 0)
            return;
        TreatReaction(_eatenTreats);
        ClearEatenTreats();
    }

    public void Leave()
    {
        // Stops the routine before it can judge, so treats that are eaten but not yet counted need
        // a call of JudgeBite.
        _bite?.Stop();
        _lookAnim?.Kill();
        StopLooking();
    }

    private void StopLooking()
    {
        if (_headLook is { } look)
            (look.TargetTransform, look.Effect, look.Enabled) = (null, 0, false);
    }

    private IEnumerator<Step> Bite()
    {
        bar.TriggerPetAnimation(AnimNames.PET_Chomp);
        yield return Step.Seconds(0.13f);
        if (bar.Pet == null)
            yield break;
        // Copied first, as EatTreat takes treats out of play while the loop runs. A treat in the
        // child's hand is left alone.
        foreach (var treat in bar.ChompTrigger.GetContainedTreats().Where(treat => treat != tossing.Held).ToArray())
            EatTreat(treat);
        if (_eatenTreats.Count == 0)
            yield break;

        yield return Step.Seconds(0.35f);
        ClearLookTarget(0);
        bar.TriggerPetAnimation(AnimNames.PET_Chew);
        // All four waits start now, so crumbs fall at 0.2, 0.7, 1.15 and 1.6 seconds, within the 2
        // seconds of chewing.
        foreach (var seconds in ChewSeconds)
            bar.Tween.Wait(seconds, TriggerChewFX, "chewFXAnim");
        yield return Step.Seconds(2);
        JudgeBite();
        yield return Step.Seconds(1);
    }

    private void EatTreat(PetTreat treat)
    {
        bar.Tween.Wait(0.75f, bar.TreatEatenFX.Spawn(bar.Node, treat.Node.Position).Destroy, "treatEatenStop");
        Slurp(treat.Node);
        _eatenTreats.Add(treat);
        tossing.TakeOutOfPlay(treat);
        bar.Hints.Complete(PetFeedOnboardingStep.DragTreatToFeed);
        foreach (var line in FeedHints.HintLines)
            Managers.SoundManager.StopSounds(line);
        // The verdict is worked out now, against the request at the moment of eating, and spoken 2
        // seconds later.
        bar.DelayPlaySound(2, rounds.Request.VerdictOn(treat));
    }

    /// <summary>A treat counts as caught well beside the mouth, so its likeness flies the rest of the way.</summary>
    private void Slurp(Node treat)
    {
        var model = treat.Get<Model>();
        var likeness =
            new Node("Morsel", bar.Node) { Position = treat.Position, Rotation = treat.Rotation, WorldScale = treat.WorldScale };
        likeness.Add(new Model { Mesh = model.Mesh, Materials = model.Materials });
        bar.Tween.MoveTo(likeness, bar.ChompTrigger.Node.Position, SlurpSeconds, EaseType.EaseOutQuad);
        bar.Tween.ScaleTo(likeness, 0.2f, SlurpSeconds, EaseType.EaseInQuad, likeness.Destroy);
    }

    private void TriggerChewFX()
    {
        if (bar.ChewFX?.Spawn(bar.Node, bar.ChompTrigger.Node.Position) is { } crumbs)
            bar.Tween.Wait(5, crumbs.Destroy, "chewStop");
    }

    private void TreatReaction(IReadOnlyList<PetTreat> bite)
    {
        var (shapeHit, flavorHit) = rounds.Request.HitsIn(bite);
        if (shapeHit && flavorHit)
        {
            // Only a full hit reports completion and leads to a new request; after anything less
            // the same one stands.
            Signal.Send(SignalType.ActivityComplete, "PetFeed");
            rounds.ResetRequests();
            bar.TriggerPetAnimation(AnimNames.PET_EatReactEnjoy);
        }
        else
        {
            bar.TriggerPetAnimation(shapeHit || flavorHit ? AnimNames.PET_EatReactMeh : AnimNames.PET_EatReactDisgust);
        }
    }

    private void ClearEatenTreats()
    {
        foreach (var treat in _eatenTreats)
            treat.Node.Destroy();
        _eatenTreats.Clear();
    }

    private void SetLookTarget(Node target)
    {
        _headLook?.TargetTransform = target;
        _headLook?.Enabled = true;
        TurnHead(1, waitSeconds: 0, null);
    }

    private void ClearLookTarget(float waitSeconds) => TurnHead(0, waitSeconds, StopLooking);

    private void TurnHead(float effect, float waitSeconds, Action? then)
    {
        if (_headLook is not { Effect: var from } look)
            return;
        // The old turn must end first, or two would write Effect at once. The new one starts from
        // the value read above, such as 0.6, so the head does not jump.
        _lookAnim?.Kill();
        _lookAnim = bar.Tween.StepFunction(
            share => look.Effect = float.Lerp(from, effect, share), 0.5f, EaseType.EaseOutCubic, then, waitSeconds,
            "lookEnableAnim");
    }
}
