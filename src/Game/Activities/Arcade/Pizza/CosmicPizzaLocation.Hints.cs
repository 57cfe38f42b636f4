namespace Pelmora.Activities.Arcade.Pizza;

// What is explained once a day, at the first pizza. Meanwhile the clock waits.
public sealed partial class CosmicPizzaLocation
{
    private const float PointSeconds = 0.75f;
    private const float PointDelay = 2.5f;

    private bool _isExplaining;

    /// <summary>The dough is rolled out.</summary>
    public void ShowNextStep()
    {
        if (!IsHintDue("cosmic_pizza_rollingpin"))
        {
            ContinueButton.Display(show: true, immediate: false);
            return;
        }

        var set = Tween.CreateSet(Transition);
        set.AddTrack(0).AddWait(0, () => PlaySound("CosmicPizza_FTUE_NextStep"));
        set.AddTrack(0).AddWait(LengthOf("CosmicPizza_FTUE_NextStep"), () =>
        {
            // Whoever took another dough meanwhile has to roll that first.
            if (!Pizza.IsFinal)
                return;
            ContinueButton.Display(show: true, immediate: false);
            var place = ContinueButton.Node.Position - new Vector3(15, 0, 0);
            Managers.OnboardingManager.Play(
                Buttons.ShownBy, new OnboardingGesturePrompt(OnboardingGesture.TAP, [place], PointSeconds, PointDelay, FlipHand: true), "Standard");
        });
        set.Play();
    }

    /// <summary>True once a day, and only at the first order. Whoever asks gives the hint.</summary>
    private bool IsHintDue(string key)
    {
        if (TotalOrderCount > 0 || !SaveUtil.Times.DataSet.HasBeenDay(key))
            return false;
        SaveUtil.Times.DataSet.SetTime(key, Managers.TimeManager.UtcNow.Ticks, -1);
        Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Times, force: true);
        return true;
    }

    private static float LengthOf(SoundId line) => Managers.SoundManager.GetAudioLength(line);

    /// <summary>Says a line and waits until it has been said.</summary>
    private void Say(KivTween.Track track, SoundId line, Action? show = null)
    {
        track.AddWait(0, () =>
        {
            Monitor.IsTimerActive = false;
            _isExplaining = true;
            PlaySound(line);
            show?.Invoke();
        });
        track.AddWait(LengthOf(line));
    }

    private void Point(OnboardingGesturePrompt prompt) => Managers.OnboardingManager.Play(MainCamera, prompt, "Standard");
}
