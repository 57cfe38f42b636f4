using Pelmora.Engine.Platform;

namespace Pelmora.Progression.Rewards;

// The way of dust into the meter. Fills take turns, and whoever has paid hears back exactly once.
public sealed partial class RewardManager
{
    private const string AlmostThereNotification = "AlmostUnlockedReward";

    /// <summary>The first is under way.</summary>
    private readonly Queue<Payment> _payments = [];
    private FrameTask? _filling;
    private int _amountToFill;
    private bool _isMeterGrowing;
    private bool _isRewarding;
    private bool _linkOut;

    /// <summary>The meter is full, or holds a chest that nobody had opened when the game was closed.</summary>
    public bool HasChest => _currentFill >= FillThreshold || _unseen.AreWaiting;

    /// <summary>A full meter holds a chest that is yet to come. More dust is for the one after it.</summary>
    private int DustToNextChest => FillThreshold - _currentFill % FillThreshold;

    /// <summary>The first dust of a day fills the meter, whatever its size.</summary>
    public int GetAmountForSize(CreativityRewardSize size)
    {
        var rest = FillThreshold - _currentFill;
        var isChestOnItsWay = _payments.Count > 0 && _amountToFill >= rest;
        if (IsNewRewardDay && !isChestOnItsWay)
            return DustToNextChest;
        return size switch
        {
            CreativityRewardSize.Small => 8,
            CreativityRewardSize.Medium => 15,
            CreativityRewardSize.Large => 35,
            CreativityRewardSize.Fill => rest,
            CreativityRewardSize.TwoStepFill => _currentFill == 99 ? 100 : rest - 1,
            _ => 0,
        };
    }

    /// <inheritdoc cref="AddCreativityDust(int, CreativityFillComplete?)"/>
    public void AddCreativityDust(CreativityRewardSize size, CreativityFillComplete? onComplete = null) =>
        AddCreativityDust(GetAmountForSize(size), onComplete);

    /// <summary>
    /// Fills the meter, and tells when all that follows is over. While the game closes, the dust is only kept.
    /// </summary>
    public void AddCreativityDust(int amount, CreativityFillComplete? onComplete = null)
    {
        if (!RewardsActive)
        {
            onComplete?.Invoke(CreativityFillReturnType.Fail);
            return;
        }

        _payments.Enqueue(new(Math.Max(0, amount), onComplete));
        if (Lifecycle.Current.IsClosing)
            SaveBeforeTheEnd();
        else if (_payments.Count == 1)
            _filling = Run(TakePayments());
    }

