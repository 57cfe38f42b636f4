using Pelmora.Engine.Animation;

namespace Pelmora.Progression.Chests;

/// <summary>
/// A treasure chest. In the world it gives its prize at a tap; in the reward dialog it tells how far its movements have come.
/// </summary>
public sealed class ChestBehavior : Component
{
    internal const string PointerSource = "chest";

    private Animator? _animator;

    /// <summary>It hangs on the fishing rod, which has a chest a day of its own.</summary>
    public bool FishingReward { get; set; }

    /// <summary>What the hand points at; its own node unless another is named.</summary>
    public Node TransformTarget { get => field ?? Node; set; }

    /// <summary>Its prize has been given, and it is about to go.</summary>
    public bool IsTaken { get; private set; }

    private static Reward_Ctrl? Dialog => Managers.DialogManager.GetDialog("RewardDialog") as Reward_Ctrl;

    public void EndSpin()
    {
        Log.Message($"End Spin: {Clock.Seconds}");
        Dialog?.EndSpin();
        Dialog?.Wiggle();
    }

    public void SetToIdle()
    {
        Log.Message($"Set To Idle Event: {Clock.Seconds}");
        _animator?.SetInt("Anim", 0);
    }

    public void OpenLid()
    {
        Log.Message($"Open Lid: {Clock.Seconds}");
        Dialog?.ChestLightBurst();
    }

    public void ShowReward()
    {
        // It stays for a second, and small hands tap in bursts.
        if (IsTaken)
            return;
        // A sign may be about to lead elsewhere, and the prize would be given unseen.
        if (!FishingReward && Attention.IsTaken)
            return;
        IsTaken = true;
        Signal.Send(SignalType.ChestSelect, Node);
        Managers.RewardManager.GiveNextReward(true, FishingReward);
        Run(Vanish());
    }

    protected override void OnEnabled() => IsTaken = false;

    protected override void OnStart()
    {
        _animator = Node.FindInChildren<Animator>(evenInactive: true);
        Run(EndSpinLater());
    }

    private IEnumerator<Step> EndSpinLater()
    {
        yield return Step.Seconds(3);
        EndSpin();
    }

    private IEnumerator<Step> Vanish()
    {
        yield return Step.Seconds(1);
        if (!FishingReward)
            Managers.DialogManager.GetActiveDialog<PointerDialog>("PointerDialog")?.Close(PointerSource);
        Node.IsSwitchedOn = false;
    }
}
