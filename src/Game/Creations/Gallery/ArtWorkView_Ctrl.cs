/*
 * Turns taps on the buttons over an opened work into calls to the gallery, which holds the work
 * and does the saving, deleting and closing. Deleting takes two taps: OpenDeletePrompt puts the
 * question, and HandleDelete acts only while it stands. Saving is answered through
 * OnSavedToDevice, perhaps after the dialog has gone. OnEnter brings back the save button and
 * hides the checkmark, and OnExit ends a question that is still open.
 */
namespace Pelmora.Creations.Gallery;

/// <summary>Lies over a work that the child looks at: the way back, the pictures folder and the bin.</summary>
public sealed class ArtWorkView_Ctrl : DialogController
{
    private KivTween.Set? _animateCheckmark;

    public required Node SaveButton { get; set; }
    public required Image SaveCheckmark { get; set; }
    public required Node DeletePrompt { get; set; }

    /// <summary>Shows what would be thrown away.</summary>
    public required Image Work { get; set; }

    /// <summary>
    /// Looked up at each use and null while the child is in another location; closing, deleting and
    /// saving then do nothing.
    /// </summary>
    private static GalleryLocation? Gallery => Managers.LocationManager.GetCurrentLocation<GalleryLocation>();

    public static Color SetColorAlpha(Color color, float alpha) => color with { A = alpha };

    public void HandleClose() => Gallery?.CloseViewer();

    /// <summary>A work that hangs in the museum is finished.</summary>
    public void HandleEdit() { }

    public void OpenDeletePrompt()
    {
        Work.Picture = Gallery?.ViewedWork;
        DeletePrompt.IsSwitchedOn = true;
        AskAgain();
    }

    public void AskAgain() => Managers.SoundManager.Ask(DeletePrompt, "Gallery_AskDelete");

    public void CloseDeletePrompt()
    {
        DeletePrompt.IsSwitchedOn = false;
        Managers.SoundManager.EndQuestion(DeletePrompt);
    }

    public void HandleDelete()
    {
        // Small hands tap in bursts, and one picture is enough.
        if (Gallery is not { } gallery || !DeletePrompt.IsSwitchedOn)
            return;
        Managers.SoundManager.PlaySound("Library_ThrowAway");
        gallery.DeleteCurrentArtwork();
        gallery.Refresh();
        // With the prompt switched off, a further tap on the bin fails the check above.
        CloseDeletePrompt();
        HandleClose();
    }

    public void HandleSave() => Gallery?.SaveToDevice(OnSavedToDevice);

    public void OnSavedToDevice(PermissionState state)
    {
        if (state != PermissionState.GRANTED || IsDestroyed)
            return;
        // Stays away until OnEnter, so one opening of the dialog saves one copy; a refusal leaves
        // the button for another try.
        SaveButton.IsSwitchedOn = false;
        _animateCheckmark?.Kill();
        _animateCheckmark = Tween.CreateSet("AnimateCheckmark");
        var size = SaveCheckmark.Node.LocalScale.X;
        _animateCheckmark.AddTrack(0).AddUIFadeTo(SaveCheckmark, 1, 0.25f, EaseType.Linear);
        var track = _animateCheckmark.AddTrack(1);
        // The checkmark swells to 1.25 times its size and shrinks back, from 0.8 to 1 to 0.8 for
        // instance, and waits before it fades.
        track.AddScaleTo(SaveCheckmark.Node, size * 1.25f, 0.25f, EaseType.EaseInBack);
        track.AddScaleTo(SaveCheckmark.Node, size, 0.25f, EaseType.EaseOutBack);
        track.AddWait(3);
        track.AddUIFadeTo(SaveCheckmark, 0, 0.5f, EaseType.Linear);
        _animateCheckmark.Play();
    }

    protected override void OnEnter()
    {
        SaveButton.IsSwitchedOn = true;
        SaveCheckmark.Color = SetColorAlpha(SaveCheckmark.Color, 0);
        Managers.SoundManager.PlaySound("Gallery_Shown");
        Entered();
    }

    protected override void OnExit()
    {
        CloseDeletePrompt();
        Exited();
    }
}