    /// <summary>The bar has grown.</summary>
    public void FinishMeterFill()
    {
        if (!_isMeterGrowing)
            return;
        _isMeterGrowing = false;
        Credit(_amountToFill);
        _amountToFill = 0;
        Managers.NotificationManager.CancelNotification(AlmostThereNotification);
        (_isRewarding, _linkOut) = (HasChest, false);
        if (_currentFill >= FillThreshold)
            GiveNextReward();
        else if (_unseen.TakeNext() is { } prize)
            Show(prize);
        // The child may stay in its game for long, and computers get switched off.
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Rewards, force: false);
    }

    /// <summary>The prize has been shown, and the meter has emptied.</summary>
    public void FinishGiveReward() => _isRewarding = false;

    /// <summary>The child follows the prize that is being shown.</summary>
    public void SetTryItOut(bool isChosen) => _linkOut = isChosen;

    /// <summary>A chest that nobody had opened when the game was closed comes before what else is new.</summary>
    private IEnumerator<Step> BringWaitingChest(LocationController location)
    {
        if (!HasChest || _payments.Count > 0 || !location.ShowRewardMeter)
            yield break;
        using var turn = Attention.Ask(Moment.Prize);
        yield return Step.Until(() => Managers.LocationManager.IsReady && turn.HasCome);
        AddCreativityDust(0);
    }

    private IEnumerator<Step> TakePayments()
    {
        while (_payments.TryPeek(out var payment))
        {
            var outcome = CreativityFillReturnType.Fail;
            yield return Step.Through(FillMeter(TakeAmountOf(payment), result => outcome = result));
            PlayEndAction(outcome);
        }
    }

    /// <summary>What it adds to the meter; nothing when that was kept already.</summary>
    private int TakeAmountOf(Payment payment)
    {
        if (payment.IsTaken)
            return 0;
        payment.IsTaken = true;
        return Adjust(payment.Amount);
    }

    private int Adjust(int amount) => Record.TotalRewards < 3 ? OnboardingAdjustAmount(amount)
        : IsSeasonPrizeNext() ? (int)MathF.Round(ThemeMultiplier * amount)
        : amount;

    /// <summary>The first three prizes come sooner.</summary>
    private int OnboardingAdjustAmount(int amount) => (Record.TotalRewards + _currentFill / FillThreshold) switch
    {
        0 => DustToNextChest,
        1 => (int)Math.Min(3f * amount, DustToNextChest),
        2 => (int)Math.Min(2f * amount, DustToNextChest),
        _ => amount,
    };

    private bool IsSeasonPrizeNext() => Managers.ThemeManager.CurrentTheme is { } theme && _rewardQueue.Picked is [var next, ..]
        && (next.Type == InvType.Egg || theme.IsRewardFromTheme(next.InventoryKey));

    private IEnumerator<Step> FillMeter(int amount, CreativityFillComplete ended)
    {
        _amountToFill = amount;
        // Over a chest that waits for its tap, the meter would let no finger through, and wait for that very chest.
        yield return Step.Until(() => Managers.DialogManager.GetDialog(RevealDialog) == null);
        var isFull = HasChest || _currentFill + amount >= FillThreshold;
        // What comes up by itself must not get between the dust and its prize.
        using var turn = isFull ? Attention.Ask(Moment.Prize) : null;
        Managers.NotificationManager.ScheduleNotificationInformation(AlmostThereNotification,
            Managers.TimeManager.LocalNow.Date.AddHours(9).AddDays(7));
        if (Meter is { IsActive: true } shown)
        {
            shown.SetUpFill();
        }
        else
        {
            bool? hasEntered = null;
            Managers.DialogManager.ShowAsync<RewardFill_Ctrl>(MeterDialog, DialogCanvas, meter => meter.SetUpFill(),
                success => hasEntered = success);
            yield return Step.Until(() => hasEntered != null);
            if (hasEntered == false)
                yield break;
            yield return Step.Seconds(0.25f);
        }

        yield return Step.Through(GrowMeter());
        yield return isFull ? Step.Until(() => !_isRewarding) : Step.Seconds(1);
        yield return Step.Through(EndShowingMeter(waits: isFull));
        if (isFull)
            EvaluateShowRateApp();
        ended(!isFull ? CreativityFillReturnType.FillMeter : _linkOut ? CreativityFillReturnType.RewardLink
            : CreativityFillReturnType.RewardContinue);
    }

    private IEnumerator<Step> GrowMeter()
    {
        _isMeterGrowing = true;
        if (Meter is { } meter)
        {
            meter.FillMeter((float)_amountToFill / FillThreshold);
            yield return Step.Until(() => !_isMeterGrowing || meter.IsDestroyed);
        }

        FinishMeterFill();
    }

    /// <summary>Hides the meter, unless the location keeps it.</summary>
    private IEnumerator<Step> EndShowingMeter(bool waits)
    {
        var isWantedAgain = !waits && _payments.Count > 1;
        if (isWantedAgain || Managers.LocationManager.CurrentLocation is { ShowRewardMeter: true, IsActive: true })
            yield break;
        var isHidden = false;
        Managers.DialogManager.Hide(MeterDialog, _ => isHidden = true);
        if (waits)
            yield return Step.Until(() => isHidden);
    }

    private void PlayEndAction(CreativityFillReturnType outcome)
    {
        // It stays first while its payer is told, who may well pay again.
        var payment = _payments.Peek();
        payment.Tell(outcome);
        if (_payments.TryPeek(out var first) && first == payment)
            _payments.Dequeue();
    }

    private void Credit(int amount)
    {
        _currentFill += amount;
        Record.CreativityMeter = Math.Min(_currentFill, FillThreshold);
        Signal.Send(SignalType.CreativityAwarded, (float)amount);
    }

    /// <summary>Keeps the dust that is not shown any more. If it fills the meter, the chest comes in the next game.</summary>
    private bool CreditPendingDust()
    {
        var amount = _amountToFill + _payments.Sum(TakeAmountOf);
        _amountToFill = 0;
        if (amount == 0)
            return false;
        Credit(amount);
        _currentFill = Record.CreativityMeter;
        // The chest is that of today, whenever it will be seen.
        if (_currentFill == FillThreshold)
            Record.LastRewardTime = Managers.TimeManager.UtcNow.Ticks;
        return true;
    }

    private void EndAllFills()
    {
        CreditPendingDust();
        _filling?.Stop();
        var outcome = _isRewarding ? CreativityFillReturnType.RewardContinue : CreativityFillReturnType.FillMeter;
        var waiting = _payments.ToArray();
        _payments.Clear();
        _isMeterGrowing = _isRewarding = false;
        foreach (var payment in waiting)
            payment.Tell(payment == waiting[0] ? outcome : CreativityFillReturnType.FillMeter);
    }
}
