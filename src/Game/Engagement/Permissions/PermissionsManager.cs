/*
 * Answers whether a permission is held and runs the requests for it, against the system or, when
 * EditorPermissions has entries, against those alone. A request stores its callback in _callback,
 * may pass through a popup whose yes and no actions sit in _popupUpCallback, and then goes to the
 * system. Each outcome sends a signal and ends in FireCallback. DoStartupPermissionsRequest chains
 * several such requests, each answer starting the next. There is one slot for the callback and one
 * for the popup, so requests have to follow one another and not overlap.
 */
using Pelmora.Engine.Platform;
using Pelmora.Engine.Video;

namespace Pelmora.Engagement.Permissions;

/// <summary>
/// Asks before camera, microphone, photos or notifications are used. The save manager hears the answers and keeps them.
/// </summary>
public sealed class PermissionsManager : ManagerBase
{
    /// <summary>No place asks for the microphone, and the dialog for notifications speaks for itself.</summary>
    private static readonly (PermissionType Type, string SystemName, string TextKey, SoundId SpokenQuestion)[] Kinds =
    [
        (PermissionType.CAMERA, AndroidPermissions.Camera, "camera", "Camera_Question"),
        (PermissionType.MICROPHONE, AndroidPermissions.RecordAudio, "microphone", default),
        (PermissionType.PHOTOLIB, AndroidPermissions.WriteExternalStorage, "photolibrary", "Photo_Question"),
        (PermissionType.LOCALNOTIFICATION, AndroidPermissions.PostNotifications, "localnotification", default),
    ];

    /// <summary>
    /// Requests granted while EditorPermissions is in use. They win over the listed state, so a
    /// type listed as DENIED reads as GRANTED once it has been requested.
    /// </summary>
    private readonly HashSet<PermissionType> _editorGrantedPermissions = [];
    private Action<PermissionType, PermissionState>? _callback;
    /// <summary>
    /// The two ways on from the popup shown last. It is kept apart from _callback because a yes
    /// need not lead to a request: for the notification settings it leads to the gate and the
    /// settings page.
    /// </summary>
    private PermissionCallback? _popupUpCallback;
    private DialogController? _question;

    /// <summary>
    /// For people who work on the game. With any entry the system is left out: these are the states, and each request is granted.
    /// </summary>
    public IReadOnlyList<PermissionSetting> EditorPermissions { get; set; } = [];

    private bool AsksTheSystem => EditorPermissions.Count == 0;

    public override IEnumerator<Step> Reset(Action<string>? finished = null) => RunInitialization();

    public override IEnumerator<Step> RunAssetLoad()
    {
        yield return Step.NextFrame;
    }

    public PermissionState CheckForPermission(PermissionType type)
    {
        // The simulated states come first and return, so neither the webcam list nor the system is
        // consulted. A type that is not listed and was not requested counts as NOT_ASKED.
        if (!AsksTheSystem)
        {
            return _editorGrantedPermissions.Contains(type)
                ? PermissionState.GRANTED
                : EditorPermissions.FirstOrDefault(setting => setting.Permission == type)?.State ?? PermissionState.NOT_ASKED;
        }

        // Without a camera there is only a drawn picture, and nobody need be asked for that.
        if (type == PermissionType.CAMERA && Webcams.Current.List().Contains(DrawnWebcam.Place))
            return PermissionState.GRANTED;
        var answer = SystemPermissions.Current.Check(KindOf(type).SystemName);
        // A firm answer from the system wins over anything saved. The saved state matters only
        // while the system says it should ask.
        if (answer != PermissionAnswer.ShouldAsk)
            return answer == PermissionAnswer.Granted ? PermissionState.GRANTED : PermissionState.DENIED;
        // Only a saved DENIED is believed here. No entry, or a saved GRANTED that the system no
        // longer confirms, gives NOT_ASKED, so the question can be put again.
        if (Managers.SaveManager.Admin.FindSavedPermission(type) is not { State: PermissionState.DENIED } saved)
            return PermissionState.NOT_ASKED;
        Tell($"Found savedPermission: {saved.Permission}, {saved.State}");
        return saved.State;
    }

    public void CheckForLocalNotificationPermission(Action<PermissionState>? callback) =>
        callback?.Invoke(CheckForPermission(PermissionType.LOCALNOTIFICATION));

