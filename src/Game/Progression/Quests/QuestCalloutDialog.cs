namespace Pelmora.Progression.Quests;

/// <summary>The picture of a task on the callout.</summary>
public sealed class CalloutIcon
{
    public required Node Icon { get; set; }
    public required string TaskID { get; set; }
}

/// <summary>
/// The friend in the corner of the world who asks for help: it shows what the child is at, and leads to the quest's dialog.
/// </summary>
public sealed class QuestCalloutDialog : DialogController, IQuestCallout
{
    private const float HoldSeconds = 1;

    /// <summary>Says that something new can be begun.</summary>
    public required Node CalloutIcon { get; set; }
    public required Node Background { get; set; }

    /// <summary>Holds the icons.</summary>
    public required Node Icon { get; set; }
    public required QuestProgress Progress { get; set; }
    public required IReadOnlyList<CalloutIcon> Icons { get; set; }

    private static QuestManager Quests => Managers.QuestManager;

    public void Refresh()
    {
        Progress.Setup();
        CalloutIcon.IsSwitchedOn = Quests.HasReadyToStartTask;
    }

    public void OnClicked() => Attention.OnArrival(() =>
    {
        if (Attention.IsTaken)
            return;
        WorldEnvironment.S_World_Environment?.CameraMovementDisabled = true;
        WorldEnvironment.S_World_Environment?.SetCameraMovementEnabled(HoldSeconds);
        Managers.AnalyticsManager.LogEvent(AnalyticsStrings.QUEST_OPEN,
            new() { ["id"] = Quests.Quest?.Name ?? "", ["location"] = Managers.LocationManager.CurrentLocationName },
            AnalyticsFlags.ALL);
        Quests.LaunchDialog();
    });

    protected override void OnEnter()
    {
        Progress.Setup();
        foreach (var part in (Node[])[Background, Icon, CalloutIcon])
            part.LocalScale = Vector3.Zero;
        CalloutIcon.IsSwitchedOn = Quests.HasReadyToStartTask;
        if (Quests.Quest is { } quest)
            ChooseIcon(quest);

        var entrance = Tween.CreateSet("quest_callout");
        PopIn(entrance.AddTrack(0), Icon, 0.5f);
        PopIn(entrance.AddTrack(1), Background, 0.6f);
        PopIn(entrance.AddTrack(2), CalloutIcon, 0.7f);
        entrance.Play();
        Entered();
    }

    private static void PopIn(KivTween.Track track, Node part, float delay)
    {
        track.AddWait(delay);
        track.AddScaleTo(part, 1.2f, 0.2f, EaseType.EaseInBack);
        track.AddScaleTo(part, 1, 0.2f, EaseType.EaseOutBack, () => part.LocalScale = Vector3.One);
    }

    /// <summary>That of the task that the child is at or may begin, else that of the last one that is done.</summary>
    private void ChooseIcon(QuestInformation quest)
    {
        var chosen = 0;
        for (var i = 0; i < Icons.Count; i++)
        {
            Icons[i].Icon.IsSwitchedOn = false;
            if (quest.GetTask(Icons[i].TaskID)?.IsComplete(quest.Id) == true)
            {
                chosen = i;
            }
            else if (Quests.HasBeenDay || quest.IsTaskStarted(Icons[i].TaskID))
            {
                chosen = i;
                break;
            }
        }

        if (Icons.Count > 0)
            Icons[chosen].Icon.IsSwitchedOn = true;
    }
}
