using Pelmora.Engine.Animation;

namespace Pelmora.WorldProps.Fishing;

/// <summary>The steps of fishing, named like the triggers of the rod's animator.</summary>
public enum FishingStep
{
    Cast,
    Nibble,
    Bite,
    Tug,
    ReelIn,
    Release,
    Missed,
}

/// <summary>Tap to cast, wait for the bite, tap to tug and reel in. Once a day a treasure chest may hang on the hook.</summary>
public sealed class FishingRod : Component
{
    private const float MarkerCheckSeconds = 3;
    private const float SecondsToSeeCatch = 1;

    /// <summary>For each step; a tug has none.</summary>
    private static readonly SoundId[] PoleSounds =
        [
            "Fishing_Casting_Line", "Fishing_Line_Bite", "Fishing_Yank_Pole", default, "Fishing_Reel_Empty_Hook",
            "Fishing_Flick_Pole", "Fishing_Reel_Empty_Hook",
        ];

    private CatchTable? _catches;
    private int _nibblesCount;
    private int _tugsCount;
    private bool _clearCatch;
    private bool _isChest;

    /// <summary>It hangs on the hook until the child has opened it.</summary>
    private bool _holdsChest;
    private FrameTask? _delay;
    private FrameTask? _nibbling;

    public int CatchAttempts { get; set; } = 10;

    /// <summary>Shows that the chest of today has been found.</summary>
    public required Node FoundChestObject { get; set; }

    // Templates with a FishingRodCatch.
    public required Template ChestCatch { get; set; }
    public required IReadOnlyList<Template> PotentialCatch { get; set; }
    public IReadOnlyList<Template> PotentialCatchIncreasedChance { get; set; } = [];

    /// <summary>The share that each of the special catches has of all.</summary>
    public IReadOnlyList<float> CatchChance { get; set; } = [];

    public required Node HookAttach { get; set; }
    public required Node ReleaseAttach { get; set; }
    public required Collider Collider { get; set; }

    /// <summary>It goes with the hook, since what splashes is what a child touches.</summary>
    public required Collider FloatCollider { get; set; }
    public required Collider CatchCollider { get; set; }

    public float AnimLength_Cast { get; set; } = 1.167f;
    public float AnimLength_ReelIn { get; set; } = 1;
    public float AnimLength_Release { get; set; } = 2.458f;
    public float AnimLength_Missed { get; set; } = 2.5f;
    public int NibblesMin { get; set; }
    public int NibblesMax { get; set; } = 3;
    public int TugsMin { get; set; }
    public int TugsMax { get; set; } = 3;

    // The seconds before each nibble, and before the bite.
    public float DelayMin { get; set; } = 0.7f;
    public float DelayMax { get; set; } = 2;

    /// <summary>The step that comes next.</summary>
    public FishingStep TriggerIndex { get; private set; }

    private static bool IsChestDue => WorldEnvironment.IsNextDay(SaveUtil.Rewards.LastFishingRewardTime);

    private Animator Animator => field ??= Node.Get<Animator>();
    private Node? Hanging => HookAttach.Children.Count > 0 ? HookAttach.Children[0] : null;

    /// <summary>A tap on the rod, on its float or on its catch.</summary>
    public void Trigger()
    {
        if (_holdsChest)
        {
            // Who taps the rod means what hangs on it.
            Hanging?.FindInChildren<ChestBehavior>()?.Node.Get<Touchable>().Tap(default, default);
            return;
        }

        WorldEnvironment.S_World_Environment?.WorldPetDirector.AttractPet(Node, $"Fishing-{GetHashCode()}");
        PlayStepSound();
        CatchCollider.Enabled = false;
        switch (TriggerIndex)
        {
            case FishingStep.Cast:
                _nibblesCount = Chance.Range(NibblesMin, NibblesMax + 1);
                Perform(FishingStep.Cast, AnimLength_Cast);
                break;
            case FishingStep.Nibble or FishingStep.Bite:
                _nibbling?.Stop();
                Perform(FishingStep.Missed, AnimLength_Missed);
                break;
            case FishingStep.Tug:
                _tugsCount--;
                Perform(FishingStep.Tug, 0);
                break;
            case FishingStep.ReelIn:
                ReelIn();
                break;
            default:
                Release();
                break;
        }
    }

