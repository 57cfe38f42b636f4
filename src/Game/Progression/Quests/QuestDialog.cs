namespace Pelmora.Progression.Quests;

/// <summary>
/// The panel of a quest. Each time it opens it tells one thing, worked out from the save: what was done is praised, the next task
/// is introduced and begins, or the child hears that there is more tomorrow. This file holds the panel; the other one, what is
/// told.
/// </summary>
public sealed partial class QuestDialog : DialogController
{
    private const string Buttons = "quest_buttons";
    private const string Speaker = "VoiceOverDialog";
    private const string Callout = "QuestCalloutDialog";
    private const float PanSeconds = 2;

    private TaskTracker? _tracker;
    private QuestInformation? _questInfo;
    private string _voice = "";

    public required Node BackButton { get; set; }
    public required Node PlayButton { get; set; }

    /// <summary>Rows of ticks for three tasks, for four, and so on.</summary>
    public required IReadOnlyList<TaskTracker> Trackers { get; set; }

    /// <summary>The quest that the dialog belongs to.</summary>
    [NamesEntry<QuestInformationData>(nameof(QuestInformationData.Quests))] public string QuestName { get; set; } = "";

    /// <summary>In the order of the quest. Panels without a task are left out.</summary>
    public required IReadOnlyList<QuestTask> Tasks { get; set; }

    /// <summary>The sticker that is earned.</summary>
    public required Node Reward { get; set; }
    public required Node Scaler { get; set; }
    public required Image PlayButtonIcon { get; set; }
    public required Node SwipeEffect { get; set; }

    /// <summary>What is going on, for those who read.</summary>
    public required PelmoraLocalizationTextView Words { get; set; }
    public SoundId IntroAudio { get; set; } = "Quests_Look_New_Quest";
    public SoundId ComeBackAudio { get; set; } = "Quests_Come_Back_Tomorrow";
    public TutorialCharacter DefaultVOCharacter { get; set; } = TutorialCharacter.PINK;

    private static QuestManager Quests => Managers.QuestManager;
    private static DialogManager Dialogs => Managers.DialogManager;

    public void StopVO(bool removeDialogCharacter)
    {
        Managers.SoundManager.StopSound(_voice);
        if (removeDialogCharacter)
            Dialogs.Remove(Speaker);
    }

    public void PlayVO(SoundId sound, TutorialCharacter character) =>
        _voice = Managers.SoundManager.PlayVoiceOver(sound, character, GetClipLength(sound), canvas: "ForegroundDialog");

    /// <summary>In seconds; 0 when the sound is not loaded.</summary>
    public float GetClipLength(SoundId sound) => Managers.SoundManager.GetAudioLength(sound);

    public void BringInButtons(bool showPlayButton)
    {
        var buttons = Tween.CreateSet(Buttons);
        if (showPlayButton)
        {
            PopIn(buttons.AddTrack(1), PlayButton);
            buttons.AddTrack(0).AddWait(1);
        }
        else
        {
            // Alone it stands in the middle.
            BackButton.UseBox().Place = BackButton.UseBox().Place with { X = 0 };
        }

        PopIn(buttons.AddTrack(0), BackButton);
        buttons.Play();
    }

    public void Close()
    {
        if (Reward.IsSwitchedOn)
            HideReward();
        else
            OnClose();
    }

    /// <summary>Takes the child to its task.</summary>
    public void Launch()
    {
        Tween.Kill(Buttons);
        if (Quests.GetCurrentTask() is { Destination: { LocationName.Length: > 0 } destination } task)
        {
            var isInWorld = destination.LocationName.Contains("World", StringComparison.OrdinalIgnoreCase);
            if (!WorldEnvironment.SceneLoaded(destination.LocationName))
            {
                if (isInWorld)
                    GoToWorld(task);
                else
                    Launch(destination);
                return;
            }

            if (isInWorld)
                WorldEnvironment.S_World_Environment?.PanCamera(ViewOf(task), PanSeconds, restartZoomHold: true, remember: true);
        }

        Close();
    }

    protected override void OnInitialize()
    {
        Listen(SceneTree.Current.Loaded, OnSceneLoaded);
        foreach (var panel in Tasks)
            panel.Node.IsSwitchedOn = panel.ID.Length > 0;
        BackButton.LocalScale = PlayButton.LocalScale = Vector3.Zero;
    }