    /// <param name="askFirst">the game explains itself and asks, before the system does</param>
    /// <param name="title">empty for the usual one, like the body</param>
    /// <param name="callback">takes the place of that of an earlier request, which is then never answered</param>
    public void RequestPermission(PermissionType type, bool askFirst, string title, string body,
        Action<PermissionType, PermissionState>? callback)
    {
        Tell($"Requesting {type} permission...");
        // Stored before anything is asked, because a permission already granted passes through the
        // popup step without a dialog and goes on to the request within this call.
        _callback = callback;
        if (askFirst)
            PopupAskForPermission(new(type, Android_OnYesAskedFromPopup, Android_OnNoAskedFromPopup), title, body);
        else
            Android_OnYesAskedFromPopup(type);
    }

    /// <summary>
    /// A yes opens the app settings behind the grown-up gate and a no does nothing. Neither touches
    /// _callback, so no requester hears of it.
    /// </summary>
    public void RequestUserChangeNotificationSettings() => PopupAskForPermission(
        new(PermissionType.LOCALNOTIFICATION, _ => GrownUpGate.Ask(OpenAppSettings), _ => { }),
        GetText("notifications-display"), "");

    /// <summary>
    /// Explains what the system is about to ask, lets it ask, and runs the action. Where it has no questions there is nothing to
    /// explain: the child goes straight on, and whoever needs a permission asks for it then.
    /// </summary>
    public void DoStartupPermissionsRequest(Action done)
    {
        PermissionType[] wanted = [PermissionType.CAMERA, PermissionType.PHOTOLIB];
        var open = new Queue<PermissionType>(wanted.Where(type => CheckForPermission(type) == PermissionState.NOT_ASKED));
        // An empty queue also ends here, since Any is false for it. With EditorPermissions in use,
        // one open type is enough to go on.
        if (!open.Any(type => !AsksTheSystem || SystemPermissions.Current.HasQuestion(KindOf(type).SystemName)))
        {
            done();
            return;
        }

        // Each paragraph brings its own line break, so the extra ones leave an empty line after
        // the first and the third, while the second and third stand directly below each other.
        var message = $"{Paragraph(1)}\n{Paragraph(2)}{Paragraph(3)}\n{Paragraph(4)}";
        GenericMessage_Ctrl.Show(GetText("permissions"), message, AskNext, dialogName: "GenericMessageDetailedDialog");

        static string Paragraph(int number) => GetText($"android-camera-permission{number}") + "\n";

        // Runs once when the message is closed and again after each answer. The message has
        // already explained things, so requests skip the popup. The denied check covers both
        // wanted types, not just those asked now: with photos denied earlier and the camera
        // granted now, the denied message still appears, and done runs when it closes.
        void AskNext()
        {
            if (open.TryDequeue(out var next))
                RequestPermission(next, false, "", "", (_, _) => AskNext());
            else if (wanted.Any(type => CheckForPermission(type) == PermissionState.DENIED))
                GenericMessage_Ctrl.Show(GetText("permissionprompt.denied.title"), GetText("permissionprompt.denied.body"), done);
            else
                done();
        }
    }

    public void OpenAppSettings() => Android_OpenSettings();

    public void Android_OpenSettings()
    {
        // OpenSettings returning false means the page was not opened, so the player gets a message
        // instead of a button that seems dead.
        if (!SystemPermissions.Current.OpenSettings())
            GenericMessage_Ctrl.Show(GetText("permissions"), GetText("permissions-no-settings"));
    }

    /// <summary>
    /// The callback stays in place after it has run. AskNext sets the next one from inside this
    /// call, so clearing the field afterwards would wipe the new callback and stop the chain.
    /// </summary>
    public void FireCallback(PermissionType type, PermissionState state) => _callback?.Invoke(type, state);

    /// <summary>
    /// Does nothing when no popup has been set: the missing callback ends the chain before the
    /// argument with the type is evaluated.
    /// </summary>
    public void HandlePopup(bool agrees) =>
        (agrees ? _popupUpCallback?.YesCallback : _popupUpCallback?.NoCallback)?.Invoke(_popupUpCallback!.Type);
    public void OnYesPermissionPopup() => HandlePopup(true);
    public void OnNoPermissionPopup() => HandlePopup(false);

    protected override void OnCreated() => Listen(SignalType.LocationLeaving, _ => ForgetQuestion());

    /// <summary>
    /// A type missing from the table gets the first entry, the camera, so the order of Kinds
    /// matters.
    /// </summary>
    private static (PermissionType Type, string SystemName, string TextKey, SoundId SpokenQuestion) KindOf(PermissionType type) =>
        Kinds.FirstOrDefault(kind => kind.Type == type, Kinds[0]);

