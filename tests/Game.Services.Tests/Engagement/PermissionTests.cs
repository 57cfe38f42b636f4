/*
 * Drives permission requests through a headless game. The system's answers are prepared in
 * `_game.Permissions.Questions`, dialogs are tapped away by node name, and the outcome is read
 * from the manager, the dialogs shown and the recorded requests. Two tests let the game start by
 * itself. The others that use the managers call AddManagers first, because a permission dialog
 * needs canvases, a save and texts. The last two work on DesktopPermissions, whose answers outlive
 * the object that took them.
 */
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Files;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Video;

namespace Pelmora.Tests.Engagement;

public sealed class PermissionTests
{
    private HeadlessGame _game = null!;

    private static PermissionsManager Manager => Managers.PermissionsManager;
    /// <summary>
    /// Keeps what follows the last dot of each name, in the order of the requests, so
    /// "android.permission.CAMERA" reads "CAMERA" and the plain "settings" stays whole. No requests
    /// give an empty string.
    /// </summary>
    private string Requested => string.Join(' ', _game.Permissions.Requests.Select(name => name.Split('.')[^1]));

    [SetUp]
    public void Open()
    {
        _game = new();
        // Only the construction counts, as the object itself is dropped. The front camera must be
        // there before a test starts the game.
        _ = new PluggedWebcams(size => Texture.Create(size, size), [], new WebcamInfo("Front", true));
    }

    [TearDown]
    public void Close() => _game.Dispose();

    [TestCase(null, "", "", TestName = "Where the system has no question, nothing stands before the title")]
    [TestCase(true, "GenericMessageDetailedDialog", "CAMERA WRITE_EXTERNAL_STORAGE",
        TestName = "Its question is explained first")]
    [TestCase(false, "GenericMessageDetailedDialog GenericMessageDialog", "CAMERA WRITE_EXTERNAL_STORAGE",
        TestName = "A refusal gets a kind word")]
    public void FirstStart(bool? cameraAnswer, string dialogs, string requested)
    {
        // A null answer leaves no entry at all, which is a different case from an entry of false:
        // without an entry, no dialog and no request may come.
        if (cameraAnswer is { } answer)
            _game.Permissions.Questions[AndroidPermissions.Camera] = answer;
        _game.Start();
        // The dialogs must come in the listed order, since each one is awaited and then closed
        // before the next. RemoveEmptyEntries turns "" into no rounds, where a plain split would
        // give one empty name to wait for.
        foreach (var dialog in dialogs.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            _game.Until(() => Launch.IsShowing(dialog));
            _game.Tap(dialog + "/Panel/Ok");
        }

        // The requests are read only once the title is reached, so the storage request that
        // follows the camera is in the list as well.
        _game.Until(() => Managers.LocationManager.CurrentLocationName == "TitleSplash");
        Assert.That(Requested, Is.EqualTo(requested));
    }

    /// <summary>
    /// A no in the game's own dialog is heard as DENIED but stored as NOT_ASKED, so the same
    /// question may come again. A no from the system is stored as DENIED, and the second request
    /// brings only a message.
    /// </summary>
    [TestCase("No", true, PermissionState.DENIED, PermissionState.NOT_ASKED, "ConfirmMessageDialog",
        TestName = "A no to the game is asked again")]
    [TestCase("Yes", false, PermissionState.DENIED, PermissionState.DENIED, "GenericMessageDialog",
        TestName = "A no to the system is kept")]
    [TestCase("Yes", true, PermissionState.GRANTED, PermissionState.GRANTED, "", TestName = "A yes needs no second question")]
    public void TheCameraIsRequestedTwice(
        string button, bool systemAgrees, PermissionState answer, PermissionState state, string secondDialog)
    {
        AddManagers();
        _game.Permissions.Questions[AndroidPermissions.Camera] = systemAgrees;
        List<PermissionState> answers = [];
        Manager.RequestPermission(PermissionType.CAMERA, true, "", "", (_, heard) => answers.Add(heard));
        _game.Step();
        _game.Tap(button);
        // Single also fails when the callback ran twice or not at all.
        Assert.That((answers.Single(), Manager.CheckForPermission(PermissionType.CAMERA)), Is.EqualTo((answer, state)));

        // No step follows this request, so its dialog must be up when the call returns. An empty
        // name in the case turns the check round: then no dialog may show.
        Manager.RequestPermission(PermissionType.CAMERA, true, "", "", null);
        Assert.That(secondDialog.Length > 0
            ? Managers.DialogManager.IsActiveUI(secondDialog)
            : !Managers.DialogManager.ShowingDialog);
    }

