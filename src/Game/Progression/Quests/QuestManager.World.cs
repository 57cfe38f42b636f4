namespace Pelmora.Progression.Quests;

// While a task runs, the world is dressed for it: pets wait, a hand points the way, and things are hidden.
public sealed partial class QuestManager
{
    private const string PointerSource = "quest";
    private const float SecondsOfAFind = 1;
    [NamesSoundBundle] private const string GeneralSounds = "audio/quests/general";

    private readonly List<QuestWorldPosition> _worldPositions = [];
    private readonly WaitingPets _waitingPets = new();

    /// <summary>The hiding places of the district that is loaded.</summary>
    public IReadOnlyList<QuestWorldPosition> WorldPosition => _worldPositions;

    public void AddWorldPosition(QuestWorldPosition position) => _worldPositions.Add(position);
    public QuestWorldPosition? FindPosition(string positionID) => _worldPositions.Find(position => position.ID == positionID);

    /// <summary>Called whenever a task has begun, and for each district that comes.</summary>
    public void SetupTask()
    {
        if (IsSilent)
        {
            RemoveDialogs();
            _waitingPets.Dismiss(except: []);
            ClosePointer();
            return;
        }

        // Whoever had a part in the last task waits for the next one, unless there is none.
        var (previous, current) = (IsEverythingDone ? null : GetPreviousTask(), GetCurrentTask());
        _waitingPets.Dismiss(except: [.. (previous?.Pets ?? []).Concat(current?.Pets ?? []).Select(pet => pet.PetID)]);
        _waitingPets.Place(previous?.Pets ?? [], areSpecial: false);
        if (current == null)
            return;

        if (current.Type == QuestType.FindObjects)
            SetupQuestFindObjects(current);
        if (current.UseGuideArrow)
            PointAt(current.GuideArrowPosition);
        _waitingPets.Place(current.Pets, areSpecial: true);
        SetupQuestTaskLocation(current);
    }

    public void SetupQuestFindObjects(QuestData questData)
    {
        if (_quest is not { } quest)
            return;
        foreach (var id in questData.SeekPositions)
        {
            if (FindPosition(id) is { } position && !questData.HasFoundObject(quest.Id, id))
                Run(Hide(questData, quest.Id, position));
        }
    }

    public void SetupQuestTaskLocation(QuestData task)
    {
        var locations = Managers.LocationManager;
        foreach (var setup in task.LocationSetups)
        {
            var store = locations.GetLocationStateSave(setup.LocationName.Length > 0
                ? setup.LocationName
                : locations.CurrentLocationName);
            DestinationKey.Find(setup.LocationKey)?.Write(store, setup.LocationValue);
        }
    }

    private static IEnumerator<Step> Hide(QuestData task, string questID, QuestWorldPosition position)
    {
        Template? hidden = null;
        yield return Step.Through(Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap<Template>(task.SeekObjectName, false,
            found => hidden = found));
        // The district may have gone meanwhile, or the child may have been quicker.
        if (hidden != null && position.Exists() && !task.HasFoundObject(questID, position.ID))
            position.Setup(hidden, questID, task.TaskId);
    }

    private static void PointAt(Vector3 place)
    {
        var dialogs = Managers.DialogManager;
        if (dialogs.GetActiveDialog<PointerDialog>("PointerDialog") is { } pointer)
            pointer.Setup(place, PointerSource);
        else
            dialogs.ShowAsync<PointerDialog>("PointerDialog", setUp: hand => hand.Setup(place, PointerSource));
    }

    private static void ClosePointer() =>
        Managers.DialogManager.GetActiveDialog<PointerDialog>("PointerDialog")?.Close(PointerSource);

    private void OnWorldSceneLeave(string locationName)
    {
        _worldPositions.RemoveAll(position => !position.Exists() || position.Node.Scene.Name == locationName);
        if (_quest is not { } quest)
            return;
        // What was just found still flies into its slot, and is counted there.
        Managers.SoundManager.UnloadAudioBundle(GeneralSounds, SecondsOfAFind);
        Managers.SoundManager.UnloadAudioBundle(BundleOf(quest), SecondsOfAFind);
    }

    private void OnWorldSceneLoaded(string locationName)
    {
        LoadSounds();
        SetupTask();
        // An event may have ended during the flight. On arrival in the world the corner is filled later.
        if (Managers.LocationManager.IsReady)
            LaunchCalloutDialog();
    }

    private void LoadSounds()
    {
        if (_quest is not { } quest)
            return;
        Run(Managers.SoundManager.LoadAudioBundle(GeneralSounds));
        Run(Managers.SoundManager.LoadAudioBundle(BundleOf(quest)));
    }
}
