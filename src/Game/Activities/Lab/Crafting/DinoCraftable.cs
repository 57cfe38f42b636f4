using Pelmora.Engine.Animation;

namespace Pelmora.Activities.Lab.Crafting;

/// <summary>The dinosaur: it holds still while it is built, and moves in the world as its legs let it.</summary>
public sealed class DinoCraftable : Craftable
{
    private const float SecondsBetweenBreaks = 7;
    private const float StillMomentShare = 0.43125f;

    private readonly DinoTricks _tricks = new();
    private double _lastBreakTrigger = double.NegativeInfinity;
    private bool _isSettingUp = true;

    /// <summary>One for each kind of legs: standard, biped, short, shoes.</summary>
    [NamesParameter(nameof(Animators))] public IReadOnlyList<string> IdleTriggers { get; set; } = [];

    // What it does now and then, in turn.
    [NamesParameter(nameof(Animators))] public IReadOnlyList<string> IdleBreakTriggersStandard { get; set; } = [];
    [NamesParameter(nameof(Animators))] public IReadOnlyList<string> IdleBreakTriggersBiped { get; set; } = [];
    [NamesParameter(nameof(Animators))] public IReadOnlyList<string> IdleBreakTriggersShort { get; set; } = [];
    [NamesParameter(nameof(Animators))] public IReadOnlyList<string> IdleBreakTriggersShoes { get; set; } = [];

    /// <summary>One for each piece of the body; the fifth moves the tail.</summary>
    public IReadOnlyList<Animator> Animators { get; set; } = [];

    /// <summary>The colliders of the parts that have bones.</summary>
    public IReadOnlyList<ColliderMeshCombo> ColliderMeshCombos { get; set; } = [];

    /// <summary>In the world the whole of it is one thing to tap.</summary>
    public required Collider ClickCollider { get; set; }

    public int IndexLegs { get; private set; }
    public int IndexTail { get; private set; } = DinoTricks.UmbrellaTail;
    public int IndexSpine { get; private set; }
    public int IndexHead { get; private set; } = 3;

    public void SetLegIndex(int index)
    {
        IndexLegs = index;
        Idle();
    }

    public void SetTailIndex(int index)
    {
        IndexTail = index;
        Idle();
    }

    public void SetSpineIndex(int index)
    {
        IndexSpine = index;
        Idle();
    }

    public void SetHeadIndex(int index)
    {
        IndexHead = index;
        Idle();
    }

    public void SetAllAnims(string trigger)
    {
        if (_isSettingUp)
            return;
        ResetTriggers();
        foreach (var animator in Animators)
        {
            animator.SetTrigger(trigger);
            if (!IsInWorld)
                HoldStill(animator, trigger);
        }

        if (!IsInWorld)
            ForceColliderUpdates();
    }

    public void IdleBreak()
    {
        var now = Clock.Seconds;
        if (now - _lastBreakTrigger <= SecondsBetweenBreaks)
            return;
        ResetTriggers();
        _lastBreakTrigger = now;
        IReadOnlyList<string>[] tricks =
            [IdleBreakTriggersStandard, IdleBreakTriggersBiped, IdleBreakTriggersShort, IdleBreakTriggersShoes];
        if (_tricks.Next(tricks, IndexLegs, IndexTail, Animators) is { } trigger)
            SetAllAnims(trigger);
    }

    public void ResetTriggers()
    {
        foreach (var animator in Animators)
            animator.ResetAllTriggers();
    }

    public void ForceColliderUpdates()
    {
        foreach (var combo in ColliderMeshCombos)
            combo.UpdateColliderMesh();
    }

    protected override void OnStart()
    {
        if (!IsInWorld)
        {
            foreach (var animator in Animators)
                animator.Speed = 0;
        }

        ClickCollider.Enabled = IsInWorld;
        base.OnStart();
    }

    protected override void PostSetup()
    {
        _isSettingUp = false;
        Idle();
        if (IsInWorld)
            GreetWhenNew(this, "Dinosaur", IdleBreak);
    }

    private void Idle() => SetAllAnims(IdleTriggers[IndexLegs]);

    /// <summary>States are named like their clips.</summary>
    private static void HoldStill(Animator animator, string trigger)
    {
        animator.Advance(0.1f);
        animator.ResetTrigger(trigger);
        if (animator.CurrentClip() is not { } clip)
            return;
        animator.Play(clip.Name, 0, StillMomentShare);
        // The colliders want the pose now, not at the end of the step.
        animator.Advance(0);
    }

    /// <summary>A collider that takes the pose of the model on its node.</summary>
    public sealed class ColliderMeshCombo
    {
        public required MeshCollider MeshCollider { get; set; }

        public void UpdateColliderMesh()
        {
            if (MeshCollider.Node.IsActive)
                MeshCollider.TakePose();
        }
    }
}
