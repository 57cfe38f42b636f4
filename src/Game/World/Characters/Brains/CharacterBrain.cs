namespace Pelmora.World.Characters.Brains;

/// <summary>
/// Decides what the character at its node does when nobody steers it: every few seconds, and whenever something happens, it
/// weighs all that it could do and takes the best.
/// </summary>
public sealed class CharacterBrain : Component
{
    private const float SecondsBeforeFirstThought = 0.1f;
    private const float GraceSeconds = 0.5f;
    private const float ShareOfOnlookers = 0.4f;

    private readonly List<ActionDecision> _potentialActions = [];
    private bool _enabled = true;
    private FrameTask? _thinkCoroutine;
    private double _lastChangeTime;
    private ReactInfo? _reactInfo;
    private InvestigateInfo? _investigateInfo;
    private AttractedInfo? _attractedInfo;
    private CharacterAction? _nextAction;
    private double _nextActionTime;

    /// <summary>None until it has started or was switched on.</summary>
    public Character? Character { get; private set; }

    /// <summary>The least and the most seconds between the end of an action and the beginning of the next.</summary>
    public Vector2 ChangeWaitRange { get; set; }

    /// <summary>The least and the most seconds between two thoughts.</summary>
    public Vector2 WaitRange { get; set; } = new(4, 4);
    public List<CharacterTrait> Traits { get; set; } = [];

    /// <summary>Of those that score alike the earlier one wins.</summary>
    public List<ActionDecider> ActionDeciders { get; set; } = [];
    public IBrainDebugger? BrainDebugger { get; set; }

    /// <summary>None between two actions.</summary>
    public CharacterAction? CurrentAction { get; private set; }

    /// <summary>Also false while the world lets the pet greet another.</summary>
    public bool IsEnabled => _enabled && Character.Exists()
        && !(WorldEnvironment.S_World_Environment is { } world
            && world.WorldPetDirector.PetIsControlledByWorldPetDirector(Character.Id)
            && Managers.PetBuilder.IsPet(Character.Id));

    public void SetEnabled(bool enabled)
    {
        Enabled |= enabled;
        _enabled = enabled;
        // A pet may be called somewhere right after it was switched on, so it has to listen from now on.
        if (enabled)
            WakeUp();
        (CurrentAction ?? _nextAction)?.SetEnabled(enabled);
        if (enabled)
            ChooseAction(immediate: false);
    }

    /// <summary>Thinks now. When no action scores above 0, the current one goes on.</summary>
    public void ChooseAction(bool immediate)
    {
        if (!IsEnabled || CurrentAction?.Interruptible() == false)
            return;
        ClearPotentialDecisions();
        foreach (var decider in ActionDeciders)
            decider.GeneratePotentialDecisions();
        if (GetBestPotentialAction() is { } best)
            SetAction(best.Action, best.Target, immediate);
    }

    public void SetAction(ActionDecision decision) => SetAction(decision.Action, decision.Target, immediate: false);

    /// <summary>Ends the current action, and takes the place of one that was about to begin.</summary>
    public void SetAction(CharacterAction action, ActionTarget? target, bool immediate)
    {
        if (!IsEnabled)
            return;
        var ended = CurrentAction;
        CurrentAction = null;
        ended?.End();
        action.SetTarget(target);
        _nextAction = action;
        if (immediate)
            Begin(action);
        else
            _nextActionTime = Clock.Seconds + Chance.Range(ChangeWaitRange.X, ChangeWaitRange.Y);
    }

    public CharacterTrait? FindTrait(TraitType type)
    {
        foreach (var trait in Traits)
        {
            if (trait.Type == type)
                return trait;
        }

        return null;
    }

    public float GetTraitValue(TraitType type) => FindTrait(type)?.GetValue() ?? 0;
    public void SetTraitValue(TraitType type, float value) => FindTrait(type)?.SetValue(value);

