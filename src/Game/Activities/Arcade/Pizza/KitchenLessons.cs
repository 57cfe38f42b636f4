using PizzaStep = Pelmora.Activities.Arcade.Pizza.CosmicPizzaLocation.PizzaStep;

namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>What is explained once a day, at the first pizza. Meanwhile the clock waits.</summary>
public sealed class KitchenLessons(CosmicPizzaLocation kitchen)
{
    private const float PointSeconds = 0.75f;
    private const float PointDelaySeconds = 2.5f;
    private const float HesitationSeconds = 6;

    private static readonly Vector3[] ToAndFro = [new(4, 0, 0), new(-4, 0, 0), new(-4, 0, 0), new(4, 0, 0)];

    private static readonly Dictionary<PizzaStep, SoundId> Tasks = new()
    {
        [PizzaStep.SelectDough] = "CosmicPizza_FTUE_Dough",
        [PizzaStep.SpreadDough] = "CosmicPizza_FTUE_RollDough",
        [PizzaStep.SelectSauce] = "CosmicPizza_FTUE_Sauce",
        [PizzaStep.SpreadSauce] = "CosmicPizza_FTUE_CoverSauce",
        [PizzaStep.Cheese] = "CosmicPizza_FTUE_Cheese",
        [PizzaStep.Toppings] = "CosmicPizza_FTUE_Toppings",
        [PizzaStep.Oven] = "CosmicPizza_FTUE_Bake",
        [PizzaStep.Slicing] = "CosmicPizza_FTUE_TapCut",
        [PizzaStep.Boxing] = "CosmicPizza_Box_It_Up",
    };

    /// <summary>What a hand shows until the child has done it in this visit.</summary>
    public enum Skill
    {
        RollDough,
        PumpBellows,
        Cut,
    }

    /// <summary>Somebody speaks, and the things of the station can be used already.</summary>
    public bool IsExplaining { get; set; }

    /// <summary>The way on from the cutting board is there from the start, and leads past the cuts.</summary>
    public bool IsToBeCut =>
        kitchen.CurrentStep == PizzaStep.Slicing && kitchen.Order.Current.Slicing < kitchen.Order.Request.Slicing;

    /// <summary>The dough is rolled out.</summary>
    public void ShowNextStep()
    {
        kitchen.Hints.Complete(Skill.RollDough);
        if (!IsHintDue("cosmic_pizza_rollingpin"))
        {
            kitchen.ContinueButton.Display(show: true, immediate: false);
            return;
        }

        var set = kitchen.Tween.CreateSet(CosmicPizzaLocation.Transition);
        set.AddTrack(0).AddWait(0, () => kitchen.PlaySound("CosmicPizza_FTUE_NextStep"));
        set.AddTrack(0).AddWait(LengthOf("CosmicPizza_FTUE_NextStep"), () =>
        {
            kitchen.ContinueButton.Display(show: true, immediate: false);
            var place = kitchen.ContinueButton.Node.Position - new Vector3(15, 0, 0);
            Managers.OnboardingManager.Play(
                kitchen.Buttons.ShownBy,
                new OnboardingGesturePrompt(OnboardingGesture.TAP, [place], PointSeconds, PointDelaySeconds, FlipHand: true),
                "Standard");
        });
        set.Play();
    }

    /// <summary>True once a day, and only at the first order. Whoever asks gives the hint.</summary>
    public bool IsHintDue(string key)
    {
        if (kitchen.TotalOrderCount > 0 || !SaveUtil.Times.DataSet.HasBeenDay(key))
            return false;
        SaveUtil.Times.DataSet.SetTime(key, Managers.TimeManager.UtcNow.Ticks, -1);
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Times, force: true);
        return true;
    }

    public static float LengthOf(SoundId line) => Managers.SoundManager.GetAudioLength(line);

    /// <summary>Says a line and waits until it has been said.</summary>
    public void Say(KivTween.Track track, SoundId line, Action? show = null)
    {
        track.AddWait(0, () =>
        {
            kitchen.Monitor.IsTimerActive = false;
            IsExplaining = true;
            kitchen.PlaySound(line);
            show?.Invoke();
        });
        track.AddWait(LengthOf(line));
    }

    /// <summary>Says to a child who hesitates what is to be done now, at every pizza.</summary>
    public void Remind()
    {
        // A guest waits or has eaten, and no work is to be praised.
        var isAtWindow = kitchen.CurrentStep is PizzaStep.Order or PizzaStep.Results;
        if (kitchen.ContinueButton.IsActive && !IsToBeCut)
            kitchen.PlaySound(isAtWindow ? "CosmicPizza_FTUE_GoOn" : "CosmicPizza_FTUE_KeepMoving");
        else if (Tasks.TryGetValue(kitchen.CurrentStep, out var line))
            kitchen.PlaySound(line);
    }

    /// <summary>Says it at once to a child who taps the picture of what is wanted.</summary>
    public void Explain()
    {
        if (!Managers.SoundManager.IsSpeaking)
            Remind();
    }

    public void Show(Skill skill) => Show(skill, PointDelaySeconds);

    /// <summary>Whoever has missed the hand sees it again.</summary>
    public void ShowAgain(Skill skill) => kitchen.Hints.Start(skill, HesitationSeconds, () => Show(skill, delay: 0.5f));

    private void Show(Skill skill, float delay)
    {
        var (gesture, places) = skill switch
        {
            Skill.RollDough => (OnboardingGesture.DRAG, ToAndFro),
            Skill.Cut => (OnboardingGesture.DRAG, [.. kitchen.Cuts.VerticalCut.StartPositions.Select(end => end.Position)]),
            _ => (OnboardingGesture.TAP, new[] { kitchen.Oven.BellowPosition }),
        };
        var prompt = new OnboardingGesturePrompt(gesture, places, PointSeconds, delay, FlipHand: skill == Skill.PumpBellows);
        Managers.OnboardingManager.Play(kitchen.MainCamera, prompt, "Standard");
    }
}