    public void OnChestSelected(Node chest)
    {
        if (!chest.Exists() || Hanging is not { } hanging || chest.Parent != hanging)
            return;
        CatchCollider.Enabled = false;
        Release();
    }

    public FishingStep AdvanceTrigger(FishingStep step) => step switch
    {
        FishingStep.Cast or FishingStep.Nibble => _nibblesCount > 0 ? FishingStep.Nibble : FishingStep.Bite,
        FishingStep.Bite or FishingStep.Tug => _tugsCount > 0 ? FishingStep.Tug : FishingStep.ReelIn,
        FishingStep.ReelIn => FishingStep.Release,
        _ => FishingStep.Cast,
    };

    public CatchTable SetCatchChances() => _catches = new(PotentialCatch.Count, CatchChance);

    public Template SelectCatch() =>
        PotentialCatch.Concat(PotentialCatchIncreasedChance)
            .ElementAt((_catches ?? SetCatchChances()).Draw(Chance, CatchAttempts));

    protected override void OnStart()
    {
        Run(KeepMarkerTrue());
        SetCatchChances();
        Listen(SignalType.ChestSelect, OnChestSelected);
    }

    private void ReelIn()
    {
        var template = SelectCatch();
        _isChest = _holdsChest = IsChestDue && Chance.Range(0, 10) > 7;
        var caught = (_isChest ? ChestCatch : template).Spawn<FishingRodCatch>(HookAttach);
        (caught.Node.LocalPosition, caught.Node.LocalScale) = (new(0, caught.HookOffset, 0), Vector3.One);
        // Small hands tap on in a burst, and would throw it back unseen.
        Perform(FishingStep.ReelIn, AnimLength_ReelIn + (_isChest ? 0 : SecondsToSeeCatch));
    }

    private void Release()
    {
        if (Hanging is { } caught)
        {
            caught.SetParent(ReleaseAttach, keepWorldPlace: false);
            caught.LocalPosition = Vector3.Zero;
        }

        (_clearCatch, _holdsChest) = (true, false);
        Perform(FishingStep.Release, AnimLength_Release);
    }

    /// <summary>Shows a step, and takes no taps on the rod while it lasts.</summary>
    private void Perform(FishingStep step, float seconds)
    {
        Animator.ResetAllTriggers();
        Animator.SetTrigger(step.ToString());
        TriggerIndex = AdvanceTrigger(step);
        Collider.Enabled = FloatCollider.Enabled = step == FishingStep.Tug;
        _delay?.Stop();
        _delay = Run(Delay(seconds));
    }

    private IEnumerator<Step> Delay(float seconds)
    {
        yield return Step.Seconds(seconds);
        if (TriggerIndex is FishingStep.Nibble or FishingStep.Bite)
        {
            _nibbling?.Stop();
            _nibbling = Run(Nibble());
        }

        if (_clearCatch && ReleaseAttach.Children is [var released, ..])
        {
            released.Destroy();
            _clearCatch = false;
        }

        if (_isChest)
        {
            _isChest = false;
            Managers.SoundManager.PlaySound("Fishing_Chest");
        }

        Collider.Enabled = FloatCollider.Enabled = true;
        CatchCollider.Enabled = TriggerIndex == FishingStep.Release && !_holdsChest;
    }

    private IEnumerator<Step> Nibble()
    {
        while (_nibblesCount >= 0)
        {
            yield return Step.Seconds(Chance.Range(DelayMin, DelayMax));
            PlayStepSound();
            Animator.SetTrigger(TriggerIndex.ToString());
            if (--_nibblesCount < 0)
                _tugsCount = Chance.Range(TugsMin, TugsMax + 1);
            TriggerIndex = AdvanceTrigger(TriggerIndex);
        }
    }

    private void PlayStepSound()
    {
        if (PoleSounds[(int)TriggerIndex] is { IsNone: false } sound)
            Managers.SoundManager.PlaySound(sound);
    }

    private IEnumerator<Step> KeepMarkerTrue()
    {
        while (true)
        {
            FoundChestObject.IsSwitchedOn = ManagerDirector.Inst != null
                && WorldEnvironment.S_World_Environment != null && !IsChestDue;
            yield return Step.Seconds(MarkerCheckSeconds);
        }
    }
}
