namespace Pelmora.Activities.Arcade.Pizza;

/// <summary>What is explained once a day, at the first pizza. Meanwhile the clock waits.</summary>
public sealed class KitchenLessons(CosmicPizzaLocation kitchen)
{
    private const float PointSeconds = 0.75f;
    private const float PointDelay = 2.5f;

    /// <summary>Somebody speaks, and the things of the station can be used already.</summary>
    public bool IsExplaining { get; set; }

    /// <summary>The dough is rolled out.</summary>
    public void ShowNextStep()
    {
        if (!IsHintDue("cosmic_pizza_rollingpin"))
        {
            kitchen.ContinueButton.Display(show: true, immediate: false);
            return;
        }

        var set = kitchen.Tween.CreateSet(CosmicPizzaLocation.Transition);
        set.AddTrack(0).AddWait(0, () => kitchen.PlaySound("CosmicPizza_FTUE_NextStep"));
        set.AddTrack(0).AddWait(LengthOf("CosmicPizza_FTUE_NextStep"), () =>
        {
            // Whoever took another dough meanwhile has to roll that first.
            if (!kitchen.Pizza.IsFinal)
                return;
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

    public void Point(OnboardingGesture gesture, IReadOnlyList<Vector3> places, bool flipHand = false)
    {
        var prompt = new OnboardingGesturePrompt(gesture, places, PointSeconds, PointDelay, FlipHand: flipHand);
        Managers.OnboardingManager.Play(kitchen.MainCamera, prompt, "Standard");
    }
}
