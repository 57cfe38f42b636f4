using Pelmora.Engine.Files;
using Pelmora.Engine.Platform;

namespace Pelmora.Save;

/// <summary>
/// Holds what is remembered about the child's play, and writes it to this computer. Change a record, then run
/// <see cref="SavePlayerRecord"/>. A save that fails is logged, and its changes wait for the next one.
/// </summary>
public sealed partial class SaveManager : ManagerBase
{
    private const float WorldSeconds = 10;

    private readonly SavedDocument<PelmoraSaveFile> _player = new("PlayerSave.txt")
    {
        ReadingFailed = "Error Loading Player Save Data",
        ParsingFailed = "Error Parsing Player Save Data",
        WritingFailed = "Error Writing Player Data to Device",
        Creating = "Creating New Player Save File.",
    };

    private readonly SavedDocument<AdminData> _admin = new("Admin.txt")
    {
        ReadingFailed = "Error Loading Admin Save Data",
        ParsingFailed = "Could not parse Admin Data",
        WritingFailed = "Error Writing Admin Data to Device",
        Creating = "Creating New Admin Save File.",
    };

    private readonly SavedDocument<DeviceSaveFile> _device = new("DeviceSave.txt")
    {
        ReadingFailed = "Error Loading Device Save Data",
        ParsingFailed = "Error Parsing Deviec Save Data",
        WritingFailed = "Error Writing Device Data to Device",
        Creating = "Creating New Device Save File.",
        NeededKeys = ["Viewed"],
    };

    private readonly SavedDocument<WorldSaveFile> _world = new("WorldSave.txt")
    {
        ReadingFailed = "Error Loading World Data",
        ParsingFailed = "Error Parsing World Data",
        WritingFailed = "Error Writing World Data to Device",
        Creating = "Creating New World File.",
        NeededKeys = ["WorldInts", "WorldStrings", "WorldVectors", "PixelArtSaves"],
    };

    private FrameTask? _savingWorld;

    /// <summary>None until the manager has read it.</summary>
    public PelmoraSaveFile? SaveFile => _player.IsLoaded ? _player.Content : null;
    public AdminData Admin => _admin.Content;
    public DeviceSaveFile DeviceSave => _device.Content;
    public WorldSaveFile WorldSave => _world.Content;

    /// <summary>Like <see cref="WorldSave"/>, but for what the world remembers only until the game ends.</summary>
    public WorldSaveFile WorldMemory { get; } = new();

    public string SaveFilePath => _player.FilePath;
    public string AdminFilePath => _admin.FilePath;
    public string DeviceFilePath => _device.FilePath;
    public string WorldFilePath => _world.FilePath;

    public override IEnumerator<Step> RunInitialization()
    {
        if (SaveFile == null)
            yield return Step.Through(ParseAllSaveData());
        yield return Step.Through(SyncAllFirebaseUserData());

        if (!Preferences.Current.Has("SaveHashId"))
            Preferences.Current.Set("SaveHashId", GenerateSaveHash());
        Listen(SignalType.PermissionGranted, HandlePermissionGranted);
        Listen(SignalType.PermissionDenied, HandlePermissionDenied);
        Listen(Lifecycle.Current.Closing, SaveBeforeTheEnd);
        InitState = InitState.Initialized;
    }

    public override IEnumerator<Step> Reset(Action<string>? finished = null) => SyncAllFirebaseUserData();

    /// <summary>The part of the player document that can be saved by this type, if there is one.</summary>
    public BaseRecord? GetRecord(SaveRecordType type) => SaveFile?.GetRecord(type);

    /// <summary>
    /// Like all saves, it ends when the changes are on the disk, even if an earlier save has taken them along, and when the
    /// backend has answered or had its time.
    /// </summary>
    public IEnumerator<Step> SavePlayerData(bool force)
    {
        if (SaveFile is { } save)
            yield return force || save.IsDirty ? Step.After(Run(WriteAndPushPlayerData())) : _player.Written;
    }

    /// <summary>Saves the whole document when this part of it has changed.</summary>
    public IEnumerator<Step> SavePlayerRecord(SaveRecordType type, bool force)
    {
        if (GetRecord(type) is { } record)
            yield return force || record.IsDirty ? Step.After(Run(WriteAndPushPlayerData())) : _player.Written;
    }

    /// <summary>For those who do not wait for it.</summary>
    public void StartSavePlayerRecordCoroutine(SaveRecordType type, bool force) => Run(SavePlayerRecord(type, force));

    public IEnumerator<Step> SaveAdminData(bool force)
    {
        yield return force || Admin.IsDirty ? Step.After(Run(WriteAndPushAdminData())) : _admin.Written;
    }

    /// <summary>Saves what the child and the grown-ups have done.</summary>
    public IEnumerator<Step> SaveAllData(bool force)
    {
        yield return Step.Through(SavePlayerData(force));
        yield return Step.Through(SaveAdminData(force));
    }

