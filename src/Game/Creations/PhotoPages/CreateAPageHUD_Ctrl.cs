using Pelmora.Engine.Animation;

namespace Pelmora.Creations.PhotoPages;

/// <summary>What stands around the page while it is decorated.</summary>
public sealed class CreateAPageHUD_Ctrl : DialogController
{
    [NamesDialog] private const string LineArtDialog = "LineArtDialog";

    private const string Leaving = "deactivate";

    /// <summary>Two stand above each other in the lower corner.</summary>
    private const float HeightOfButtons = 440;

    private bool _lineArtDialogOpened;

    public required Node BotContainer { get; set; }
    public required Node TopContainer { get; set; }

    /// <summary>Below the way back, over which it would slide if it came from above.</summary>
    public required Node SideContainer { get; set; }
    public required Node SaveButton { get; set; }
    public required Node PicturesButton { get; set; }

    /// <summary>The pictures invite first, and the way into the book once there is something on the page.</summary>
    public required ClipPlayer SaveInvitation { get; set; }
    public required ClipPlayer PicturesInvitation { get; set; }

    /// <summary>Shows that this is another button than the one that was in this corner before.</summary>
    public required PopIn SavePop { get; set; }

    /// <summary>A hand has pointed at the way into the book.</summary>
    public bool IsWayOnShown { get; set; }

    /// <summary>Cuts something out of the photo, if the page has one.</summary>
    public required Node CutButton { get; set; }

    /// <summary>What invites is green, and the other way stays quiet.</summary>
    public required Picture Green { get; set; }
    public required Picture PressedGreen { get; set; }
    public required Picture Cream { get; set; }
    public required Picture PressedCream { get; set; }
    public Node? UndoBtn { get; set; }
    public Node? RedoBtn { get; set; }

    private static CreateAPageLocation? Location => Managers.LocationManager.GetCurrentLocation<CreateAPageLocation>();
    private static ISurfaceManager? Surface => Managers.LocationManager.FindSurfaceManager();

    public void SelectPhoto()
    {
        Log.Message("Select Take a Photo.");
        Location?.SelectActivatePhoto();
    }

    public void SelectLineArt()
    {
        if (!IsActive)
            return;
        Log.Message("Select Use line Art.");
        Managers.DialogManager.ShowAsync(LineArtDialog, "Standard");
        if (!_lineArtDialogOpened)
            Location?.Say("CreateAPage_DragDropStickers");
        _lineArtDialogOpened = true;
    }

    public void SelectCut() => Location?.CutPhoto();

    public void Save()
    {
        Log.Message("Select Save.");
        Location?.HandleSave();
    }

    public void HandleUndo()
    {
        if (UndoBtn == null || RedoBtn == null)
            return;
        Signal.Send(SignalType.Undo);
        Offer(RedoBtn);
        if (Surface is { UndoAvailable: false })
            Retire(UndoBtn);
    }

    public void HandleRedo()
    {
        if (UndoBtn == null || RedoBtn == null)
            return;
        Signal.Send(SignalType.Redo);
        Offer(UndoBtn);
        if (Surface is { RedoAvailable: false })
            Retire(RedoBtn);
    }

    protected override void OnInitialize()
    {
        MoveBy(BotContainer, new(0, -HeightOfButtons));
        MoveBy(TopContainer, new(0, 250));
        MoveBy(SideContainer, new(-300, 0));
        Listen(SignalType.PlacedSticker, HandleChangedSticker);
        Listen(SignalType.TransformStickerEnd, HandleChangedSticker);
        Listen(SignalType.RemovedSticker, HandleChangedSticker);
        Update();
    }

    protected override void Update()
    {
        CutButton.IsSwitchedOn = Location is { HasToCut: true };
        Location?.Places.IsSwitchedOn = Location.IsEmpty;
        // A voice asks whether the child wants to decorate the page.
        var isToDecorate = Location is { IsEmpty: true } || !_lineArtDialogOpened && !IsWayOnShown;
        var (next, other) = isToDecorate ? (PicturesInvitation, SaveInvitation) : (SaveInvitation, PicturesInvitation);
        if (next.IsPlaying)
            return;
        Colour(PicturesButton, isToDecorate);
        Colour(SaveButton, !isToDecorate);
        other.Time = 0;
        other.Stop();
        next.Play();
    }

    protected override void OnEnter()
    {
        // Meanwhile, something may have been rubbed out: that can be undone too, and nothing from before can be done again.
        UndoBtn?.IsSwitchedOn = Surface is { UndoAvailable: true };
        RedoBtn?.IsSwitchedOn = Surface is { RedoAvailable: true };
        SlideUp(BotContainer, HeightOfButtons, 0.5f, () =>
        {
            SavePop.Pop();
            Entered();
        });
        SlideDown(TopContainer, 250, 0.5f);
        SlideRight(SideContainer, 300, 0.5f);
    }

    protected override void OnExit()
    {
        Managers.DialogManager.Remove(LineArtDialog);
        SlideDown(BotContainer, HeightOfButtons, 0.3f, Exited);
        SlideUp(TopContainer, 250, 0.5f);
        SlideLeft(SideContainer, 300, 0.5f);
    }

    private void Colour(Node button, bool invites)
    {
        button.Find<Image>()!.Picture = invites ? Green : Cream;
        var control = button.Find<Button>()!;
        control.Pressed = control.Pressed! with { Picture = invites ? PressedGreen : PressedCream };
    }

    /// <summary>A sticker that was only touched, or dropped beside the page, changes nothing, and redo keeps its step.</summary>
    private void HandleChangedSticker(Sticker sticker)
    {
        if (UndoBtn == null || RedoBtn == null || Surface is not { UndoAvailable: true, RedoAvailable: false })
            return;
        Offer(UndoBtn);
        Retire(RedoBtn);
    }

    private void Offer(Node button)
    {
        Tween.Kill(Leaving);
        // One that was on its way out when another came in has still to go.
        foreach (var other in new[] { UndoBtn!, RedoBtn! }.Where(other => other != button && other.LocalScale != Vector3.One))
            (other.IsSwitchedOn, other.LocalScale) = (false, Vector3.One);
        (button.IsSwitchedOn, button.LocalScale) = (true, Vector3.One);
    }

    private void Retire(Node button)
    {
        if (!button.IsSwitchedOn)
            return;
        button.FindInChildren<BtnUtil>()?.KillAnimation();
        var shrinking = Tween.CreateSet(Leaving, () => (button.IsSwitchedOn, button.LocalScale) = (false, Vector3.One));
        var track = shrinking.AddTrack(0);
        track.AddScaleTo(button, 1, 0.1f, EaseType.EaseOutQuad);
        track.AddScaleTo(button, 0.2f, 0.06f, EaseType.EaseOutQuad);
        shrinking.Play();
    }
}
