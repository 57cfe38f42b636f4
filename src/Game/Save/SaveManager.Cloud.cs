using System.Text;
using static Pelmora.Backend.BackendManager;

namespace Pelmora.Save;

/// <summary>
/// Brings the player's and the admin's documents together with their copies in the cloud. A copy that could not be read, or
/// that only a later version can read, is not written over either, since it may hold what this computer has lost.
/// </summary>
public sealed partial class SaveManager
{
    private const float AnswerSeconds = 5;

    private bool _isPlayerCopyKnown;
    private bool _isAdminCopyKnown;
    private string? _syncedUserId;
    private string _adminMergeLog = "";
    private string _playerMergeLog = "";

    /// <summary>The copies of somebody who has signed in since have not been read.</summary>
    private bool IsSyncedUser => Managers.BackendManager.User?.UserId == _syncedUserId;

    /// <summary>
    /// Takes no longer than a few seconds for the answers, and does nothing without a backend. The copies are written beside the
    /// game, which may go on with what the documents hold now.
    /// </summary>
    public IEnumerator<Step> SyncAllFirebaseUserData()
    {
        if (Managers.BackendManager is not { FirebaseActive: true } backend)
            yield break;
        (_syncedUserId, _isPlayerCopyKnown, _isAdminCopyKnown) = (backend.User?.UserId, false, false);
        var (admin, player) = (new Answer<AdminData>(), new Answer<PelmoraSaveFile>());
        backend.GetAdminData(admin.Take);
        backend.GetPlayerData(player.Take);
        yield return Step.Within(AnswerSeconds, () => admin.HasCome && player.HasCome);
        SyncFirebaseAdminData(admin);
        yield return Step.Through(SyncFirebasePlayerData(player));
        yield return Step.Through(SyncFirebaseRemoteConfig(backend));
    }

    private void SyncFirebaseAdminData(Answer<AdminData> answer)
    {
        if (answer.Document is not { } server)
        {
            if (!answer.HasCome)
                Log.Message("[Save Manager] Sync Admin Data Timed Out!");
            Log.Message("[Save Manager] Sync Admin Data Failed");
            _isAdminCopyKnown = answer.Message == FirebaseBackendManager.NoAdminCopy
                || Managers.BackendManager.IsCopyDamaged(SaveRecordType.Admin);
            Run(PushAdminData());
            return;
        }

        Log.Message("[Save Manager] Sync Admin Data Succeeded");
        _isAdminCopyKnown = MergeAdminData(server, out var serverChanged, out var localChanged);
        if (localChanged)
            Run(SaveAdminData(force: true));
        if (serverChanged)
            Run(PushAdminData());
    }

    private IEnumerator<Step> SyncFirebasePlayerData(Answer<PelmoraSaveFile> answer)
    {
        if (answer.Document is not { } server)
        {
            _isPlayerCopyKnown = answer.Message == FirebaseBackendManager.NoPlayerCopy
                || Managers.BackendManager.IsCopyDamaged(SaveRecordType.Player);
            Run(PushPlayerData());
            yield break;
        }

        if (!MergePlayerData(server, out var serverChanged, out var localChanged))
            yield break;
        _isPlayerCopyKnown = true;
        yield return Step.Through(RefreshSystems());
        if (localChanged)
            Run(SavePlayerData(force: true));
        if (serverChanged)
            Run(PushPlayerData());
    }

    /// <summary>The fetching goes on when it takes too long to wait for.</summary>
    private IEnumerator<Step> SyncFirebaseRemoteConfig(FirebaseBackendManager backend)
    {
        // A fetch that is not needed ends without an answer.
        var fetching = Run(backend.FetchRemoteConfigData());
        yield return Step.Within(AnswerSeconds, () => !fetching.Running);
    }

    private bool MergeAdminData(AdminData server, out bool serverChanged, out bool localChanged)
    {
        (serverChanged, localChanged, _adminMergeLog) = (false, false, "");
        try
        {
            Admin.Merge(server, out localChanged, out serverChanged, out _adminMergeLog);
            Log.Message(_adminMergeLog);
            return true;
        }
        // The copy comes from outside and may hold anything.
        catch (Exception exception)
        {
            Log.Error($"[Save Manager] Error Merging Admin Data: {exception.Message}");
            return false;
        }
    }

    private bool MergePlayerData(PelmoraSaveFile server, out bool serverChanged, out bool localChanged)
    {
        (serverChanged, localChanged) = (false, false);
        var log = new StringBuilder();
        try
        {
            SaveFile!.Merge(server, out serverChanged, out localChanged, log);
            return true;
        }
        catch (Exception exception)
        {
            Log.Error($"[Save Manager] Error Merging Player Data: {exception.Message} The copy in the cloud stays as it is.");
            return false;
        }
        finally
        {
            _playerMergeLog = log.ToString();
        }
    }

    /// <summary>Lets those who keep a part of the player's document for themselves read it again.</summary>
    private static IEnumerator<Step> RefreshSystems()
    {
        yield return Step.Through(Managers.RewardManager.RefreshSaveData(refreshFill: true));
        yield return Step.Through(Managers.UnlocksManager.RefreshSaveData());
        yield return Step.Through(Managers.OnboardingManager.RefreshSaveData());
    }

    private IEnumerator<Step> PushPlayerData()
    {
        if (_isPlayerCopyKnown && IsSyncedUser)
            yield return Step.Through(Managers.BackendManager.WritePlayerData());
    }

    private IEnumerator<Step> PushAdminData()
    {
        if (_isAdminCopyKnown && IsSyncedUser)
            yield return Step.Through(Managers.BackendManager.WriteAdminData());
    }

    /// <summary>What the backend has answered. Nobody looks at an answer that comes too late.</summary>
    private sealed class Answer<T> where T : class
    {
        private StatusCode _status;

        public T? Document { get; private set; }
        public string Message { get; private set; } = "";
        public bool HasCome => _status is not (StatusCode.eNone or StatusCode.eWorking);

        public void Take(T? document, StatusCode status, string message) =>
            (Document, _status, Message) = (document, status, message);
    }
}
