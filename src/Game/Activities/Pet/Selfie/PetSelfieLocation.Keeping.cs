/*
 * Decides where a taken photo goes: into the pictures folder of the computer, into the game's own
 * media, or nowhere. TakePhotoNow fills _photo and calls OfferToSave, after which SavePhoto may
 * export it by way of Need and YesPhotoPermissions, while Done stores it under a new id, pays and
 * leaves. KeepUnfinished stores it when the app closes first. Both ways of storing go through
 * KeepPhoto, which does nothing once CleanupPhoto has emptied _photo.
 */
using Pelmora.Engine.Platform;

namespace Pelmora.Activities.Pet.Selfie;

// What becomes of a photo.
public sealed partial class PetSelfieLocation
{
    [NamesText] private const string SaveTitle = "camera-save-photo";
    [NamesText] private const string SaveQuestion = "photo-pet-selfie";
    private const float TabWay = 300;

    private KivTween.Set? _animateDoneButtons;
    private bool _doneButtonsShown;
    /// <summary>
    /// Set by Done and not taken back. It stops a second payment, a second copy in KeepUnfinished,
    /// and ToggleNav from bringing back the way out when the flash ends late.
    /// </summary>
    private bool _isDone;

    public CreativityRewardSize RewardSize { get; set; } = CreativityRewardSize.Small;

    /// <summary>The photo with all that is around it.</summary>
    public required CanvasGroup SaveGrp { get; set; }

    /// <summary>The buttons of it.</summary>
    public required CanvasGroup SaveUI { get; set; }

    public required Button SaveButton { get; set; }
    public required BtnUtil SaveButtonUtil { get; set; }
    public required Image SaveIcon { get; set; }
    public required Image SaveCheckmark { get; set; }
    public required Node DoneButtonsTab { get; set; }

    /// <summary>Puts a copy into the pictures folder of the computer.</summary>
    public void SavePhoto()
    {
        KillInstructions();
        if (!IsLeaving)
            SaveToDevice();
    }

    /// <summary>Keeps the photo in the game, pays, and leaves.</summary>
    public void Done()
    {
        KillInstructions();
        if (IsLeaving || _isDone)
            return;
        _isDone = true;
        // Without a photo the id is null, and without a file the id is not passed on; the payment
        // below happens all the same.
        if (KeepPhoto() is { } id && Managers.MediaOrganizer.DoesFileExist(MediaType.PetSelfie, id))
            KeepIdForOthers(id);
        SaveUI.ToggleCanvasGrp(false, alpha: true);
        // It may still show the button that has just gone.
        Managers.OnboardingManager.Stop();
        ToggleNav(false);
        Signal.Send(SignalType.ActivityComplete, "PetSelfie");
        PayDust(RewardSize, result =>
        {
            if (result != CreativityFillReturnType.RewardLink)
                LeaveBack();
        });
    }

    /// <summary>Only "done" keeps a photo, but nobody throws one away by closing the window.</summary>
    protected override void KeepUnfinished()
    {
        if (Lifecycle.Current.IsClosing && !_isDone)
            KeepPhoto();
    }

    private static void NoPhotoPermissions() => GenericMessage_Ctrl.Show("Save Photo",
        "To save a Pet-selfie, we need permission to access your Photo Library. Parents can change this permission in the device's settings.");

    private string? KeepPhoto()
    {
        if (_photo == null)
            return null;
        var id = Guid.NewGuid().ToString();
        Managers.MediaOrganizer.SaveMedia(MediaType.PetSelfie, _photo, keepsTransparency: false, 90, id, CurrentPetId);
        return id;
    }

    private void SaveToDevice()
    {
        if (_photo != null)
            Need(PermissionType.PHOTOLIB, SaveTitle, SaveQuestion, YesPhotoPermissions, NoPhotoPermissions);
    }

    /// <summary>
    /// Readies the buttons for a new photo. The last checkmark animation has to go first, or its
    /// closing callback would switch SaveButtonUtil off again under the new photo.
    /// </summary>
    private void OfferToSave()
    {
        Tween.Kill("AnimateCheckmark");
        SaveCheckmark.Node.LocalScale = Vector3.One;
        SaveUI.IsInteractable = SaveButtonUtil.Interactable = true;
        ShowSaved(false);
    }

    private void ShowSaved(bool isSaved) =>
        (SaveButton.IsInteractable, SaveIcon.Node.IsSwitchedOn, SaveCheckmark.Node.IsSwitchedOn) = (!isSaved, !isSaved, isSaved);

    private void YesPhotoPermissions()
    {
        // The answer to the permission question may come after CleanupPhoto, so the check in
        // SaveToDevice is not enough.
        if (_photo == null)
            return;
        if (!ArtOrganizer.SaveToDevicePhotoLib(_photo))
        {
            Managers.SoundManager.PlaySound("PetSelfie_NotSaved");
            return;
        }

        Managers.SoundManager.PlaySound("General_ObjectiveComplete");
        ShowSaved(true);
        var saved = Tween.CreateSet("AnimateCheckmark");
        var track = saved.AddTrack(0);
        track.AddScaleTo(SaveCheckmark.Node, 1.25f, 0.25f, EaseType.EaseInBack);
        track.AddScaleTo(SaveCheckmark.Node, 1, 0.25f, EaseType.EaseOutBack);
        // Comes 0.25 + 0.25 + 1 = 1.5 seconds after the save; ShowSaved has already switched off
        // the button itself.
        track.AddWait(1, () => SaveButtonUtil.Interactable = false);
        saved.Play();
        Managers.AnalyticsManager.LogEvent(AnalyticsStrings.SAVE_TO_DEVICE, new() { ["source"] = $"{ArtType.PetSelfie}_Camera" });
    }

    private void ToggleDoneButtons(bool isShown)
    {
        if (isShown == _doneButtonsShown)
            return;
        _doneButtonsShown = isShown;
        StopAnimatingNextButton();
        (DoneButtonsTab.UseBox().Place, DoneButtonsTab.IsSwitchedOn) = (new(isShown ? TabWay : 0, 0), true);
        // The move is relative, so the tab is first put at its starting place: showing goes from
        // 300 by -300 to 0, hiding from 0 by 300 to 300. It stays switched on while it hides, so
        // that the slide out can be seen.
        _animateDoneButtons = Tween.UIMoveBy(DoneButtonsTab, new(isShown ? -TabWay : TabWay, 0), 0.35f, EaseType.EaseInOutQuad);
        if (isShown)
            Instruct("PetSelfie_SaveStep1", 2);
    }

    private void StopAnimatingNextButton() => _animateDoneButtons?.Kill();
}
