namespace Pelmora.Activities;

/// <summary>
/// The hints of an activity, each waiting for a child who hesitates. A step is a value of the activity's own enumeration, and is
/// remembered under its name.
/// </summary>
public sealed class Hints(ActivityLocation activity)
{
    /// <summary>Nobody is told the same thing twice in a breath, however soon the hint came at first.</summary>
    private const float LeastSecondsBetween = 5;

    /// <summary>The hand stays until the child touches something. Whoever only looks at it is told again meanwhile.</summary>
    private const float SecondsBesideHand = 25;

    private readonly Dictionary<Enum, FrameTask> _waiting = [];
    private readonly HashSet<Enum> _doneNow = [];

    /// <summary>Nothing is remembered or looked up: in every visit, each step is due until it is done.</summary>
    public bool AreForEveryVisit { get; set; }

    /// <summary>Whoever is at work needs no lesson now, and whoever is in one no other.</summary>
    private static bool IsChildBusy =>
        Rest.IsFingerBusy || Managers.SoundManager.IsAsking || Managers.TutorialManager.IsPointing;

    /// <summary>Whether the child has never done this step here.</summary>
    public bool IsDue(Enum step) => AreForEveryVisit || activity.EditorTestOnboarding && App.Current.Settings.IsDevelopment
        ? !_doneNow.Contains(step)
        : Managers.OnboardingManager.CheckStep(step.ToString());

    /// <summary>
    /// Gives the hint of a step after a while, if it is still due then. What is just being said is heard to its end. A touch that
    /// takes the hand away may have been a wrong one, so a child who rests for as long again is shown again what is still due.
    /// Asking again begins the wait anew.
    /// </summary>
    /// <param name="show">speaks, and lets the hand of the <see cref="OnboardingManager"/> play</param>
    /// <param name="isOptional">the child can go on without it, and hears of it only once</param>
    public void Start(Enum step, float delaySeconds, Action show, bool isOptional = false)
    {
        Stop(step);
        if (!activity.IsLeaving && IsDue(step))
            _waiting[step] = activity.Run(Wait());

        IEnumerator<Step> Wait()
        {
            yield return Step.Seconds(delaySeconds);
            // What comes at once answers what the child has done.
            if (delaySeconds > 0)
                yield return Step.Until(() => !Managers.SoundManager.IsSpeaking);
            while (IsDue(step))
            {
                if (delaySeconds == 0 || !IsChildBusy)
                {
                    show();
                    if (isOptional)
                        yield break;
                }

                var start = App.Current.Clock.Seconds;
                yield return Step.Until(() => !IsChildBusy && Rest.Current.SilentSeconds(start) >= MathF.Max(
                    delaySeconds, Managers.OnboardingManager.IsPlaying ? SecondsBesideHand : LeastSecondsBetween));
            }
        }
    }

    /// <summary>Ends the wait for a step and takes the hand away. The step stays due.</summary>
    public void Stop(Enum step)
    {
        if (_waiting.Remove(step, out var wait))
            wait.Stop();
        Managers.OnboardingManager.Stop();
    }

    /// <summary>The child has done it, and never gets this hint again.</summary>
    public void Complete(Enum step)
    {
        Stop(step);
        _doneNow.Add(step);
        if (!AreForEveryVisit)
            Managers.OnboardingManager.CompleteStep(step.ToString(), true);
    }

    /// <summary>What was done in this visit is to be done once more.</summary>
    public void StartOver() => _doneNow.Clear();

    public void StopAll()
    {
        foreach (var step in _waiting.Keys.ToArray())
            Stop(step);
        // Also a hand that came without a wait: whoever leaves is invited to nothing more.
        Managers.OnboardingManager.Stop();
    }
}