    /// <summary>
    /// Saves what has changed, for a screen that must not wait for a silent backend: it ends when the disk has it, and the copies
    /// in the cloud follow by themselves.
    /// </summary>
    public IEnumerator<Step> SaveAndMoveOn()
    {
        Run(SavePlayerData(force: false));
        Run(SaveAdminData(force: false));
        yield return _player.Written;
        yield return _admin.Written;
    }

    public FrameTask SaveDeviceData() => Run(_device.Write());
    public FrameTask SaveWorldData() => Run(_world.Write());

    /// <summary>From now on the world is saved every few seconds, also while the child is elsewhere.</summary>
    public void StartWorldSaving()
    {
        if (_savingWorld is not { Running: true })
            _savingWorld = Run(SaveWorldAgainAndAgain());

        IEnumerator<Step> SaveWorldAgainAndAgain()
        {
            while (true)
            {
                yield return Step.Seconds(WorldSeconds);
                SaveWorldData();
            }
        }
    }

    /// <summary>The child begins anew, on this computer and in the cloud.</summary>
    public IEnumerator<Step> ClearPlayerSaveData()
    {
        (_player.Content, _isPlayerCopyKnown) = (new(), true);
        yield return Step.Through(SavePlayerData(force: true));
    }

    /// <summary>
    /// Before the next change of the player document is written, a copy of what it holds now is put beside it, for good.
    /// </summary>
    public void KeepPlayerSaveData() => _player.KeepCopyBeside();

    public IEnumerator<Step> ClearAdminSaveData()
    {
        (_admin.Content, _isAdminCopyKnown) = (new(), true);
        yield return Step.Through(SaveAdminData(force: true));
    }

    /// <summary>Chooses a variant of the game for this child, for those who try something out.</summary>
    public void SetABTagOverride(string tag)
    {
        Admin.ABOverrideTag = tag;
        Run(WriteAdminDataToDevice());
    }

    public string GetABTagOverride() => Admin.ABOverrideTag;

    /// <summary>What is remembered, and what the last merges with the cloud have done, for people to read.</summary>
    public string GetSaveFileJson(bool pretty)
    {
        const string Line = "-----------------------";
        return string.Join(Environment.NewLine,
            $"ADMIN DATA:\n{Line}", Json(Admin), _adminMergeLog, $"\nPLAYER DATA:\n{Line}", Json(SaveFile), _playerMergeLog, "");

        string Json(object? document) =>
            document == null ? "" : pretty ? JsonFormatter.PrettyPrint(RecordJson.Write(document)) : RecordJson.Write(document);
    }

    private static string GenerateSaveHash() =>
        string.Concat(Enumerable.Range(0, 10).Select(_ => (char)('A' + Chance.Range(0, 26))));

    private IEnumerator<Step> ParseAllSaveData()
    {
        yield return Step.Through(_admin.Load(WriteAdminDataToDevice()));
        // One in each frame, so that the first picture moves on.
        yield return Step.NextFrame;
        yield return Step.Through(_player.Load(WritePlayerDataToDevice()));
        yield return Step.NextFrame;
        yield return Step.Through(_device.Load(_device.Write()));
        if (!File.Exists(WorldFilePath))
            Log.Message("[Save Manager] No Device world File found on Device.");
        yield return Step.Through(_world.Load(_world.Write()));
    }

    private IEnumerator<Step> WriteAndPushPlayerData()
    {
        yield return Step.Through(WritePlayerDataToDevice());
        yield return Step.Through(PushPlayerData());
    }

    private IEnumerator<Step> WriteAndPushAdminData()
    {
        Log.Message("[Save Manager] Begining Write Admin File.");
        yield return Step.Through(WriteAdminDataToDevice());
        yield return Step.Through(PushAdminData());
    }

    // What changes while the text is on its way to the disk is not in it. So the flags fall when the text is made, and rise
    // again when it does not arrive.
    private IEnumerator<Step> WritePlayerDataToDevice()
    {
        yield return Step.Through(_player.Write(whenFailed: SaveFile?.FinishWriteToDevice()));
    }

    private IEnumerator<Step> WriteAdminDataToDevice()
    {
        var admin = Admin;
        admin.IsDirty = false;
        yield return Step.Through(_admin.Write(whenFailed: () => admin.IsDirty = true));
    }

    private void HandlePermissionGranted(PermissionType permission) => Remember(permission, PermissionState.GRANTED);
    private void HandlePermissionDenied(PermissionType permission) => Remember(permission, PermissionState.DENIED);

    private void Remember(PermissionType permission, PermissionState answer)
    {
        Admin.SetSavedPermission(new() { Permission = permission, State = answer });
        Run(SaveAdminData(force: false));
    }

    private void SaveBeforeTheEnd()
    {
        if (SaveFile != null)
            Lifecycle.Current.StayOpenFor(Run(WritePlayerDataToDevice()), Run(WriteAdminDataToDevice()),
                SaveDeviceData(), SaveWorldData());
    }
}
