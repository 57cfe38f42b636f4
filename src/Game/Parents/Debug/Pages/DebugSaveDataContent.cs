namespace Pelmora.Parents.Debug.Pages;

/// <summary>Shows what is saved, sends it to the hosted copy, and begins a new save beside the old one.</summary>
public sealed class DebugSaveDataContent : DebugContent_Controller
{
    private const string Busy = "Processing...";

    public required LongText SaveJson { get; set; }

    private static SaveManager Saves => Managers.SaveManager;

    public void ClearSave() => Run(Clear());
    public void WriteToFirebase() => Run(Write());
    public void MergeWithFirebase() => Run(Merge());

    public void ClearTutorials()
    {
        if (Saves.SaveFile is not { } save)
            return;
        save.SeenTutorials = [];
        save.MarkDirty();
        Saves.Run(Saves.SaveAllData(force: true));
    }

    protected override void Initialize() => SaveJson.Content = Saves.GetSaveFileJson(pretty: true);

    private IEnumerator<Step> Clear()
    {
        SaveJson.Content = Busy;
        // It may have been a child's, and a tap is quickly done.
        Saves.KeepPlayerSaveData();
        yield return Step.After(Saves.Run(Saves.ClearPlayerSaveData()));
        Initialize();
    }

    private static IEnumerator<Step> Write()
    {
        Saves.SaveFile?.MarkDirty();
        yield return Step.After(Saves.Run(Saves.SavePlayerData(force: true)));
        Log.Message("Firebase Save Complete");
    }

    private IEnumerator<Step> Merge()
    {
        SaveJson.Content = Busy;
        yield return Step.After(Saves.Run(Saves.SyncAllFirebaseUserData()));
        yield return Step.NextFrame;
        Log.Message("Firebase Save Merge Complete.");
    }
}
