/*
 * Scores one action for a brain. Init gives the decider its own copy of the action; on each choice
 * the brain calls GeneratePotentialDecisions, which has EvaluateConsiderations score each target,
 * or the action once without a target, and passes scores above 0 to the brain. The brain then
 * takes the best from all its deciders.
 */
namespace Pelmora.World.Characters.Brains;

/// <summary>An action together with the reasons for it.</summary>
public sealed class ActionDecider
{
    /// <summary>
    /// Reused from choice to choice. The entries belong to the action's stock and are filled anew
    /// next time, so an action copies what it needs out of them in SetTarget.
    /// </summary>
    private readonly List<ActionTarget> _targets = [];
    private CharacterBrain _brain = null!;
    private CharacterAction _action = null!;

    public string Name { get; set; } = "";
    public required CharacterAction ActionDefinition { get; set; }
    public float Weight { get; set; } = 1;

    /// <summary>Each target that the action finds is weighed by itself.</summary>
    public bool RequiresTargets { get; set; }
    public List<Consideration> Considerations { get; set; } = [];

    private Character Body => _brain.Character!;

    /// <summary>Called first.</summary>
    public void Init(CharacterBrain brain)
    {
        (_brain, _action) = (brain, ActionDefinition.Copy());
        // Needed before targets are asked for, since actions that lend targets make their stock
        // here.
        _action.Init(Body);
    }

    public void GeneratePotentialDecisions()
    {
        if (!RequiresTargets)
        {
            Offer(null);
            return;
        }

        // AddTo picks from the stock by the length of this list. Starting from 0 reuses the same
        // targets; otherwise old ones would be weighed again and the stock would grow.
        _targets.Clear();
        GetPotentialTargets(_targets);
        foreach (var target in _targets)
            Offer(target);
    }

    public void GetPotentialTargets(List<ActionTarget> targets) => _action.GetPotentialTargets(targets);

    /// <summary>
    /// Without considerations the loop is skipped and the product stays 1, so the score is simply
    /// Weight.
    /// </summary>
    public ActionDecision EvaluateConsiderations(ActionTarget? target)
    {
        // Each further factor below 1 would lower the product, so that an action with many reasons could never win.
        var compensation = 1 - 1f / Considerations.Count;
        var product = 1f;
        foreach (var consideration in Considerations)
        {
            var value = consideration.Evaluate(GetConsiderationInput(consideration.InputType, target));
            // With four considerations compensation is 0.75, and a value of 0.5 counts as 0.6875.
            // Four of those give about 0.22 instead of 0.06. Values of 0 and 1 stay as they are,
            // so a single 0 still rules the action out.
            product *= value + value * compensation * (1 - value);
        }

        return new(_action, target, product * Weight);
    }

    public float GetConsiderationInput(ConsiderationInputType type, ActionTarget? target) => type switch
    {
        ConsiderationInputType.NEVER => 0,
        ConsiderationInputType.ALWAYS => 1,
        ConsiderationInputType.TRAIT_SLEEPY => _brain.GetTraitValue(TraitType.SLEEPY),
        ConsiderationInputType.TRAIT_RESTLESS => _brain.GetTraitValue(TraitType.RESTLESS),
        ConsiderationInputType.TRAIT_CURIOUS => _brain.GetTraitValue(TraitType.CURIOUS),
        ConsiderationInputType.TRAIT_PLAYFUL => _brain.GetTraitValue(TraitType.PLAYFUL),
        ConsiderationInputType.TRAIT_REACTIVE => _brain.GetTraitValue(TraitType.REACTIVE),
        ConsiderationInputType.TRAIT_ATTRACTION_TO_TARGET => _brain.GetTraitValue(TraitType.ATTRACTION_TO_TARGET),
        ConsiderationInputType.DIST_TO_TARGET => GetDistanceToTarget(target),
        ConsiderationInputType.INVESTIGATE_DIST => GetNormalizedInvestigateDistance(target),
        ConsiderationInputType.TIME_SINCE_PREVIOUS => _action.GetTimeSinceLastBegin(),
        ConsiderationInputType.VISIBLE_TO_CAMERA => VisibleToCamera() ? 1 : 0,
        _ => Unsupported(type),
    };

    public float GetDistanceToTarget(ActionTarget? target) =>
        target == null ? 0 : Vector3.Distance(Body.Node.Position, target.GetPos());

    /// <summary>
    /// A thing with a Range of 10 gives 0.4 at distance 4, and 1 from distance 10 on. No thing, no
    /// component or a Range of 0 gives 0, the same as standing right at it.
    /// </summary>
    public float GetNormalizedInvestigateDistance(ActionTarget? target) =>
        (target as EnvObjectTarget)?.Target?.Find<InvestigateComponent>() is { Range: not 0 } thing
            ? Math.Clamp(GetDistanceToTarget(target) / thing.Range, 0, 1)
            : 0;

    /// <summary>Also true when there is no camera, or no collider to tell by.</summary>
    public bool VisibleToCamera() => Body.DragEnvObject?.Collider is not { } collider
        || (EnvironmentMap.OfHabitat?.EnvCam ?? Camera.Main) is not { } camera || camera.Sees(collider.Bounds);

    private static float Unsupported(ConsiderationInputType type)
    {
        Log.Warning($"Unsupported ConsiderationInputType: {type}!  Treating as NEVER!");
        return 0;
    }

    private void Offer(ActionTarget? target)
    {
        if (EvaluateConsiderations(target) is { Score: > 0 } decision)
            _brain.AddPotentialDecision(decision);
    }
}
