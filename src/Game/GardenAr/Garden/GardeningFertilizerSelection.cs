using Pelmora.Engine.Audio;

namespace Pelmora.GardenAr.Garden;

/// <summary>The second step of planting: bottles to shake. What is poured most decides the shapes of the flowers.</summary>
public sealed class GardeningFertilizerSelection : Component
{
    private const int FlowerCount = 3;
    private const float FillPerGrain = 0.1f;
    private const float SecondsBeforeHintAgain = 10;
    private const float LeastShare = 0.25f;
    private const float ShownFlowersPerSecond = 30;

    // In the order in which they were first poured.
    private readonly List<(GardeningFertilizerType Type, float Amount)> _fertilizers = [];
    private GardenHints? _hints;
    private GardeningFertilizer? _currentFertilizer;
    private KivTween.Set? _sliding;
    private KivTween.Set? _fadeAnimation;
    private double _pouringTime;
    private bool _isPlayingPourSFX;

    public required IReadOnlyList<GardeningFertilizer> Fertilizer { get; set; }

    /// <summary>The board, which steps back while a bottle is in use.</summary>
    public required Graphic Shelf { get; set; }
    public required Node ShelfTransform { get; set; }

    /// <summary>Its width is what has been poured.</summary>
    public required Node FillRect { get; set; }
    public required Node BubbleTransform { get; set; }
    public required Node FillIcon { get; set; }
    public required Node CheckmarkIcon { get; set; }
    public required Camera Camera { get; set; }
    public required ScrollView ScrollRect { get; set; }
    public required SoundSource FoodShakeAudioSource { get; set; }

    /// <summary>Sparkles over the full pot.</summary>
    public required Node FullEffect { get; set; }

    /// <summary>What the hand shakes that shows how to pour. It looks like the bottle in the middle.</summary>
    public required Node ShownBottle { get; set; }
    public required Node ShownMouth { get; set; }

    /// <summary>What has been poured lies in the pot.</summary>
    public required StrewnFlowers Strewn { get; set; }

    /// <summary>The width of the full bar.</summary>
    public float FillMax { get; set; } = 250;

    /// <summary>Gets a type for each of three flowers.</summary>
    public Action<IReadOnlyList<GardeningFertilizerType>>? OnPouredFertilizerCallback { get; set; }

    /// <summary>The child has shaken something onto its plant.</summary>
    public bool HasPoured => _fertilizers.Count > 0;

    private GardenHints Hints => _hints ??= new(this, () => Camera);

    public void Open()
    {
        FillRect.UseBox().Size = FillRect.Box!.Size with { X = 0 };
        _fertilizers.Clear();
        Strewn.Vanish();
        Shelf.Color = Color.White;
        FillIcon.IsSwitchedOn = Node.IsSwitchedOn = true;
        CheckmarkIcon.IsSwitchedOn = FullEffect.IsSwitchedOn = false;
        StopShakeAudio();
        ShelfTransform.LocalPosition = new(0, 1200, 0);
        BubbleTransform.LocalScale = Vector3.Zero;
        Hints.After(1.5f, ShowPouring);

        _sliding?.Kill();
        this.PlayOwnSound("Gardening_Shelf_Whoosh");
        _sliding = Tween.CreateSet("fertilizer_selection_drop");
        _sliding.AddTrack(0).AddWait(0.5f);
        _sliding.AddTrack(0).AddLocalMoveTo(ShelfTransform, Vector3.Zero, 0.5f, EaseType.EaseOutCubic);
        _sliding.AddTrack(1).AddWait(0.5f);
        _sliding.AddTrack(1).AddScaleTo(BubbleTransform, 1.2f, 0.35f, EaseType.EaseInOutCubic);
        _sliding.AddTrack(1).AddScaleTo(BubbleTransform, 1, 0.15f, EaseType.EaseInOutCubic);
        _sliding.Play();
        foreach (var bottle in Fertilizer)
            bottle.Reset();
    }

    public void Close(bool isInstant)
    {
        _sliding?.Kill();
        _currentFertilizer?.OnDragEnd(null);
        CancelTutorial();
        if (isInstant)
        {
            Node.IsSwitchedOn = false;
            StopShakeAudio();
            return;
        }

        this.PlayOwnSound("Gardening_Shelf_Whoosh");
        _sliding = Tween.CreateSet("fertilizer_selection_lift", () =>
        {
            Node.IsSwitchedOn = false;
            StopShakeAudio();
        });
        _sliding.AddTrack(0).AddLocalMoveTo(ShelfTransform, new(0, 1200, 0), 0.5f, EaseType.EaseInCubic);
        _sliding.AddTrack(1).AddScaleTo(BubbleTransform, 0, 0.5f, EaseType.EaseInOutCubic);
        _sliding.AddTrack(2).AddStepFunction(value => SetShakeVolume(1 - value), 0.5f, EaseType.Linear);
        _sliding.Play();
    }

