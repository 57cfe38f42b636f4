namespace Pelmora.Progression.Events.RaredIvera;

// What the child has earned since its last visit arrives in the locker, and then the room says what to do next.
public sealed partial class RaredIveraLocation
{
    private const string Finale = "Sticker";

    private bool _playedTaskSound;

    /// <summary>Reveals what is new from this day on, one after another. What has been seen is saved at once.</summary>
    /// <param name="showFinalReward">all may be done, so that the sticker is due</param>
    public IEnumerator<Step> ShowRewards(int position, bool showFinalReward)
    {
        if (!FirstTaskAvailable)
            yield break;
        ActivityButtonPressed = true;
        if (position < Rewards.Count)
        {
            var (day, key) = (Rewards[position], Rewards[position].KeyIn(EventId));
            showFinalReward &= IsEarned(key);
            if (IsUnawarded(key))
            {
                PlayIfKnown($"RaredIvera_Task{position + 1}Complete");
                yield return Step.Through(ShowReward(day.Id));
                if (position == 0)
                    PlaySoundQueued("RaredIvera_LockerTap");
                SaveUtil.Events.ReceiveReward(key);
                EventManager.Save();
            }

            yield return Step.Through(ShowRewards(position + 1, showFinalReward));
        }
        else if (showFinalReward)
        {
            yield return Step.Through(ShowFinale());
        }

        SayWhatIsNext(showFinalReward);
    }

    /// <summary>Opens the locker and lets one thing arrive in it.</summary>
    public IEnumerator<Step> ShowReward(string id)
    {
        if (id == "Locker")
        {
            // What is new is its door, which would be turned away.
            Locker.Operable = false;
            yield return Step.Until(() => !PlayingSound);
            Locker.Operable = true;
        }

        Locker.Open();
        Locker.Operable = false;
        yield return Step.Until(() => Managers.LocationManager.IsReady);
        HidesWayBack = ActivityButtonPressed = true;
        yield return Step.Seconds(0.5f);

        var thing = id switch
        {
            "Shoe" => ShoeCraftable,
            "Laptop" => Laptop.Node,
            "LunchBox" => LunchBox.Node,
            Finale => RewardSticker,
            _ => null,
        };
        thing?.IsSwitchedOn = true;
        // The others arrive too, and answer a touch from the next visit on.
        if (thing != null || id is "Bottle" or "Pizza" or "Backpack")
            FxLocker.SetAnimatorTrigger(id, FX_LockerReveal.Enter);

        Managers.SoundManager.PlaySound("Shapes_Solve");
        if (id == Finale)
        {
            yield return Step.Seconds(1);
            yield return Step.Until(() => Managers.InputManager.TouchCount > 0);
        }
        else
        {
            yield return Step.Seconds(3);
        }

        Locker.Operable = true;
        HidesWayBack = ActivityButtonPressed = false;
    }

    /// <summary>A child whose game ended just before the sticker was given still gets it.</summary>
    private bool IsFinaleDue() => Rewards.Count > 0 && !SaveUtil.Quests.HasSticker(EventId);

    private IEnumerator<Step> ShowFinale()
    {
        HidesWayBack = true;
        FxLocker.InteriorWithoutStack();
        PlaySoundQueued("RaredIvera_RaredIveraEnd");
        yield return Step.Through(ShowReward(Finale));
        EventManager.EarnSticker(EventId);
        // The touch that takes the sticker ends on what lies behind it.
        ActivityButtonPressed = true;
        Managers.LocationManager.GoTo("QuestScene", success => ActivityButtonPressed = success);
    }

    /// <summary>Once in a visit. The last day comes here first, when all is revealed.</summary>
    private void SayWhatIsNext(bool showFinalReward)
    {
        if (showFinalReward)
            return;
        ActivityButtonPressed = false;
        if (_playedTaskSound)
            return;
        _playedTaskSound = true;
        // The first day has no line of its own: its task is told when the locker is opened for the first time.
        if (_currentTaskIndex == 0 && RaredIveraLocker.WasOpened)
            Run(SayLater(1.75f, "RaredIvera_Task1Reveal"));
        else if (_currentTaskIndex >= 0)
            Run(SayLater(1.75f, $"RaredIvera_Task{_currentTaskIndex + 1}"));
        else if (_allTaskComplete)
            Run(SayLater(3, "RaredIvera_ChallengeReplay"));
        else
            Run(SayLater(1, "RaredIvera_RaredIveraTomorrow", "RaredIvera_ChallengeReplay"));
    }

    private IEnumerator<Step> SayLater(float seconds, params string[] lines)
    {
        foreach (var line in lines)
        {
            yield return Step.Seconds(seconds);
            PlayIfKnown(line);
            seconds = 3;
        }
    }
}