    private static string GetText(string key) => Managers.LocalizationManager.GetText(key);

    private void Tell(string line) => Log.Message($"{Node.Name}: {line}");

    private void PopupAskForPermission(PermissionCallback popup, string title, string body)
    {
        // Set before the branches, since all of them end in HandlePopup, and the granted one
        // reaches it at once.
        _popupUpCallback = popup;
        var (state, (_, _, textKey, spokenQuestion)) = (CheckForPermission(popup.Type), KindOf(popup.Type));
        title = title.Length > 0 ? title : GetText("permissionprompt.title." + textKey);
        body = body.Length > 0 ? body : GetText("permissionprompt.body." + textKey);
        var dialogs = Managers.DialogManager;
        // Notifications get their own dialog whatever their state is. For other types the state
        // decides: NOT_ASKED shows the question, DENIED shows a message whose closing counts as a
        // no, and GRANTED counts as a yes without any dialog.
        if (popup.Type == PermissionType.LOCALNOTIFICATION)
            dialogs.ShowAsync<NotificationMessage_Ctrl>("LocalNotificationPermissionDialog", "ForegroundDialog",
                dialog => dialog.SetUp(HandlePopup), loaded: shown => _question = shown);
        else if (state == PermissionState.NOT_ASKED)
            dialogs.ShowAsync<ConfirmMessage_Ctrl>("ConfirmMessageDialog", "Dialog", dialog =>
            {
                dialog.SetUp(title, body, HandlePopup, spokenQuestion);
                dialog.Camera?.IsSwitchedOn = popup.Type == PermissionType.CAMERA;
            }, loaded: shown => _question = shown);
        else if (state == PermissionState.DENIED)
            GenericMessage_Ctrl.Show(title, body, OnNoPermissionPopup);
        else if (state == PermissionState.GRANTED)
            OnYesPermissionPopup();
    }

    /// <summary>The screen that wanted to know is gone.</summary>
    private void ForgetQuestion()
    {
        // The name alone is not enough, as another dialog may be shown under it by now, so the one
        // found must be the very one that was kept. Neither the yes nor the no action runs.
        if (_question is { IsDestroyed: false } && Managers.DialogManager.GetDialog(_question.Name) == _question)
            Managers.DialogManager.Remove(_question.Name);
        _question = null;
    }

    private void Android_OnYesAskedFromPopup(PermissionType type)
    {
        var kind = KindOf(type);
        Tell($"OK to ask for device native permission {type}");
        // Says only that asking was agreed to; whether the permission was given follows in a
        // signal of its own.
        Signal.Send(SignalType.PermissionAskGranted, type);
        if (AsksTheSystem)
        {
            SystemPermissions.Current.Request(kind.SystemName, isGranted =>
            {
                if (isGranted)
                    Android_OnPermissionGranted(kind.Type);
                else
                    Android_OnPermissionDenied(kind.Type);
            });
        }
        else
        {
            // Added before the granted step, so that a callback which checks the permission again
            // already finds it GRANTED.
            _editorGrantedPermissions.Add(type);
            Android_OnPermissionGranted(kind.Type);
        }
    }

    private void Android_OnPermissionGranted(PermissionType type)
    {
        Tell($"Device native permission granted! {KindOf(type).SystemName}");
        // The signal goes out before the callback, because a callback such as AskNext checks
        // permissions again, and that check reads saved answers.
        Signal.Send(SignalType.PermissionGranted, type);
        FireCallback(type, PermissionState.GRANTED);
    }

    private void Android_OnPermissionDenied(PermissionType type)
    {
        Tell($"Device native permission denied! {KindOf(type).SystemName}");
        Signal.Send(SignalType.PermissionDenied, type);
        FireCallback(type, PermissionState.DENIED);
    }

    private void Android_OnNoAskedFromPopup(PermissionType type)
    {
        Tell($"NOT OK to ask for device native permission {type}");
        if (AsksTheSystem)
            SystemPermissions.Current.Withdraw(KindOf(type).SystemName);
        // A different signal from the one for a refusal by the system, which was not asked here.
        // The callback gets DENIED in both cases and cannot tell them apart.
        Signal.Send(SignalType.PermissionAskDenied, type);
        FireCallback(type, PermissionState.DENIED);
    }

    private sealed record PermissionCallback(
        PermissionType Type, Action<PermissionType> YesCallback, Action<PermissionType> NoCallback);
}