    /// <summary>Takes in what a bottle has poured in this frame.</summary>
    public void AddFill(GardeningFertilizerType type, float amount)
    {
        _pouringTime = Clock.Seconds;
        if (!_isPlayingPourSFX && Managers.SoundManager.SFXOn)
        {
            FoodShakeAudioSource.Volume = 1;
            FoodShakeAudioSource.Play();
            _isPlayingPourSFX = true;
        }

        CancelTutorial();
        var box = FillRect.UseBox();
        if (box.Size.X > FillMax)
            return;
        var share = Clock.DeltaSeconds * FillPerGrain * amount;
        var place = _fertilizers.FindIndex(one => one.Type == type);
        if (place < 0)
            _fertilizers.Add((type, share));
        else
            _fertilizers[place] = (type, _fertilizers[place].Amount + share);
        box.Size = box.Size with { X = box.Size.X + share * FillMax };
        Strewn.Fullness = MathF.Min(box.Size.X / FillMax, 1);
        if (box.Size.X <= FillMax)
            return;
        FillIcon.IsSwitchedOn = false;
        FullEffect.IsSwitchedOn = true;
        GardenBubble.Tick(this, CheckmarkIcon);
        OnFinishedFill(Result(_fertilizers));
    }

    public void BeginDragFertilizer(GardeningFertilizer fertilizer)
    {
        _currentFertilizer = fertilizer;
        SetUsingFertilizer(0.7f, isActive: false);
    }

    public void EndDragFertilizer(GardeningFertilizer fertilizer)
    {
        SetUsingFertilizer(1, isActive: true);
        if (FillIcon.IsSwitchedOn)
            Hints.After(SecondsBeforeHintAgain, ShowPouring);
    }

    /// <summary>Lets all other bottles step back or come forward.</summary>
    public void SetUsingFertilizer(float tint, bool isActive)
    {
        _fadeAnimation?.Kill();
        // A quick hand has the next bottle before the light is back.
        ActivateOthers(isActive);
        _fadeAnimation = Tween.StepFunction(value =>
        {
            Shelf.Color = Color.Lerp(Shelf.Color, new(tint, tint, tint), Math.Clamp(value, 0, 1));
            foreach (var bottle in Fertilizer)
            {
                if (bottle != _currentFertilizer)
                    bottle.TintTo(tint, value);
            }
        }, 0.5f, EaseType.EaseInCubic, tag: "Tint");
    }

    /// <summary>One movement from the shelf on: a bottle that is let go over the pot flies back.</summary>
    private void ShowPouring()
    {
        this.PlayOwnSound("Gardening_Shake_Bottle");
        Vector3 left = new(150, 40, 0), right = new(270, 40, 0);
        Vector3[] way = [new(0, 260, 0), left, right, left, right, left, right];
        Hints.Play(new OnboardingGesturePrompt(OnboardingGesture.DRAG, way, Time: 1.8f, Delay: 0.5f) { Carried = ShownBottle });
    }

    public void OnFinishedFill(IReadOnlyList<GardeningFertilizerType> fertilizers) =>
        OnPouredFertilizerCallback?.Invoke(fertilizers);
    public void CancelTutorial() => Hints.Cancel();

    public void StopShakeAudio()
    {
        if (_isPlayingPourSFX)
            FoodShakeAudioSource.Stop();
        _isPlayingPourSFX = false;
    }

    public void SetShakeVolume(float value)
    {
        if (_isPlayingPourSFX)
            FoodShakeAudioSource.Volume = value;
    }

    /// <summary>
    /// The shapes of three flowers: the three kinds that were poured most, without those of which there was too little. What is
    /// then missing is of the first kind.
    /// </summary>
    public static IReadOnlyList<GardeningFertilizerType> Result(
        IReadOnlyList<(GardeningFertilizerType Type, float Amount)> poured)
    {
        // A stable sort: of two that are equal, the one poured first stays first.
        var ranking = poured.Where(one => one.Amount > 0).OrderByDescending(one => one.Amount).Take(FlowerCount).ToList();
        List<GardeningFertilizerType> result =
            [.. ranking.Where(one => one.Amount >= LeastShare).Select(one => one.Type).Reverse()];
        while (result.Count < FlowerCount)
            result.Add(ranking.Count > 0 ? ranking[0].Type : GardeningFertilizerType.Alien);
        return result;
    }

    protected override void OnStart()
    {
        foreach (var bottle in Fertilizer)
            (bottle.OnBeginDrag, bottle.OnEndDrag, bottle.OnPourCallback) = (BeginDragFertilizer, EndDragFertilizer, AddFill);
        ScrollRect.Position = new(0.5f, 0);
    }

    protected override void Update()
    {
        // The hand takes the bottle in the middle, which is open once it is below the shelf.
        var shown = Fertilizer[Fertilizer.Count / 2];
        shown.Looks.IsSwitchedOn = !ShownBottle.IsActive;
        if (ShownBottle.IsActive && ShownMouth.Position.Y < ShelfTransform.Position.Y
            && Chance.Value < ShownFlowersPerSecond * Clock.DeltaSeconds)
            shown.Strew(ShownMouth.Position, 1);
        if (!_isPlayingPourSFX)
            return;
        var silence = (float)(Clock.Seconds - _pouringTime);
        if (silence > 1)
            StopShakeAudio();
        else
            SetShakeVolume(1 - silence);
    }

    protected override void OnDestroyed()
    {
        StopShakeAudio();
        _hints?.Cancel();
    }

    private void ActivateOthers(bool isActive)
    {
        foreach (var bottle in Fertilizer)
        {
            if (bottle != _currentFertilizer)
                bottle.SetActive(isActive);
        }
    }
}
