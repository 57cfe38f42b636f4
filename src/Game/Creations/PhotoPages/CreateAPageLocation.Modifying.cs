namespace Pelmora.Creations.PhotoPages;

// A photo whose parts can be rubbed out, and that then becomes a sticker.
public sealed partial class CreateAPageLocation
{
    private const string CutOutId = "p_1";

    private bool _isCutting;

    /// <summary>Until what is left lies on the page.</summary>
    private bool _isRubbedOut;

    /// <summary>What is left, if anything.</summary>
    private Picture? _cutOut;

    /// <summary>Was cut out before and is cut again, instead of the photo.</summary>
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
        _cutAgain = FindCutOut();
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
        if (_isRubbedOut)
            ShowDesign();
    }

    private void CutOut()
    {
        SurfaceMgr.Coloring.FinishStroke();
        _isCutting = false;
        if (_isRubbedOut)
            _cutOut = PagePieces.CutOut(SurfaceMgr.Coloring.PaintTexture);
    }

    private void PutRubberAway(Action then)
    {
        PhotoRubber.IsSwitchedOn = false;
        StopOnboardingPrompt(CreateAPageOnboardingStep.RubOut, force: true);
        StopOnboardingPrompt(CreateAPageOnboardingStep.TapToSave, force: true);
        Managers.DialogManager.Remove(ModifyDialog, _ =>
        {
            if (IsLeaving)
                return;
            SurfaceMgr.Coloring.RefreshColoringPage();
            then();
        });
    }

    /// <summary>The one in hand, or else the lowest one, if no whole photo lies there.</summary>
    private Sticker? FindCutOut()
    {
        var cutOuts = SurfaceMgr.Stickers!.StickersContainer.Children.Select(child => child.Find<Sticker>())
            .Where(sticker => sticker?.StickerItem.Id == CutOutId);
        return cutOuts.FirstOrDefault(sticker => sticker!.StickerControls.IsSwitchedOn)
            ?? (HasPhoto ? null : cutOuts.FirstOrDefault());
    }

    private void PutOnPage()
    {
        if (!_isRubbedOut)
            return;
        _isRubbedOut = false;
        var (stickers, undo) = (SurfaceMgr.Stickers!, SurfaceMgr.UndoManager);
        // The photo fills the page, below all other pictures.
        var (whole, part) = (new StickerInstance { Scale = SurfaceMgr.Size }, new Rect(0, 0, 1, 1));
        Action<bool> showWhole = isShown => stickers.PageImage!.Node.IsSwitchedOn = isShown;
        if (_cutAgain != null)
        {
            (whole, part) = (stickers.Describe(_cutAgain), _cutAgain.StickerItem.Sticker!.Uv);
            var removal = new UndoSticker(stickers, _cutAgain, isRemoval: true);
            showWhole = isShown =>
            {
                if (isShown)
                    removal.Undo();
                else
                    removal.Redo();
            };
        }

        showWhole(false);
        UndoSticker? placing = null;
        if (_cutOut != null)
        {
            Place(_cutOut, whole, part);
            placing = undo.PeekLastUndo as UndoSticker;
            undo.CancelLastUndo();
        }

        undo.AddUndoItem(new UndoCutOut(placing, showWhole));
        // Else a red bin on it is the first thing that the child sees and touches.
        stickers.DeselectSticker();
    }

    /// <summary>It stays where it was, and as large.</summary>
    private void Place(Picture cutOut, StickerInstance whole, Rect part)
    {
        var (stickers, size) = (SurfaceMgr.Stickers!, whole.Scale / part.Size);
        var way = Vector3.Transform(new((cutOut.Uv.Center - part.Center) * size, 0), Angles.Turn(whole.EulerAngles));
        var place = Vector2.Clamp(whole.Pos + way.AsVector2(), SurfaceMgr.Size * -0.49f, SurfaceMgr.Size * 0.49f);
        var usual = stickers.StickerStartSize;
        stickers.StickerStartSize = size.X * cutOut.Uv.Width;
        Signal.Send(SignalType.SelectSticker,
            new StickerItem(new() { Id = CutOutId, Asset = "Photo" }) { Sticker = cutOut, StickerIcon = cutOut, DragOut = true },
            SurfaceMgr.MainCamera.WorldToScreen(SurfaceMgr.Node.ToWorld(new(place, 0))).AsVector2());
        stickers.StickerStartSize = usual;
        var sticker = stickers.FindStickerByGuid(((UndoSticker)SurfaceMgr.UndoManager.PeekLastUndo!).StickerGuid)!;
        sticker.StickerRot.LocalAngles = whole.EulerAngles;
        stickers.SetStickerOrderIndex(sticker, whole.OrderIndex);
    }
}