    protected override void OnEnter()
    {
        Run(ShowOverWorld());
        _questInfo = Quests.Quest;
        Dialogs.Remove(Speaker);
        Dialogs.Remove(QuestName + Callout);
        HideWayBack();
        // The last find may have been followed by leaving.
        if (Quests.GetCurrentTask() is { Type: QuestType.FindObjects } task
            && task.CollectionProgress(QuestName) >= task.SeekObjectNeeded)
            Quests.CompleteCurrentTask();

        Scaler.LocalScale = new(0.6f);
        Managers.SoundManager.PlaySound("Quest_Modal_Open");
        Tween.ScaleTo(Scaler, 1, 0.1f, EaseType.EaseOutBack, () => Scaler.LocalScale = Vector3.One, tag: "QuestDialog");
        Setup();
        Entered();
    }

    protected override void OnExit()
    {
        StopVO(removeDialogCharacter: true);
        Managers.SoundManager.StopSounds("Quest_Search_And_Find_Ambient");
        Exited();
    }

    private static void PopIn(KivTween.Track track, Node button)
    {
        track.AddScaleTo(button, 1.2f, 0.2f, EaseType.EaseInBack);
        track.AddScaleTo(button, 1, 0.2f, EaseType.EaseOutBack, () => button.LocalScale = Vector3.One);
    }

    private static void Launch(QuestDestination destination)
    {
        var launch = new ActivityLaunchInfo(destination.LocationName) { ContentID = destination.ColoringInformation.PageID };
        if (destination.DestinationValue.Length > 0 && DestinationKey.Find(destination.DestinationKey) is { } key)
            launch.DestinationData[key] = destination.DestinationValue;
        if (destination.ColoringInformation.Type == ColoringType.Tracing)
            launch.Activity = ActivityLauncherType.Tracing;
        // Pages lead back to their library, where the child has not been.
        if (launch.ContentID.Length > 0)
            launch.DestinationData[DestinationKey.BackOverride] = Managers.LocationManager.CurrentLocationName;
        Managers.ActivityLauncher.LaunchActivity(launch);
    }

    /// <summary>
    /// Where the camera sees what the task is about. When all that was hidden there has been found, it is the nearest place from
    /// where more can be seen.
    /// </summary>
    private static Vector3 ViewOf(QuestData task)
    {
        var place = task.Destination.CameraPosition;
        if (Quests.Quest is not { } quest || WorldEnvironment.S_Env_Camera is not { } camera)
            return place;
        var hidden = task.SeekPositions.Where(id => !task.HasFoundObject(quest.Id, id)).Select(Quests.FindPosition)
            .OfType<QuestWorldPosition>().Select(position => position.Node.Position).ToList();
        // The camera never turns: what it will see there is what it would see here if all things were moved instead.
        var way = place - camera.Node.Position;
        return hidden.Count == 0 || hidden.Exists(thing => TutorialManager.IsWellInView(thing - way, camera))
            ? place
            : place with { X = hidden.MinBy(thing => MathF.Abs(thing.X - place.X)).X };
    }

    private void GoToWorld(QuestData task)
    {
        WorldEnvironment.BeginAt(task.Destination.CameraPosition);
        Managers.LocationManager.GoTo("World", _ =>
        {
            // Only a district that has come knows what is hidden where.
            if (!WorldEnvironment.AwaitsNewPet)
                WorldEnvironment.S_World_Environment?.JumpTo(ViewOf(task));
            if (this.Exists())
                Close();
        });
    }

    /// <summary>
    /// Waits until the location has come: one that is still coming decides for itself what a dialog does to it.
    /// </summary>
    private IEnumerator<Step> ShowOverWorld()
    {
        yield return Step.Until(() => Managers.LocationManager.IsReady);
        yield return Step.Frames(3);
        this.CoverWorld(toggleAudio: true);
    }

    private void OnSceneLoaded(Scene scene) => OnClose();

    private void OnClose()
    {
        if (_questInfo is not { } quest)
            return;
        if (!Dialogs.IsActiveUI(quest.Name + Callout))
            Quests.LaunchCalloutDialog();
        Dialogs.Remove(quest.Name + "QuestDialog");
    }
}
