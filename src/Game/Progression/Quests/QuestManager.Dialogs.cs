namespace Pelmora.Progression.Quests;

/// <summary>What a quest shows on the screen while the child is in the world.</summary>
public interface IQuestCallout
{
    void Refresh();
}

// The dialogs of a quest bear its name, and are seen only in the world.
public sealed partial class QuestManager
{
    private const string QuestDialog = "QuestDialog";
    private const string CalloutDialog = "QuestCalloutDialog";

    private static readonly string[] DialogLocations =
    [
        "World", "WorldCave", "WorldMainStreet", "WorldClouds", "WorldSpace", "WorldNeighborhood",
    ];

    private const float LongestWaitSeconds = 30;

    private bool _openDialogWhenAvailable;
    private FrameTask? _telling;

    /// <summary>A task was done elsewhere, and the child will be praised for it in the world.</summary>
    public bool WaitingToOpenDialog => _openDialogWhenAvailable && !IsSilent;
    public bool HasDialogOpen => _quest != null && Managers.DialogManager.IsActiveUI(_quest.Id + QuestDialog);

    private static bool IsInWorld => DialogLocations.Contains(Managers.LocationManager.CurrentLocationName);

    public void LaunchDialog()
    {
        _openDialogWhenAvailable = false;
        if (_quest is not { IsActive: true } quest)
            return;
        LaunchDialog(quest.Name);
        if (quest.Id == FirstQuest)
            Managers.NotificationManager.CancelNotification("PostFTUEPreCompanionQuest");
    }

    public void LaunchDialog(string questID)
    {
        if (!IsSilent && !Managers.DialogManager.IsActiveUI(questID + QuestDialog))
            Managers.DialogManager.ShowAsync(questID + QuestDialog, "ForegroundDialog");
    }

    public void LaunchCalloutDialog()
    {
        if (_quest is { IsActive: true } quest)
            LaunchCalloutDialog(quest.Name);
    }

    public void LaunchCalloutDialog(string questID)
    {
        if (!IsSilent)
            Managers.DialogManager.ShowAsync(questID + CalloutDialog, "Standard");
    }

    public void OpenQuestCalloutDialog(string questID) => LaunchCalloutDialog(questID);

    /// <summary>For links and news, which may speak of a quest that is not on.</summary>
    public void DisplayQuestDialog(string dialogID)
    {
        if (_quest is { IsActive: true } quest && quest.Id == dialogID)
            LaunchDialog(quest.Name);
    }

    public void RemoveDialogs()
    {
        if (_quest == null)
            return;
        Managers.DialogManager.Remove(_quest.Name + CalloutDialog);
        Managers.DialogManager.Remove(_quest.Name + QuestDialog);
    }

    private void OnLocationChange(string from, string destination)
    {
        if (!DialogLocations.Contains(destination) || _quest == null)
        {
            RemoveDialogs();
            return;
        }

        if (IsSilent)
            return;
        LaunchCalloutDialog();
        if (_openDialogWhenAvailable || _quest is { HasReadyToStartTask: true, IsActive: true })
            TellChild();
    }

    /// <summary>
    /// Opens the dialog when it is its turn. A child who has begun something else meanwhile is told on its next visit.
    /// </summary>
    private void TellChild()
    {
        _telling?.Stop();
        _openDialogWhenAvailable = true;
        if (!IsSilent)
            _telling = Run(Tell());

        IEnumerator<Step> Tell()
        {
            using var turn = Attention.Ask(Moment.Quest);
            // Its story would begin behind the curtain.
            yield return Step.Until(() => Managers.LocationManager.IsReady);
            yield return Step.Within(LongestWaitSeconds, () => turn.HasCome || !WaitingToOpenDialog || !IsInWorld);
            if (!turn.HasCome || !WaitingToOpenDialog || !IsInWorld)
                yield break;
            LaunchDialog();
            yield return Step.Until(() => !HasDialogOpen);
        }
    }
}
