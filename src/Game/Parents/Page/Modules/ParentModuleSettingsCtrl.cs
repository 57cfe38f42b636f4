/*
 * Shows and changes music, sound, iCloud and language, and leads to the camera and notification
 * permissions. Three flags stand between the switches and the stored state: ReadStates fills them,
 * ShowStates draws both faces of each switch from them, and a toggle flips its flag, redraws and
 * saves to the device. The language goes into the player's save instead. Locales and the options
 * of the list share one order, so an option's position finds its locale, and OnStart has to fill
 * both before a choice can work.
 */
using Pelmora.Engine.Notifications;
using Pelmora.Engine.Platform;

namespace Pelmora.Parents.Page.Modules;

/// <summary>Music, sounds and language, and the way to what the computer allows.</summary>
public sealed class ParentModuleSettingsCtrl : ParentModuleModule
{
    private bool _musicOn;
    private bool _soundOn;
    private bool _iCloudOn;

    // Of each switch, one of its two faces is shown.
    public required Node MusicOn { get; set; }
    public required Node MusicOff { get; set; }
    public required Node SoundOn { get; set; }
    public required Node SoundOff { get; set; }
    public required Node ICloudOn { get; set; }
    public required Node ICloudOff { get; set; }

    /// <summary>The row of a switch that only one maker's computers have.</summary>
    public required Node ICloud { get; set; }
    public required Node NotificationsButton { get; set; }
    public required DropDown LanguageDropdown { get; set; }
    public required Node ParentRect { get; set; }

    /// <summary>The languages, in the order of the list.</summary>
    public IReadOnlyList<string> Locales { get; private set; } = [];

    private static LocalizationManager Texts => Managers.LocalizationManager;
    /// <summary>
    /// Within this class the name means the save file and hides the platform's type of the same
    /// name, which other modules use as Device.Current.
    /// </summary>
    private static DeviceSaveFile Device => Managers.SaveManager.DeviceSave;

    public override void UpdateContent()
    {
        base.UpdateContent();
        ReadStates();
        ShowLanguage();
    }

    public void ToggleMusic()
    {
        _musicOn = !_musicOn;
        ShowStates();
        // The save keeps the opposite of the flag: music on is stored as MusicDisabled = false.
        // Sound and iCloud do the same.
        Device.MusicDisabled = !_musicOn;
        Managers.SaveManager.SaveDeviceData();
        Managers.MusicManager.ToggleMusic(_musicOn);
    }

    public void ToggleSound()
    {
        _soundOn = !_soundOn;
        ShowStates();
        Managers.SoundManager.SFXOn = _soundOn;
        Device.SoundDisabled = !_soundOn;
        Managers.SaveManager.SaveDeviceData();
    }

    public void ToggleICloudEnabled()
    {
        _iCloudOn = !_iCloudOn;
        ShowStates();
        Device.ICloudDisabled = !_iCloudOn;
        Managers.SaveManager.SaveDeviceData();
    }

    public void SetLanguage(int option)
    {
        // A position outside the list, an unsupported locale or a missing save leaves everything
        // as it was.
        if (Locales.ElementAtOrDefault(option) is not { } locale || !Texts.IsLocaleSupported(locale)
            || Managers.SaveManager.SaveFile is not { } save)
            return;
        save.LanguageId = locale;
        Texts.SetLocale(locale);
        Managers.SaveManager.Run(Managers.SaveManager.SavePlayerData(force: true));
    }

    /// <param name="toRight">to the next language, else to the one before</param>
    public void ChangeField(bool toRight)
    {
        Texts.SetNextLocal(toRight);
        ShowLanguage();
    }

    public void OpenCameraPermissions()
    {
        var permissions = Managers.PermissionsManager;
        // Only a permission that was never asked for is requested here. After any earlier answer,
        // the way leads to the app's settings.
        if (permissions.CheckForPermission(PermissionType.CAMERA) == PermissionState.NOT_ASKED)
            permissions.RequestPermission(PermissionType.CAMERA, askFirst: true, Texts.GetText("camera"),
                Texts.GetText("camera-permission"), null);
        else
            permissions.OpenAppSettings();
    }

    public void OpenNotificationPermissions()
    {
        // OnStart hides the button for these accounts too, but the method checks for itself,
        // whoever calls it.
        if (Managers.AccountManager.IsEducationAccount)
            return;
        var permissions = Managers.PermissionsManager;
        permissions.CheckForLocalNotificationPermission(state =>
        {
            // Where the system has no settings for it, the question comes again, and a no takes back the earlier yes.
            if (state != PermissionState.NOT_ASKED && SystemPermissions.Current.OpenSettings())
                return;

            // Saved before the question is put, so it counts as seen even if no answer comes.
            Device.HasSeenNotificationPermission = true;
            Managers.SaveManager.SaveDeviceData();
            permissions.RequestPermission(PermissionType.LOCALNOTIFICATION, askFirst: true,
                Texts.GetText("notifications-display"), "", (_, answer) =>
                {
                    // A yes schedules the notifications; any other answer only records the time of
                    // asking.
                    if (answer == PermissionState.GRANTED)
                        Managers.NotificationManager.SchedulePostPermissionGrantedNotifications();
                    else
                        NotificationManager.RecordRequestedNotificationsTimestamp();
                });
        });
    }

    protected override void OnCreated()
    {
        ReadStates();
        ICloud.IsSwitchedOn = false;
    }

    protected override void OnStart()
    {
        ICloud.IsSwitchedOn = false;
        // Nobody is asked to allow what this computer could not show anyway.
        NotificationsButton.IsSwitchedOn =
            !Managers.AccountManager.IsEducationAccount && NotificationCenter.Current.Display.IsAvailable;
        // The order matters: the options are made from Locales, and ShowLanguage looks up the
        // current locale in it.
        Locales = [.. Texts.SupportedLocals];
        LanguageDropdown.Options = [.. Locales.Select(Texts.GetText)];
        ShowLanguage();
        Restack();
    }

    protected override void Update()
    {
        if (!LanguageDropdown.IsOpen || !EscapeKey.Current.AwaitsAnswer)
            return;
        // Marked as answered so that whatever else waits for the key can tell that this press has
        // been used to close the list.
        EscapeKey.Current.MarkAnswered();
        LanguageDropdown.Close();
    }

    /// <summary>
    /// A locale that is not in the list gives -1, which becomes 0, so the first language is shown.
    /// </summary>
    private void ShowLanguage() => LanguageDropdown.SetSilently(Math.Max(0, Locales.ToList().LastIndexOf(Texts.GetLocale())));

    private void ReadStates()
    {
        (_musicOn, _soundOn, _iCloudOn) = (Managers.MusicManager.MusicOn, Managers.SoundManager.SFXOn, !Device.ICloudDisabled);
        ShowStates();
    }

    private void ShowStates()
    {
        (MusicOn.IsSwitchedOn, MusicOff.IsSwitchedOn) = (_musicOn, !_musicOn);
        (SoundOn.IsSwitchedOn, SoundOff.IsSwitchedOn) = (_soundOn, !_soundOn);
        (ICloudOn.IsSwitchedOn, ICloudOff.IsSwitchedOn) = (_iCloudOn, !_iCloudOn);
    }
}