    public ReactInfo? GetReactInfo() => _reactInfo;
    public void ClearReactInfo() => _reactInfo = null;
    public InvestigateInfo? GetInvestigateInfo() => _investigateInfo;
    public void ClearInvestigateInfo() => _investigateInfo = null;
    public AttractedInfo? GetAttractedInfo() => _attractedInfo;
    public void ClearAttractedInfo() => _attractedInfo = null;

    /// <summary>Left out when an earlier one has the same score.</summary>
    public void AddPotentialDecision(ActionDecision decision)
    {
        if (_potentialActions.BinarySearch(decision) is < 0 and var place)
            _potentialActions.Insert(~place, decision);
    }

    public ActionDecision? GetBestPotentialAction()
    {
        if (_potentialActions is not [.., var best])
            return null;
        BrainDebugger?.LogChoice(best, _potentialActions);
        return best;
    }

    public void ClearPotentialDecisions() => _potentialActions.Clear();

    /// <summary>Never calls when its node is switched off, now or meanwhile.</summary>
    public void WaitAndDoCallback(float seconds, Action callback)
    {
        if (Node.IsActive)
            Run(Wait());

        IEnumerator<Step> Wait()
        {
            yield return Step.Seconds(seconds);
            callback();
        }
    }

    protected override void OnStart() => WakeUp();

    protected override void OnEnabled()
    {
        if (_thinkCoroutine is not { Running: true })
            _thinkCoroutine = Run(Think());
    }

    protected override void Update()
    {
        if (!IsEnabled)
            return;
        foreach (var trait in Traits)
            trait.UpdateValue();
        if (_nextAction != null && Clock.Seconds >= _nextActionTime)
            Begin(_nextAction);
        CurrentAction?.UpdateAction();
    }

    private void WakeUp()
    {
        if (Character != null)
            return;
        Character = Node.Get<Character>();
        Listen(SignalType.TriggerReaction, OnReaction);
        Listen(SignalType.TriggerInvestigate, OnInvestigate);
        Listen(SignalType.TriggerAttracted, OnAttracted);
        foreach (var trait in Traits)
            trait.Init();
        foreach (var decider in ActionDeciders)
            decider.Init(this);
    }

    private IEnumerator<Step> Think()
    {
        yield return Step.Seconds(SecondsBeforeFirstThought);
        while (true)
        {
            _lastChangeTime = Clock.Seconds;
            ChooseAction(immediate: false);
            var wait = Chance.Range(WaitRange.X, WaitRange.Y);
            var grace = wait < GraceSeconds ? 0 : GraceSeconds;
            // An action that begins meanwhile gets its full time.
            do
                yield return Step.Seconds(wait - (float)(Clock.Seconds - _lastChangeTime));
            while (Clock.Seconds - _lastChangeTime < wait - grace);
        }
    }

    private void Begin(CharacterAction action)
    {
        (CurrentAction, _nextAction, _lastChangeTime) = (action, null, Clock.Seconds);
        action.Begin(Character!);
    }

    private void OnReaction(ReactInfo info)
    {
        if (!IsMeant(info.Target, info.Source, info.Range))
            return;
        _reactInfo = info;
        Rouse(TraitType.REACTIVE);
    }

    private void OnInvestigate(InvestigateInfo info)
    {
        if (!IsMeant(info.TargetCharacter, info.Source, info.Range)
            || info.TargetCharacter == null && Chance.Value > ShareOfOnlookers)
            return;
        _investigateInfo = info;
        Rouse(TraitType.CURIOUS);
    }

    private void OnAttracted(AttractedInfo info)
    {
        if (info.TargetCharacter != Character)
            return;
        _attractedInfo = info;
        Rouse(TraitType.ATTRACTION_TO_TARGET);
    }

    private bool IsMeant(Character? target, Node? source, float range) =>
        (target == null || target == Character)
        && (!source.Exists() || Vector3.Distance(source.Position, Node.Position) <= range);

    private void Rouse(TraitType trait)
    {
        SetTraitValue(trait, 1);
        ChooseAction(immediate: false);
    }
}