    [TestCase(PermissionType.CAMERA, "Camera_Question")]
    [TestCase(PermissionType.PHOTOLIB, "Photo_Question")]
    [TestCase(null, "Exit_Question", TestName = "The escape key asks aloud, too")]
    public void WhoeverCannotReadHearsTheQuestion(PermissionType? type, string question)
    {
        _game.Start("TitleSplash");
        _game.Until(() => Launch.IsShowing("TitleSplash") && Launch.IsIdle);
        // A null type stands for the escape key, which opens the same kind of dialog without any
        // permission.
        if (type is { } wanted)
            Manager.RequestPermission(wanted, true, "", "", null);
        else
            _game.Press("Escape");
        _game.Advance(0.5f);
        // The last sound must be the spoken question, and the camera picture in the shared dialog
        // may show for the camera alone.
        Assert.That((_game.Sounds.Last(), HeadlessGame.Find("ConfirmMessageDialog/Panel/Camera")!.IsActive),
            Is.EqualTo((question, type == PermissionType.CAMERA)));
        // Answering must cut the speech short, not just close the dialog.
        _game.Tap("No");
        _game.Advance(0.5f);
        Assert.That(Managers.SoundManager.IsSpeaking, Is.False);
    }

    /// <summary>Its screen can go without the child: a reminder is tapped, or the time to play is over.</summary>
    [TestCase(PermissionType.CAMERA)]
    [TestCase(PermissionType.LOCALNOTIFICATION)]
    public void TheQuestionGoesWithItsScreen(PermissionType type)
    {
        AddManagers();
        _game.Permissions.Questions[AndroidPermissions.Camera] = true;
        Manager.RequestPermission(type, true, "", "", null);
        _game.Step();
        // The signal is sent while the question is open, and one step later the dialog must be
        // gone without an answer.
        Signal.Send(SignalType.LocationLeaving, null!);
        _game.Step();
        Assert.That(Managers.DialogManager.ShowingDialog, Is.False);
    }

    /// <summary>
    /// A passed gate leads to the settings request. Where the device has no settings page the
    /// request is still recorded, but a message tells of it. A failed gate requests nothing and
    /// shows no message.
    /// </summary>
    [TestCase(true, true, "settings", false)]
    [TestCase(true, false, "settings", true)]
    [TestCase(false, true, "", false)]
    public void AfterARefusalTheSettingsLieBehindTheGate(bool passes, bool hasSettings, string requested, bool saysSo)
    {
        AddManagers();
        _game.Permissions.HasSettings = hasSettings;
        // The refusal must be saved before the request, for it is what makes a yes lead to the
        // gate and the settings.
        Managers.SaveManager.Admin.SetSavedPermission(
            new() { Permission = PermissionType.LOCALNOTIFICATION, State = PermissionState.DENIED });
        _game.Add<NotificationManager>().RequestPermission();
        _game.Step();
        _game.Tap("Yes");
        _game.AnswerGate(passes);
        Assert.That((Requested, Managers.DialogManager.IsActiveUI("GenericMessageDialog")), Is.EqualTo((requested, saysSo)));
    }

    [Test]
    public void ATableTakesThePlaceOfTheSystem()
    {
        AddManagers();
        // While this table is set, it answers both calls. The request turns its DENIED into
        // GRANTED at once, and nothing reaches the recorded requests.
        Manager.EditorPermissions = [new() { Permission = PermissionType.MICROPHONE, State = PermissionState.DENIED }];
        Assert.That(Manager.CheckForPermission(PermissionType.MICROPHONE), Is.EqualTo(PermissionState.DENIED));
        Manager.RequestPermission(PermissionType.MICROPHONE, false, "", "", null);
        Assert.That((Manager.CheckForPermission(PermissionType.MICROPHONE), Requested),
            Is.EqualTo((PermissionState.GRANTED, "")));
    }

    [Test]
    public void ADesktopGrantsWhatIsRequestedUntilThatIsTakenBack()
    {
        var (desktop, isGranted) = (new DesktopPermissions(), false);
        Assert.That(desktop.Check(AndroidPermissions.PostNotifications), Is.EqualTo(PermissionAnswer.ShouldAsk));
        desktop.Request(AndroidPermissions.PostNotifications, answer => isGranted = answer);
        // A second object sees the grant, so the answer is kept outside the instance. The same
        // holds below for its withdrawal.
        Assert.That((isGranted, new DesktopPermissions().Check(AndroidPermissions.PostNotifications)),
            Is.EqualTo((true, PermissionAnswer.Granted)));
        desktop.Withdraw(AndroidPermissions.PostNotifications);
        Assert.That(new DesktopPermissions().Check(AndroidPermissions.PostNotifications), Is.EqualTo(PermissionAnswer.ShouldAsk));
    }

    [Test]
    public void ACameraThatWasAllowedInTheSettingsIsNoLongerRefused()
    {
        // The stored value has to be there before the object is made. After one step, with the
        // camera plugged in by Open, it no longer decides the answer.
        Preferences.Current.Set(AndroidPermissions.Camera, 0);
        var desktop = new DesktopPermissions();
        _game.Step();
        Assert.That(desktop.Check(AndroidPermissions.Camera), Is.EqualTo(PermissionAnswer.Granted));
    }

    private void AddManagers()
    {
        _game.AddDialogs("Dialog", "ForegroundDialog");
        _game.Add<SaveManager>();
        _game.Add<LocalizationManager>();
    }
}
