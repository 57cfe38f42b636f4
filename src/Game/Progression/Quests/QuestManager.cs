using Pelmora.Engine.Platform;

namespace Pelmora.Progression.Quests;

/// <summary>
/// Offers the child one quest after another, notes which tasks are done, and shows the quest's dialogs in the world. This file
/// holds which quest it is and how far; the others hold its tasks, its dialogs, and how the world is dressed for it.
/// </summary>
public sealed partial class QuestManager : ManagerBase
{
    /// <summary>The quest of a child who has only just been shown around.</summary>
    private const string FirstQuest = "FTUE";
    private static readonly TimeSpan LongestUnchecked = TimeSpan.FromHours(1);

    private bool _isInitialized;
    private long _lastRefreshTime;
    private QuestInformation? _quest;

    /// <summary>Off while somebody tries out something else, over which no quest shall open.</summary>
    public bool OffersQuests { get; set; } = true;

    /// <summary>None when there is nothing left to do, or not yet.</summary>
    public QuestInformation? Quest => _quest;

    /// <summary>The next task may begin: there is one a day, from 01:00 on, unless the quest has them all at once.</summary>
    public bool HasBeenDay =>
        _quest is { DelayTasks: false }
        || Waiting.HasBeenDay(SaveUtil.Quests.LastTaskCompletionTime, Managers.TimeManager.LocalNow);

    public bool HasReadyToStartTask => _quest is { HasReadyToStartTask: true };

    /// <summary>There is something to do for the child now.</summary>
    public bool HasPlayableTask =>
        _quest is { IsActive: true, IsComplete: false } quest && (quest.HasReadyToStartTask || quest.GetCurrentTask() != null);

    /// <summary>The news wait until the child has seen what its quest has to say.</summary>
    public bool DoPreventNews => HasReadyToStartTask && !IsSilent;

    private bool IsEverythingDone =>
        _quest is { } quest && (!quest.IsActive || quest.QuestData.TrueForAll(task => task.IsDone(quest.Id)));

    /// <summary>
    /// During an event, at school, and before the child has been shown around, a quest neither says nor shows anything. What the
    /// child does for it counts all the same.
    /// </summary>
    private static bool IsSilent => !TutorialManager.ForcedTutorialComplete || Managers.AccountManager.IsEducationAccount
        || Managers.EventManager.HasActiveEvent;

    public override IEnumerator<Step> RunInitialization()
    {
        Initialize();
        InitState = InitState.Initialized;
        yield break;
    }

    public override IEnumerator<Step> RunSetup()
    {
        Initialize();
        InitState = InitState.Complete;
        yield break;
    }

    public override IEnumerator<Step> Reset(Action<string>? finished = null) => RunInitialization();

    public QuestData? GetCurrentTask() => _quest?.GetCurrentTask();
    public string? GetCurrentTaskID() => GetCurrentTask()?.TaskId;
    public QuestData? GetPreviousTask() => _quest?.GetPreviousTask();
    public bool IsTaskStarted(string questId, string taskId) => SaveUtil.Quests.StartedTaskIDs.Contains(questId + taskId);
    public bool IsQuestComplete(string questID) =>
        Managers.DataHub.GetData<QuestInformationData>()?.GetQuest(questID)?.IsComplete == true;

    /// <summary>Enough has been found for the current task.</summary>
    public bool IsCollectionComplete() => GetCurrentTask() is { } task && IsCollectionComplete(task.TaskId);
    public bool IsCollectionComplete(string taskID) => _quest?.IsCollectionComplete(taskID) == true;
    public int GetCollectionProgress() => GetCurrentTask()?.CollectionProgress(_quest!.Id) ?? 0;

    /// <summary>Looks anew for the quest that is next.</summary>
    public void Refresh()
    {
        RemoveDialogs();
        _waitingPets.Dismiss(except: []);
        var last = _quest;
        _quest = null;
        Setup();
        // Without a quest there is no dialog to wait for, and the news would wait for it too.
        _openDialogWhenAvailable &= _quest != null;
        if (last == _quest)
            return;
        if (last != null)
            Managers.SoundManager.UnloadAudioBundle(BundleOf(last));
        if (WorldEnvironment.S_World_Environment is { SubSceneLoaded: true })
            LoadSounds();
    }

