/*
 * Works out from the save what the quest dialog has to say and queues it as steps of one tween.
 * Setup walks the panels in order, passes those that are done and viewed, and stops at the first
 * that needs praise; else it introduces the first open task or puts the child off until tomorrow.
 * AddPraise, AddIntroduction and Say supply the steps, while Earn and ShowReward end the quest and
 * lead to the sticker book. When the next task may follow at once, the tween ends in Setup again,
 * which reads the changed save.
 */
namespace Pelmora.Progression.Quests;

// What the dialog tells, as one line of steps. It begins anew after a task that the next one follows at once.
public sealed partial class QuestDialog
{
    private const int FewestTasks = 3;

    private void Setup()
    {
        if (_questInfo is not { } quest)
            return;
        SwipeEffect.IsSwitchedOn = false;
        // The rows start at three tasks, so four tasks take row 1. Without a fitting row _tracker
        // is null and the ticks are left out.
        _tracker = Trackers.ElementAtOrDefault(quest.QuestData.Count - FewestTasks);
        _tracker?.SetActive(true);
        _tracker?.SetTaskAvailable(0);

        // One answer for the whole telling, also when midnight passes meanwhile.
        var hasBeenDay = Quests.HasBeenDay;
        var panels = Tasks.Where(panel => panel.ID.Length > 0).ToList();
        var isDayActive = false;
        // Index of the last complete panel, -1 while there is none. With two of four done it is 1,
        // so panel 2 is introduced and panel 3 is left alone.
        var completeIndex = -1;
        var sequence = Tween.CreateSet("quest_sequence");
        var steps = sequence.AddTrack(0);
        for (var i = 0; i < panels.Count; i++)
        {
            var panel = panels[i];
            if (quest.GetTask(panel.ID) is not { } task)
                continue;
            var isLast = i == panels.Count - 1;
            if (task.IsUnviewedComplete(quest.Id))
            {
                completeIndex++;
                AddPraise(steps, quest, panel, i, isLast);
                if (!quest.DelayTasks && !isLast)
                {
                    steps.AddWait(0.6f, () => SwipeEffect.IsSwitchedOn = true);
                    steps.AddWait(0.2f);
                    // AddPraise has noted the task as viewed by then, so the next run passes it as
                    // complete instead of praising it again.
                    sequence.SetEndAction(Setup);
                    sequence.Play();
                    return;
                }

                if (!isLast)
                    steps.AddWait(0, () => Say(ComeBackAudio, "quest-come-back"));
                break;
            }

            if (task.IsComplete(quest.Id))
            {
                completeIndex++;
                _tracker?.SetTaskComplete(i);
                panel.SetComplete();
                if (hasBeenDay)
                    _tracker?.SetTaskAvailable(i + 1);
                if (!isLast)
                    continue;
                Earn(quest, panel.ID);
                ShowReward();
            }
            else if (i == completeIndex + 1)
            {
                PlayButtonIcon.Picture = panel.Icon ?? PlayButtonIcon.Picture;
                // The first task needs no wait; a later one opens only when HasBeenDay was true at
                // the start.
                isDayActive = completeIndex == -1 || hasBeenDay;
                if (isDayActive)
                    AddIntroduction(steps, quest, panel, i, isLast);
                else
                    steps.AddWait(0, () => Say(ComeBackAudio, "quest-come-back"));
            }
        }

        sequence.SetEndAction(() =>
        {
            // With the last task done no buttons come, as ShowReward leads on by itself.
            if (completeIndex < panels.Count - 1)
                BringInButtons(isDayActive);
        });
        sequence.Play();
    }

