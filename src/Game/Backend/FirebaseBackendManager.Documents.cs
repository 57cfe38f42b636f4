/*
 * Reads and writes the player's and the admin's documents as JSON texts in the hosted database.
 * Each call asks VerifyDataCall for the database, starts an async Read or Write and hands its task
 * to Report, which waits for at most kTimeOut and passes status and message to the callback. A
 * Copy holds the node, the way to the local document and the wording for one kind, so both kinds
 * share one route. A read leaves its raw text in _lastRead, which a later Write may merge into,
 * and notes damage in _damagedCopies.
 */
using Pelmora.Engine.Files;

namespace Pelmora.Backend;

/// <summary>
/// The data is null after a failure, a timeout or for an empty copy, so look at the status first.
/// </summary>
public delegate void AdminDataReturn(AdminData? data, BackendManager.StatusCode status, string message);
public delegate void PlayerDataReturn(PelmoraSaveFile? data, BackendManager.StatusCode status, string message);
public delegate void GlobalDataReturn(GlobalData? data, BackendManager.StatusCode status, string message);

// The signed-in user's copies of the player's and the admin's document.
public sealed partial class FirebaseBackendManager
{
    /// <summary>The messages that tell that there is no copy yet.</summary>
    public const string NoPlayerCopy = "Firebase SaveFile is Empty";
    public const string NoAdminCopy = "GetAdminData Error: Admin Data from Firebase was Null or Empty.";

    private const string NoAnswer = "Getting DB Data either it doesn't exist or there was no connection";

    /// <summary>
    /// The local document is given as a function, so that each use finds the SaveFile of that
    /// moment and not the one from when this static field was made.
    /// </summary>
    private static readonly Copy PlayerCopy = new(SaveRecordType.Player, "MEMBERS", () => Managers.SaveManager.SaveFile)
    {
        Unanswered = $"GetPlayerData ERROR: {NoAnswer}",
        Returned = "ResolveMemberData: Raw JSON Returned: ",
        Empty = new(StatusCode.eCanceled, NoPlayerCopy),
        Retrieved = "SaveFile retrieved.",
        Unreadable = "Firebase Save Data could not be Deserialized.",
        Unwritable = "Error trying to deserialize Player Data: ",
    };

    /// <summary>
    /// A missing admin copy is reported as eError, a missing player copy as eCanceled; the public
    /// messages tell absence from other failures.
    /// </summary>
    private static readonly Copy AdminCopy = new(SaveRecordType.Admin, "ADMIN", () => Managers.SaveManager.Admin)
    {
        Unanswered = $"GetAdminData Error: {NoAnswer}",
        Returned = "Sync Admin Data: Raw JSON Returned: ",
        Empty = new(StatusCode.eError, NoAdminCopy),
        Retrieved = "GetAdminData Success.",
        Unreadable = "GetAdminData Error: could not parse Admin data from server.",
        Unwritable = "Deserialization of AdminData Failed: ",
    };

    /// <summary>By path: what was read there, and which document it was read for. A child who begins anew has another.</summary>
    private readonly Dictionary<string, (string Json, object? Document)> _lastRead = [];

    /// <summary>
    /// Keyed by kind and not by path, so it speaks of the latest read of that kind, whoever was
    /// signed in then.
    /// </summary>
    private readonly HashSet<SaveRecordType> _damagedCopies = [];

    /// <summary>What asks nothing of the backend ends at its limit.</summary>
    private static Task<Outcome> Silence => new TaskCompletionSource<Outcome>().Task;

    /// <summary>The copy that was read last is of no use to anybody. One of a later version may be.</summary>
    public bool IsCopyDamaged(SaveRecordType type) => _damagedCopies.Contains(type);

    /// <summary>
    /// A null callback is passed on as null, because no delegate can be made from the Invoke of a
    /// null one; GetData then logs the mistake.
    /// </summary>
    public void GetPlayerData(PlayerDataReturn? callback) =>
        Run(GetData<PelmoraSaveFile>(SaveRecordType.Player, PlayerCopy, callback == null ? null : callback.Invoke));

    public void GetAdminData(AdminDataReturn? callback) =>
        Run(GetData<AdminData>(SaveRecordType.Admin, AdminCopy, callback == null ? null : callback.Invoke));

    /// <summary>The backend keeps no such document.</summary>
    public void GetGlobalData(GlobalDataReturn? callback) =>
        Run(GetData<GlobalData>(SaveRecordType.Global, null, callback == null ? null : callback.Invoke));

    public IEnumerator<Step> WritePlayerData(ServerResponse? onComplete = null) => WriteData(SaveRecordType.Player, onComplete);

    public IEnumerator<Step> WriteAdminData(ServerResponse? onComplete = null)
    {
        // The log line below follows a failed write too; the outcome itself goes to onComplete.
        yield return Step.Through(WriteData(SaveRecordType.Admin, onComplete));
        Log.Message("WriteAdminData Complete");
    }

    /// <summary>Only whole documents are written.</summary>
    public IEnumerator<Step> WritePlayerRecord(SaveRecordType type, ServerResponse? onComplete = null) =>
        WriteData(type, onComplete);