    /// <summary>For whoever works on the game: as if the child had never seen a quest.</summary>
    public void ResetAllQuests()
    {
        SaveUtil.Quests.Reset();
        Save();
    }

    private static void Save() => Managers.SaveManager.StartSavePlayerRecordCoroutine(SaveRecordType.Quests, force: true);

    private static string BundleOf(QuestInformation quest) => "audio/quests/" + quest.AudioBundle;

    /// <summary>One that could never be shown or ended would keep the child from all others.</summary>
    private static bool CanBePlayed(QuestInformation quest)
    {
        var fault = quest.QuestData.Count == 0 ? "it has no tasks"
            : quest.QuestData.Find(task => !CanBeDone(task)) is { } task ? $"nothing ends its task '{task.TaskId}'"
            : Array.Find([QuestDialog, CalloutDialog], dialog => !Assets.Current.Has<Template>(quest.Name + dialog))
                is { } missing ? $"there is no '{quest.Name}{missing}'"
            : null;
        if (fault != null)
            Log.Warning($"QuestInformationData: the quest '{quest.Id}' is passed over, since {fault}.");
        return fault == null;
    }

    private static bool CanBeDone(QuestData task) => task.Type == QuestType.FindObjects
        ? task.SeekPositions.Distinct().Count() >= task.SeekObjectNeeded && Assets.Current.Has<Template>(task.SeekObjectName)
        : task.ActivityName.Length > 0;

    private void Initialize()
    {
        if (_isInitialized)
            return;
        Listen(SignalType.LocationEnterFinishing, OnLocationChange);
        Listen(SignalType.WorldUnloadScene, OnWorldSceneLeave);
        Listen(SignalType.WorldLoadedScene, OnWorldSceneLoaded);
        Listen(SignalType.ActivityComplete, CompleteActivity);
        Listen(SignalType.ActivityLaunched, ActivityLaunched);
        Listen(SignalType.WorldInteraction, ObjectInteraction);
        Listen(SignalType.SpecificActivityComplete, CompleteSpecificActivity);
        Listen(SignalType.QuestObjectFound, NoteFind);
        Listen(SceneTree.Current.Loaded, OnLevelLoad);
        Listen(Lifecycle.Current.Closing, KeepDoneTask);
        Setup();
        _isInitialized = true;
    }

    private void OnLevelLoad(Scene scene)
    {
        if (Waiting.IsOver(_lastRefreshTime, LongestUnchecked, Managers.TimeManager.LocalNow))
            Refresh();
    }

    private void Setup()
    {
        if (!OffersQuests || Managers.AccountManager.IsEducationAccount)
            return;
        var record = SaveUtil.Quests;
        foreach (var id in (string[])[.. record.CompletedQuestIDs, .. record.AwardedStickers])
            Managers.UnlocksManager.UnlockItem(id, InvType.Sticker, UnlockType.Default, save: true);

        _lastRefreshTime = Managers.TimeManager.LocalNow.Ticks;
        if (Managers.DataHub.GetData<QuestInformationData>() is not { } information
            || Managers.DataHub.GetData<QuestScheduleData>() is not { } schedule)
            return;
        PayWhatIsOwed(information);
        var next = schedule.Schedule.Where(entry => entry.IsCurrent)
            .SelectMany(entry => information.Quests.Where(quest => quest.Id == entry.Reference && !quest.IsComplete
                && CanBePlayed(quest))).FirstOrDefault();
        if (next == null || next == _quest)
            return;
        if (_quest != null)
            Managers.SoundManager.UnloadAudioBundle(BundleOf(_quest));
        _quest = next;
    }

    /// <summary>Gives the sticker of a quest whose last task was praised just before the game was closed.</summary>
    private static void PayWhatIsOwed(QuestInformationData information)
    {
        foreach (var quest in information.Quests)
        {
            if (quest is not { IsActive: true, IsComplete: true, QuestData.Count: > 0 })
                continue;
            SaveUtil.Quests.EarnSticker(quest.Id);
            Save();
        }
    }
}
