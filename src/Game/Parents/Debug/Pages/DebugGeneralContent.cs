/*
 * Fills two groups of text fields once from the admin record, and offers a trial of the anonymous
 * sign-in. The sign-in answers through a callback, and only a success leads on to
 * HandleFinishAuthenticate, whose steps the save manager runs.
 */
namespace Pelmora.Parents.Debug.Pages;

/// <summary>Tells the versions, and tries out the sign-in to the backend.</summary>
public sealed class DebugGeneralContent : DebugContent_Controller
{
    private const float FieldStep = 70;

    public required Node VersionContent { get; set; }
    public required Node UserPropertiesContent { get; set; }

    public void HandleAuthenticateAnonymously() => Managers.BackendManager.AuthenticateAnonymously((status, message) =>
    {
        // The outcome is logged in either case; after a failure nothing is saved.
        Log.Message($"Anonymous Authenication Ended with: {status} - {message}");
        if (status == BackendManager.StatusCode.eSuccess)
            Managers.SaveManager.Run(HandleFinishAuthenticate(sync: false));
    });

    /// <summary>Only the page for grown-ups asks for stars.</summary>
    public void RateApp() => Log.Message("Do Nothing");

    /// <param name="sync">takes over what the hosted copy knows, instead of writing it anew</param>
    public static IEnumerator<Step> HandleFinishAuthenticate(bool sync) =>
        sync ? Managers.SaveManager.SyncAllFirebaseUserData() : Managers.SaveManager.SaveAllData(force: true);

    protected override void Initialize() => SetText();

    private void SetText()
    {
        var admin = Managers.SaveManager.Admin;
        AddField("versions", "App Versions",
            $"Current: {admin.LastAppVersion} - Original: {admin.OriginalAppVersion}", VersionContent, 0);
        AddField("install", "Install Date", DateOf(admin.InstallDate), UserPropertiesContent, 0);
        // One step below the install date, which stands at 0 in the same container, so at -70.
        AddField("debug", "Debug User", "No", UserPropertiesContent, -FieldStep);
    }

    private static string DateOf(long ticks)
    {
        // Negative ticks stand for an unknown date and would make the DateTime constructor throw.
        // Zero is valid and gives "1/1/1".
        if (ticks < 0)
            return "Unknown";
        var date = new DateTime(ticks);
        return DebugDates.Write(date.Year, date.Month, date.Day);
    }
}
