/*
 * Walks a pet to an object that has an InvestigateComponent, looks it over for some seconds and
 * then lets the brain choose again. Targets come from the brain's InvestigateInfo or, without a
 * usable one, from a search of the surroundings. UpdateAction goes from walking through Arrive to
 * LookOver, with _investigating and _done marking the stage. End drops the target, so it has to
 * run before SetTarget, as it does in the brain's SetAction.
 */
namespace Pelmora.World.Characters.Actions;

/// <summary>Walks up to an interesting thing and looks it over, or gets in where a pet can.</summary>
public sealed class InvestigateAction : CharacterAction
{
    private const float StepBeforeTarget = 0.25f;
    private const float UsualRange = 5;

    private TargetStock<EnvObjectTarget> _stock = null!;
    private List<EnvObject> _near = null!;
    private EnvObject? _target;
    private InvestigateComponent? _info;
    private bool _investigating;
    private bool _done;
    private double _finishTime;

    [NamesPetState] public string InvestigateAnim { get; set; } = AnimNames.PET_Investigate;

    /// <summary>In seconds.</summary>
    public float Wait { get; set; } = 4;
    public float ArriveDist { get; set; } = 2;

    /// <summary>How far it looks around by itself.</summary>
    public float InterestRange { get; set; } = 10;

    public override void Init(Character character)
    {
        base.Init(character);
        (_stock, _near) = (new(), []);
    }

    public override void GetPotentialTargets(List<ActionTarget> targets)
    {
        // A usable call shuts out the search, even when Offer then rejects its source. A Range of
        // 0 or less sets no limit here.
        if (Brain.GetInvestigateInfo() is { Source: { IsDestroyed: false } source } asked
            && (asked.Range <= 0 || Vector3.Distance(Place, source.Position) < asked.Range))
        {
            Offer(source, targets);
            return;
        }

        (EnvironmentMap.OfHabitat ?? WorldEnvironment.S_World_Environment)?.GetParentObjectsInRange(Place, InterestRange, _near);
        foreach (var thing in _near)
            Offer(thing.MoveTarget, targets);
        _near.Clear();
    }

    public override void SetTarget(ActionTarget? target)
    {
        if (target is not EnvObjectTarget { Target: { } thing })
            return;
        (_target, _info) = (thing, thing.Find<InvestigateComponent>());
        // The brain may wait between SetTarget and Begin. The pet sets off already now, and Begin
        // sends it again from where it then stands.
        WalkToTarget();
    }

    public override void Begin(Character character)
    {
        base.Begin(character);
        (_investigating, _done) = (false, false);
        WalkToTarget();
    }

    public override void UpdateAction()
    {
        if (_done)
            return;
        if (_investigating)
            LookOver();
        else if (_target.Exists()
            && Vector3.Distance(Place, _target.Node.Position) < (_info is { ArriveDist: > 0 } ? _info.ArriveDist : ArriveDist))
            Arrive(_target);
    }

    public override bool Interruptible() => !Character.EngagedWithObject.Exists();

    public override void End()
    {
        base.End();
        (_target, _investigating) = (null, false);
        LoseInterest();
        // SetAction does not ask Interruptible, so the pet may still be engaged when the action
        // ends.
        if (Character.EngagedWithObject.Exists())
            Character.EngagedWithObject.Disengage(Character, immediate: true);
    }

    private void Offer(Node node, List<ActionTarget> targets)
    {
        if (node.Find<EnvObject>() is { } thing && node.Find<InvestigateComponent>() != null)
            _stock.AddTo(targets).Target = thing;
    }

    private void WalkToTarget()
    {
        if (!_target.Exists())
            return;
        var goal = _target.Node.Position;
        // Normalizing a zero vector would give NaN, so a pet right on the spot keeps the goal as
        // it is. Otherwise the goal lies 0.25 from the thing, on the pet's side.
        if (Vector3.Distance(Place, goal) > 1e-5f)
            goal += Vector3.Normalize(Place - goal) * StepBeforeTarget;
        Character.SetDestination(FloorMap.Current.Nearest(goal, _info is { Range: > 0 } ? _info.Range : UsualRange) ?? goal);
    }

    private void Arrive(EnvObject thing)
    {
        Brain.SetTraitValue(TraitType.CURIOUS, 0);
        StopHard();
        GoToState(_info is { InvestigateAnimOverride.Length: > 0 } ? _info.InvestigateAnimOverride : InvestigateAnim);
        (_investigating, _finishTime) = (true, Now + (_info is { WaitOverride: > 0 } ? _info.WaitOverride : Wait));
        if (Character.DragEnvObject != null && thing.Engageable)
            thing.Engage(Character, immediate: false);
    }

    private void LookOver()
    {
        if (_target.Exists())
            Face(_target.Node.Position);
        if (Now <= _finishTime)
            return;
        // Sets _done before the choice. If no action scores above 0, or the pet is engaged, this
        // one stays current, and UpdateAction then does nothing more.
        LoseInterest();
        Brain.ChooseAction(immediate: false);
    }

    private void LoseInterest()
    {
        (_info, _done) = (null, true);
        Brain.ClearInvestigateInfo();
        Brain.SetTraitValue(TraitType.CURIOUS, 0);
    }
}
