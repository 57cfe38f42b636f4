using Pelmora.Engine.Files;
using Pelmora.Save;

namespace Pelmora.Backend;

public delegate void AdminDataReturn(AdminData? data, BackendManager.StatusCode status, string message);
public delegate void PlayerDataReturn(PelmoraSaveFile? data, BackendManager.StatusCode status, string message);

/// <summary>Keeps copies of the child's saves for a grown-up who has signed in.</summary>
public sealed class FirebaseBackendManager : BackendManager
{
    /// <summary>The messages that tell that there is no copy yet.</summary>
    public const string NoPlayerCopy = "Firebase SaveFile is Empty";
    public const string NoAdminCopy = "GetAdminData Error: Admin Data from Firebase was Null or Empty.";

    private const string NoAnswer = "Getting DB Data either it doesn't exist or there was no connection";
    private const float TimeOutSeconds = 8;

    /// <summary>Without one the backend is not active.</summary>
    public IHostedDatabase? Database { get; set; }
    public bool FirebaseActive => Database != null;

    /// <summary>The backend knows its users by the account they sign in with, and tells nobody who they are.</summary>
    /// <summary>Empty when the value is not set.</summary>
    public string GetRemoteConfigValueString(string key) => "";

    public override string GetUserID() => "";
    public override void AuthenticateAnonymously() { }
    public override void SocialAuthenticate() => Log.Message("SocialAuthenticate: Social Authenticate");

    public void GetPlayerData(PlayerDataReturn callback) =>
        Run(Read<PelmoraSaveFile>("MEMBERS", "Player", (StatusCode.eCanceled, NoPlayerCopy), callback.Invoke));

    public void GetAdminData(AdminDataReturn callback) =>
        Run(Read<AdminData>("ADMIN", "Admin", (StatusCode.eError, NoAdminCopy), callback.Invoke));

    public IEnumerator<Step> WritePlayerData(ServerResponse? onComplete = null) =>
        Write("MEMBERS", () => Managers.SaveManager.SaveFile, onComplete);

    public IEnumerator<Step> WriteAdminData(ServerResponse? onComplete = null) =>
        Write("ADMIN", () => Managers.SaveManager.Admin, onComplete);

    /// <summary>There is nothing to fetch yet.</summary>
    public IEnumerator<Step> FetchRemoteConfigData(ServerResponse? onComplete = null)
    {
        onComplete?.Invoke(StatusCode.eSuccess, "");
        yield break;
    }

    private IEnumerator<Step> Read<T>(
        string node, string kind, (StatusCode Status, string Message) whenEmpty, Action<T?, StatusCode, string> callback)
        where T : class
    {
        if (Database is not { UserId: { } user } database)
        {
            callback(null, StatusCode.eCanceled, "Requirements for Getting Firebase Data not met.");
            yield break;
        }

        var reading = database.Read($"USERS/{user}/{node}");
        yield return WaitFor(reading);
        if (!reading.IsCompleted)
            callback(null, StatusCode.eCanceled, $"Get Data for {kind} Failed: Server Timed Out!");
        else if (!reading.IsCompletedSuccessfully)
            callback(null, StatusCode.eError, $"Get{kind}Data ERROR: {NoAnswer}");
        else if (reading.Result.Length == 0)
            callback(null, whenEmpty.Status, whenEmpty.Message);
        else if (Parse<T>(reading.Result) is { } document)
            callback(document, StatusCode.eSuccess, "");
        else
            callback(null, StatusCode.eError, $"Get{kind}Data Error: could not parse {kind} data from server.");
    }

    private IEnumerator<Step> Write(string node, Func<object?> document, ServerResponse? onComplete)
    {
        if (Database is not { UserId: { } user } database || document() is not { } current)
        {
            onComplete?.Invoke(StatusCode.eError, "Write Data Failed. Requirements not met.");
            yield break;
        }

        var writing = database.Write($"USERS/{user}/{node}", RecordJson.Write(current));
        yield return WaitFor(writing);
        var status =
            !writing.IsCompleted ? StatusCode.eCanceled :
            writing.IsCompletedSuccessfully ? StatusCode.eSuccess :
            StatusCode.eError;
        onComplete?.Invoke(status, "");
    }

    private static Step WaitFor(Task task)
    {
        var latest = Clock.UnscaledSeconds + TimeOutSeconds;
        return Step.Until(() => task.IsCompleted || Clock.UnscaledSeconds > latest);
    }

    private static T? Parse<T>(string json) where T : class
    {
        try
        {
            return RecordJson.Read<T>(json);
        }
        catch (InvalidDataException exception)
        {
            Log.Warning($"[FirebaseBackendManager] {exception.Message}");
            return null;
        }
    }
}
