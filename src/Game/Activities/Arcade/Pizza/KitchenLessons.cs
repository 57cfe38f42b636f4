namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>What is explained once a day, at the first pizza. Meanwhile the clock waits.</summary>
public sealed class KitchenLessons(CosmicPizzaLocation kitchen)
{
    private const float PointSeconds = 0.75f;
    private const float PointDelay = 2.5f;
    private const float HesitationSeconds = 6;

    private static readonly Vector3[] ToAndFro = [new(4, 0, 0), new(-4, 0, 0), new(-4, 0, 0), new(4, 0, 0)];

    /// <summary>What a hand shows until the child has done it in this visit.</summary>
    public enum Skill
    {
        RollDough,
        PumpBellows,
    }

    /// <summary>Somebody speaks, and the things of the station can be used already.</summary>
    public bool IsExplaining { get; set; }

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
                new OnboardingGesturePrompt(OnboardingGesture.TAP, [place], PointSeconds, PointDelay, FlipHand: true),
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

    public void Show(Skill skill) => Show(skill, PointDelay);

    /// <summary>Whoever has missed the hand sees it again.</summary>
    public void ShowAgain(Skill skill) => kitchen.Hints.Start(skill, HesitationSeconds, () => Show(skill, delay: 0.5f));

    private void Show(Skill skill, float delay)
    {
        var isRolling = skill == Skill.RollDough;
        var prompt = new OnboardingGesturePrompt(isRolling ? OnboardingGesture.DRAG : OnboardingGesture.TAP,
            isRolling ? ToAndFro : [kitchen.Oven.BellowPosition], PointSeconds, delay, FlipHand: !isRolling);
        Managers.OnboardingManager.Play(kitchen.MainCamera, prompt, "Standard");
    }
}
