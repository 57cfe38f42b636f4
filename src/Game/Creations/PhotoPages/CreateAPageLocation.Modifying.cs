namespace Pelmora.Creations.PhotoPages;

// A photo whose parts can be rubbed out, and that then becomes a sticker.
public sealed partial class CreateAPageLocation
{
    private const string CutOutId = "p_1";

    private bool _isCutting;

    /// <summary>What is left of the photo, until it lies on the page.</summary>
    private Picture? _cutOut;

    /// <summary>Lies on the page already, and more of it is rubbed out.</summary>
    private Sticker? _cutAgain;

    /// <summary>Shown while the child rubs.</summary>
    public required Node PhotoRubber { get; set; }

    /// <summary>The page is made of a photo, and not of stickers alone.</summary>
    public bool HasPhoto => SurfaceMgr.Stickers?.PageImage is { Node.IsSwitchedOn: true } && PhotoMgr.FinalTexture != null;

    /// <summary>Something lies there that can be rubbed out.</summary>
    public bool HasToCut => HasPhoto || FindCutOut() != null;

    public void CutPhoto()
    {
        if (!IsDecorating || !HasToCut)
            return;
        _cutAgain = HasPhoto ? null : FindCutOut();
        TransitionToPhotoModify(_cutAgain?.StickerItem.Sticker!.Texture ?? PhotoMgr.FinalTexture!);
    }

    /// <summary>For any control that has a photo to offer.</summary>
    public void TransitionToPhotoModify(Texture photo)
    {
        Log.Warning("Modify Photo!", isRoutine: true);
        _isCutting = PhotoRubber.IsSwitchedOn = true;
        StopOnboardingPrompt(CreateAPageOnboardingStep.TapToSave, force: true);
        Managers.DialogManager.Hide(HudDialog);
        ShowDialog(ModifyDialog);
        Say("CreateAPage_CutOut");
        StartOnboardingDelayPrompt(10, CreateAPageOnboardingStep.RubOut);
        PhotoMgr.Deactivate();
        PhotoCanvas.IsSwitchedOn = false;
        DesignCanvas.IsSwitchedOn = true;
        SurfaceMgr.EnableColoringSurface(exclusive: true);
        SurfaceMgr.Coloring.DrawFullscreenTextureToSurface(photo);
        // No colour was chosen here, and an eraser without one rubs nothing out.
        SurfaceMgr.Coloring.SetBrushColor(Color.White);
        ShowWholeSheet();
        var sheet = SurfaceMgr.Coloring.Node.UseBox();
        var way = sheet.Size.Y + 200;
        sheet.Place = new(0, way);
        Tween.UIMoveBy(SurfaceMgr.Coloring.Node, new(0, -way), 1, EaseType.EaseOutQuint);
    }

    /// <summary>What is left of the photo becomes a sticker. One that was not touched stays the page.</summary>
    public void LeavePhotoModify()
    {
        if (!_isCutting || IsLeaving)
            return;
        Log.Message("Start Photo Modification");
        CutOut();
        PutRubberAway(() =>
        {
            ShowDesign();
            ShowDesignTools();
        });
    }

    /// <summary>Takes another photo instead. What is left of this one waits until there is another.</summary>
    public void GoBackToPhotoFromModify()
    {
        if (!_isCutting || IsLeaving)
            return;
        CutOut();
        PutRubberAway(() => ChangeCreateStateTo(State.Loading));
    }

    /// <summary>The child leaves before what it has cut out lies on the page.</summary>
    private void FinishCutting()
    {
        if (_isCutting)
            CutOut();
        if (_cutOut != null)
            ShowDesign();
    }

    private void CutOut()
    {
        SurfaceMgr.Coloring.FinishStroke();
        if (SurfaceMgr.UndoManager.PeekLastUndo is not UndoStroke)
            return;
        var (stickers, rest) = (SurfaceMgr.Stickers!, PagePieces.CutOut(SurfaceMgr.Coloring.PaintTexture));
        if (_cutAgain != null && rest != null)
        {
            var cutting = new UndoCutAgain(stickers, _cutAgain, rest);
            cutting.Redo();
            SurfaceMgr.UndoManager.AddUndoItem(cutting);
        }
        else if (_cutAgain != null)
        {
            stickers.SelectSticker(_cutAgain);
            stickers.HandleRemoveSticker();
        }
        else
        {
            stickers.PageImage!.Node.IsSwitchedOn = false;
            _cutOut = rest;
            if (rest == null)
                SurfaceMgr.UndoManager.AddUndoItem(new UndoCutOut(null, stickers.PageImage));
        }
    }

    /// <summary>What was cut out last lies below the others.</summary>
    private Sticker? FindCutOut() => SurfaceMgr.Stickers?.StickersContainer.Children.Select(child => child.Find<Sticker>())
        .FirstOrDefault(sticker => sticker?.StickerItem.Id == CutOutId);

    private void PutRubberAway(Action then)
    {
        _isCutting = PhotoRubber.IsSwitchedOn = false;
        StopOnboardingPrompt(CreateAPageOnboardingStep.RubOut, force: true);
        StopOnboardingPrompt(CreateAPageOnboardingStep.TapToSave, force: true);
        Managers.DialogManager.Remove(ModifyDialog, _ =>
        {
            if (IsLeaving)
                return;
            SurfaceMgr.Coloring.RefreshColoringPage();
            SurfaceMgr.UndoManager.Forget<UndoStroke>();
            then();
        });
    }

    private void PutOnPage()
    {
        if (_cutOut is not { } cutOut)
            return;
        _cutOut = null;
        var stickers = SurfaceMgr.Stickers!;
        var usual = stickers.StickerStartSize;
        // It stays where it was, as large, and below all other pictures.
        stickers.StickerStartSize = SurfaceMgr.Size.X * cutOut.Uv.Width;
        var place = SurfaceMgr.Node.ToWorld(new((cutOut.Uv.Center - new Vector2(0.5f)) * SurfaceMgr.Size, 0));
        Signal.Send(SignalType.SelectSticker,
            new StickerItem(new() { Id = CutOutId, Asset = "Photo" }) { Sticker = cutOut, StickerIcon = cutOut, DragOut = true },
            SurfaceMgr.MainCamera.WorldToScreen(place).AsVector2());
        stickers.StickerStartSize = usual;
        if (SurfaceMgr.UndoManager.PeekLastUndo is not UndoSticker placing || stickers.PageImage is not { } photo)
            return;
        stickers.SetStickerOrderIndex(stickers.FindStickerByGuid(placing.StickerGuid)!, 0);
        SurfaceMgr.UndoManager.CancelLastUndo();
        SurfaceMgr.UndoManager.AddUndoItem(new UndoCutOut(placing, photo));
        // Else a red bin on it is the first thing that the child sees and touches.
        stickers.DeselectSticker();
    }
}
