namespace Pelmora.Save;

/// <summary>Holds what is remembered about the child's play, and writes it to this computer.</summary>
public sealed class SaveManager : ManagerBase
{
    /// <summary>None until the manager has read it.</summary>
    public PelmoraSaveFile? SaveFile { get; private set; }
    public DeviceSaveFile DeviceSave { get; private set; } = new();
    public AdminData Admin { get; private set; } = new();

    private static string Folder => Data.PDP_PATH + "GameSave/";

    public override IEnumerator<Step> RunInitialization()
    {
        Admin = Data.LoadData<AdminData>(Folder, "Admin.txt") ?? new();
        SaveFile = Data.LoadData<PelmoraSaveFile>(Folder, "PlayerSave.txt") ?? new();
        DeviceSave = Data.LoadData<DeviceSaveFile>(Folder, "DeviceSave.txt") ?? new();
        return base.RunInitialization();
    }

    public IEnumerator<Step> SaveAllData(bool force)
    {
        yield return Step.Through(SavePlayerData(force));
        yield return Step.Through(Write(Admin, "Admin.txt"));
    }

    public IEnumerator<Step> SavePlayerData(bool force) => SaveFile == null ? Nothing() : Write(SaveFile, "PlayerSave.txt");

    /// <summary>Saves the document when this part of it has changed.</summary>
    public IEnumerator<Step> SavePlayerRecord(SaveRecordType type, bool force) => SavePlayerData(force);

    public void SaveDeviceData() => Data.WriteData(DeviceSave, Folder, "DeviceSave.txt");

    private static IEnumerator<Step> Nothing()
    {
        yield break;
    }

    private static IEnumerator<Step> Write<T>(T document, string name) where T : class
    {
        var isDone = false;
        Data.WriteDataAsync(document, Folder, name, false, _ => isDone = true);
        yield return Step.Until(() => isDone);
    }
}