    private void AddPraise(KivTween.Track steps, QuestInformation quest, QuestTask panel, int place, bool isLast)
    {
        panel.SetStarted();
        steps.AddWait(0, () => Say(panel.RewardAudio, "quest-great-job"));
        steps.AddWait(0.3f, () => SwipeEffect.IsSwitchedOn = true);
        steps.AddWait(0.2f, () =>
        {
            panel.SetComplete();
            panel.Reward();
        });
        // A clip of 5 seconds gives a wait of 3.6, so the tick comes at 4.1, shortly before the
        // voice ends. Clips under 1.4 seconds, or not loaded, give 0.
        steps.AddWait(Math.Max(GetClipLength(panel.RewardAudio) - 1.4f, 0),
            () => _tracker?.SetTaskComplete(place, animator: this));
        steps.AddWait(2, () => SwipeEffect.IsSwitchedOn = false);
        if (isLast)
        {
            // Whoever switches the game off during the praise has the sticker, and finds it in the book.
            Earn(quest, panel.ID);
            steps.AddWait(0, () =>
            {
                Say("Quests_Look_Youve_Earned", "quest-new-sticker", TutorialCharacter.PINK);
                ShowReward();
            });
            steps.AddWait(GetClipLength("Quests_Look_Youve_Earned") + 0.2f);
        }
        else
        {
            // Noted only after the praise, so a child who leaves during it is praised again next
            // time.
            steps.AddWait(0, () =>
            {
                SaveUtil.Quests.ViewCompletedTask(quest.Id + panel.ID);
                Save();
            });
        }
    }

    /// <summary>
    /// For a task that has already started, the opening words and StartTask are skipped and only
    /// the panel's own introduction is heard. A single panel counts as the first, not as the last.
    /// </summary>
    private void AddIntroduction(KivTween.Track steps, QuestInformation quest, QuestTask panel, int place, bool isLast)
    {
        if (!Quests.IsTaskStarted(quest.Id, panel.ID))
        {
            if (place == 0)
            {
                steps.AddWait(0, () => Say(IntroAudio, panel.Words));
                steps.AddWait(GetClipLength(IntroAudio) + 0.2f);
            }
            else if (isLast)
            {
                steps.AddWait(0, () => PlayVO("Quests_Today_Is_Last_Challenge", TutorialCharacter.PINK));
                steps.AddWait(GetClipLength("Quests_Today_Is_Last_Challenge") + 0.2f);
            }

            steps.AddWait(0, () => Quests.StartTask(quest.Id, panel.ID));
        }

        panel.SetStarted();
        steps.AddWait(0, () => Say(panel.IntroAudio, panel.Words));
        steps.AddWait(GetClipLength(panel.IntroAudio) + 0.2f);
    }

    private void Say(SoundId sound, [NamesText] string words, TutorialCharacter? character = null)
    {
        Words.LocalizationId = words;
        PlayVO(sound, character ?? DefaultVOCharacter);
    }

    /// <summary>The sticker and the last task are noted together, or the quest could neither end nor give way.</summary>
    private static void Earn(QuestInformation quest, string lastTask)
    {
        Managers.AnalyticsManager.LogEvent(AnalyticsStrings.QUEST_COMPLETE,
            new() { ["id"] = quest.Id, ["timestamp"] = Managers.TimeManager.UtcNow }, AnalyticsFlags.ALL);
        SaveUtil.Quests.ViewCompletedTask(quest.Id + lastTask);
        SaveUtil.Quests.EarnSticker(quest.Id);
        Save();
    }

    private static void Save() => Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Quests, force: true);

    /// <summary>
    /// Runs on a tween of its own and leaves for the book after 0.4 seconds of growing and 6 of
    /// waiting.
    /// </summary>
    private void ShowReward()
    {
        Reward.IsSwitchedOn = true;
        Reward.LocalScale = new(0.5f);
        var reward = Tween.CreateSet("quest_reward");
        reward.AddTrack(0).AddScaleTo(Reward, 1.2f, 0.2f, EaseType.EaseInBack);
        reward.AddTrack(0).AddScaleTo(Reward, 1, 0.2f, EaseType.EaseOutBack, () =>
        {
            Managers.SoundManager.PlaySound("Quest_Search_And_Find_Ambient");
            Reward.LocalScale = Vector3.One;
        });
        reward.AddTrack(0).AddWait(6, () =>
        {
            Managers.SoundManager.StopSounds("Quest_Search_And_Find_Ambient");
            Managers.LocationManager.GoTo("QuestScene");
        });
        reward.Play();
    }

    /// <summary>
    /// Close calls this while the reward shows, so the first call only hides it and the next one
    /// closes the dialog. The tween of ShowReward is not stopped here.
    /// </summary>
    private void HideReward()
    {
        Reward.IsSwitchedOn = false;
        PlayVO("Quests_Lets_Check_Sticker_Book", TutorialCharacter.PINK);
    }
}
