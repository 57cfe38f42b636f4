using Pelmora.Engine.Animation;

namespace Pelmora.Progression.Rewards;

// From the chest's flight to the opening of its lid.
public sealed partial class Reward_Ctrl
{
    private const float PanelTravel = 2000;
    private const float SecondsUntilAskedAgain = 25;

    private bool _hasLanded;
    private bool _isTapped;
    private bool _isOpen;
    private bool _wiggleStarted;

    /// <summary>The values of the animators' "Anim".</summary>
    private enum ChestMove
    {
        Nudge = 1,
        Spin,
        Open,
    }

    /// <summary>Holds chest and prize. Its upper edge sinks as the prize rises, as if the child looked up.</summary>
    public required Node Panel { get; set; }
    public IReadOnlyList<Animator> ChestAnims { get; set; } = [];
    public required Node ChestContainer { get; set; }
    public required Node ChestRot { get; set; }
    public required Node StandardChest { get; set; }
    public required Node WorldChest { get; set; }
    public required Node ChestClickable { get; set; }
    public required Node ChestLight { get; set; }

    /// <summary>Every chest of the game reports this after a while, so it counts only between the landing and the tap.</summary>
    public void EndSpin()
    {
        if (_hasLanded && !_isTapped)
            _state.SetState(RewardState.ChestReady);
    }

    /// <summary>The chest asks to be opened, again and again.</summary>
    public void Wiggle()
    {
        if (_wiggleStarted || !_state.Is(RewardState.ChestReady))
            return;
        _wiggleStarted = true;
        Nudge();

        void Nudge()
        {
            Managers.SoundManager.PlaySound("TreasureChest_Nudge");
            Move(ChestMove.Nudge);
            Tween.Wait(3, Nudge, ChestTag);
        }
    }

    public void TapChest()
    {
        if (!_state.Is(RewardState.ChestReady))
            return;
        Log.Message("Chest Tap");
        _isTapped = true;
        _state.SetState(RewardState.Animating);
        Tween.Kill(ChestTag);
        Managers.SoundManager.EndQuestion(ChestClickable);
        Managers.SoundManager.PlaySound("TreasureChest_EarnPoints");
        Log.Message("PlayChestOpen");
        Move(ChestMove.Open);
    }

    /// <summary>The lid has opened.</summary>
    public void ChestLightBurst()
    {
        if (_isOpen || !_isTapped)
            return;
        _isOpen = EggContainer.IsSwitchedOn = ChestLight.IsSwitchedOn = true;
        ChestClickable.IsSwitchedOn = false;
        if (_currentReward != null)
            UnseenPrizes.Remove(_currentReward);
        Managers.SoundManager.PlaySound("TreasureChest_Open");
        HopOut();
    }

    /// <summary>Puts the chest above the screen, ready to come in once more.</summary>
    public void ResetChest()
    {
        Panel.IsSwitchedOn = true;
        Panel.UseBox().Place = new(0, PanelTravel);
        (ChestContainer.LocalPosition, ChestContainer.LocalScale) = (new(305, 1855, -41), new(0.8f));
        (ChestRot.LocalAngles, ChestRot.LocalScale) = (new(24, 235, 26), Vector3.One);
        Move(ChestMove.Nudge);
    }

    private void FlyIn()
    {
        var set = Tween.CreateSet(ChestTag, ShowRewardBackground);
        set.AddTrack(1).AddSquashes(ChestContainer, EaseType.EaseOutQuad, (1.2f, 0.6f, 0.1f), (0.9f, 1.1f, 0.1f),
            (1, 0.9f, 0.1f), (1, 1, 0.1f));
        set.AddTrack(2).AddLocalMoveTo(ChestContainer, new(-3, -81, -720), 0.4f, EaseType.EaseInCubic);
        set.AddTrack(3).AddLocalRotateTo(ChestRot, new(3.5f, 209.3f, 0.4f), 0.4f, EaseType.EaseInOutQuad);
        set.Play();
    }

    private void ShowRewardBackground()
    {
        ChestClickable.IsSwitchedOn = RewardBackground.IsSwitchedOn = true;
        AskForTap();
        Managers.SoundManager.PlaySound("TreasureChest_LandSpin");
        Move(ChestMove.Spin);
        Tween.Wait(1, () =>
        {
            _hasLanded = true;
            EndSpin();
        }, ChestTag);
        Managers.DialogManager.Remove(SectionMenu);
    }

    /// <summary>The chest hides the game behind it, which must not go on giving orders.</summary>
    private void AskForTap()
    {
        if (!Managers.SoundManager.IsBehindQuestion(ChestClickable))
            Managers.SoundManager.Ask(ChestClickable, _isWorldChest ? "SpecialChest" : "TreasureChest_TapTheChest");
        Tween.Wait(SecondsUntilAskedAgain, AskForTap, ChestTag);
    }

    private void Move(ChestMove move)
    {
        foreach (var animator in ChestAnims)
            animator.SetInt("Anim", (int)move);
    }
}
