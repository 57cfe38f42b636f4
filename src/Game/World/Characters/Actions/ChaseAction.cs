/*
 * Offers the free characters near the pet as targets, then runs after the chosen one at a speed of
 * its own. UpdateAction renews the destination in each step, as the other may move, until the gap
 * is below CatchDist; Catch then sends a reaction signal, celebrates and lets the brain choose
 * again. The speed override set in Begin lasts until End.
 */
namespace Pelmora.World.Characters.Actions;

/// <summary>Plays catch with another pet of its habitat.</summary>
public sealed class ChaseAction : CharacterAction
{
    private const float SecondsOfTriumph = 4;

    private TargetStock<CharacterTarget> _stock = null!;
    private Character? _target;

    public float CatchDist { get; set; } = 2;
    public float MaxTargetDist { get; set; } = 20;

    /// <summary>The greatest speed of a chase, as a multiple of the usual one.</summary>
    public float SpeedBuff { get; set; } = 2;

    public void ChaseTarget(Character character) => _target = character;
    public void ClearTarget() => _target = null;

    public override void Init(Character character)
    {
        base.Init(character);
        _stock = new();
    }

    public override void GetPotentialTargets(List<ActionTarget> targets)
    {
        if (EnvironmentMap.OfHabitat is not { } map)
            return;
        foreach (var other in map.Characters)
        {
            if (other != Character && other.Exists() && other.Node.IsActive && !other.EngagedWithObject.Exists()
                && Vector3.Distance(Place, other.Node.Position) <= MaxTargetDist)
                _stock.AddTo(targets).Target = other;
        }
    }

    public override void SetTarget(ActionTarget? target)
    {
        if (target is CharacterTarget chased)
            _target = chased.Target;
    }

    public override void Begin(Character character)
    {
        base.Begin(character);
        // With a SpeedBuff of 2 the pet runs at 1.6 to 2 times its base speed.
        Character.SetSpeedOverride(SpeedBuff * Chance.Range(0.8f, 1f) * Character.GetBaseSpeed());
    }

    public override void UpdateAction()
    {
        if (!IsEnabled || !_target.Exists())
            return;
        if (Vector3.Distance(Place, _target.Node.Position) >= CatchDist)
            Character.SetDestination(_target.Node.Position);
        else
            Catch(_target);
    }

    public override void End()
    {
        base.End();
        Character.ClearSpeedOverride();
    }

    private void Catch(Character caught)
    {
        // A brain ignores a reaction whose source is farther off than Range. A catch needs a gap
        // below CatchDist, so 1.5 times that leaves a margin: 3 against 2.
        Signal.Send(SignalType.TriggerReaction,
            new ReactInfo { Source = Character.Node, FaceSource = true, Target = caught, Range = CatchDist * 1.5f });
        GoToState(AnimNames.PET_Happy);
        Brain.SetTraitValue(TraitType.PLAYFUL, 0);
        // Without a target UpdateAction returns early, so the catch is not repeated in every step
        // of the triumph.
        ClearTarget();
        Stop();
        Brain.WaitAndDoCallback(SecondsOfTriumph, () => Brain.ChooseAction(immediate: false));
    }
}