    private IEnumerator<Step> GetData<T>(SaveRecordType type, Copy? copy, Action<T?, StatusCode, string>? callback)
        where T : class
    {
        if (callback == null)
            Log.Error($"Get{type}Data: Callback cannot be null.");
        // Copies lie under a user's path, while Global has no copy and passes without a user. A
        // null callback does not end the call, so the read still updates _lastRead and
        // _damagedCopies.
        if (VerifyDataCall(needsUser: copy != null) is not { } database)
        {
            callback?.Invoke(null, StatusCode.eCanceled, "Requirements for Getting Firebase Data not met.");
            yield break;
        }

        T? document = null;
        // Read runs at once up to its first wait, so the request is under way before Report starts
        // to count. Global gets Silence and ends as eCanceled after 8 seconds.
        var reading = copy == null ? Silence : Read(copy, PathOf(copy));
        yield return Step.Through(Report(reading, $"Get Data for {type} Failed: Server Timed Out!", (status, message) =>
        {
            // After a timeout the message is no response, so it is not logged as one.
            if (reading.IsCompleted)
                Log.Message("GetData Response: " + message);
            callback?.Invoke(document, status, message);
        }));

        async Task<Outcome> Read(Copy kind, string path)
        {
            var json = "";
            // Cleared before the wait, so a copy that turns out empty or out of reach does not
            // count as damaged.
            _damagedCopies.Remove(kind.Type);
            try
            {
                json = await database.Read(path);
                Log.Message(kind.Returned + json);
                if (json.Length == 0)
                    return kind.Empty;
                document = RecordJson.Read<T>(json);
                // Pairs the text with the local document in use when the answer arrives, not with
                // the one just parsed. Write looks for that same object.
                _lastRead[path] = (json, kind.Local());
                return new(StatusCode.eSuccess, kind.Retrieved);
            }
            catch (InvalidDataException exception)
            {
                Log.Warning($"[FirebaseBackendManager] {exception.Message}");
                // The text is still at hand because json was set before the parsing failed. With
                // keys that T does not know, the copy is reported as unreadable but not marked as
                // damaged.
                if (RecordJson.KnowsAllKeys(json, typeof(T)))
                    _damagedCopies.Add(kind.Type);
                return new(StatusCode.eError, kind.Unreadable);
            }
            catch (Exception failure) when (failure is IOException or OperationCanceledException)
            {
                return new(StatusCode.eError, kind.Unanswered);
            }
        }
    }

    private IEnumerator<Step> WriteData(SaveRecordType type, ServerResponse? response)
    {
        // Other kinds have no copy. If GetRecord finds a document, the wait on Silence ends after
        // 8 seconds with eCanceled and an empty message; if not, eError comes at once.
        var copy = type switch { SaveRecordType.Player => PlayerCopy, SaveRecordType.Admin => AdminCopy, _ => null };
        if (VerifyDataCall(needsUser: true) is not { } database)
            response?.Invoke(StatusCode.eError, "Write Data Failed. Requirements not met.");
        else if ((copy == null ? Managers.SaveManager.GetRecord(type) : copy.Local()) is not { } document)
            response?.Invoke(StatusCode.eError, $"Write Data Failed: Unable to retrieve Data Record - {type}");
        else
            yield return Step.Through(Report(copy == null ? Silence : Write(database, copy, document), "", response));
    }

    /// <summary>
    /// Merges into the text read earlier only if the local document is still the very object noted
    /// then, since == on object compares references. Otherwise the document is written by itself.
    /// </summary>
    private async Task<Outcome> Write(IHostedDatabase database, Copy copy, object document)
    {
        // Taken before the first wait, so the write stays with this user even if another signs in
        // meanwhile.
        var path = PathOf(copy);
        try
        {
            // A later version of the game may have written more than this one knows.
            await database.Write(path, _lastRead.TryGetValue(path, out var read) && read.Document == document
                ? RecordJson.WriteOver(read.Json, document)
                : RecordJson.Write(document));
            return new(StatusCode.eSuccess, $"SaveRemoteHelper: Remote {copy.Type} Save SUCCESSFUL");
        }
        catch (System.Text.Json.JsonException exception)
        {
            return new(StatusCode.eError, copy.Unwritable + exception.Message);
        }
        catch (Exception failure) when (failure is IOException or OperationCanceledException)
        {
            var message = $"SaveRemoteHelper: Remote {copy.Type} Save FAILED";
            Log.Message($"{message}. {failure.Message}");
            // A cancellation is told apart from a failure here, whereas Read reports both as
            // eError.
            return new(failure is IOException ? StatusCode.eError : StatusCode.eCanceled, message);
        }
    }

    /// <summary>
    /// Needs a user, so call it after VerifyDataCall with needsUser. For the user "12" the player's
    /// path is "USERS/12/MEMBERS".
    /// </summary>
    private string PathOf(Copy copy) => $"USERS/{_user!.UserId}/{copy.Node}";

    /// <summary>The database, if it can be used now.</summary>
    private IHostedDatabase? VerifyDataCall(bool needsUser)
    {
        // An inactive backend is passed over without a log entry; the two cases below leave one.
        if (!_active)
            return null;
        if (Hosted?.Database is not { } database)
            Log.Warning("Firebase Database Reference is Null", isRoutine: true);
        else if (needsUser && _user == null)
            Log.Warning("Database Access Canceled. Current User is Null", isRoutine: true);
        else
            return database;
        return null;
    }

    /// <summary>A kind of document that has a copy, and what is said about it.</summary>
    private sealed record Copy(SaveRecordType Type, string Node, Func<object?> Local)
    {
        public required string Unanswered { get; init; }
        public required string Returned { get; init; }
        public required Outcome Empty { get; init; }
        public required string Retrieved { get; init; }
        public required string Unreadable { get; init; }
        public required string Unwritable { get; init; }
    }
}
