namespace Pelmora.Drawing.Tools;

// The buttons that take a stroke back, or the whole picture.
public sealed partial class ColoringHud_Ctrl
{
    private KivTween.Set? _redoLeaving;
    private bool _showUndo = true;
    private bool _mayRefresh;
    private bool _hasOldPicture;

    public required Node RedoBtn { get; set; }
    public required Node UndoBtn { get; set; }

    /// <summary>Two faces of the undo button: with something left to undo, and without.</summary>
    public required Node ActiveUndoBtn { get; set; }
    public required Node DeactiveUndoBtn { get; set; }

    /// <summary>Asks for a clean page, where the canvas is a page and has something on it.</summary>
    public required Node RefreshBtn { get; set; }
    public required ClearPageQuestion RefreshQuestion { get; set; }

    public void HandleUndo()
    {
        Signal.Send(SignalType.Undo);
        if (!RedoBtn.IsSwitchedOn || _redoLeaving is { Active: true })
        {
            _redoLeaving?.Kill();
            RedoBtn.IsSwitchedOn = true;
            ScaleRedo((0.2f, 0.06f), (1.4f, 0.1f));
        }

        if (Surface is { UndoAvailable: false })
            ShowUndo(isLive: false);
        OfferRefresh();
    }

    public void HandleRedo()
    {
        Signal.Send(SignalType.Redo);
        if (Surface is { RedoAvailable: false })
        {
            RedoBtn.FindInChildren<BtnUtil>()?.KillAnimation();
            HandleUndoItemAdded();
        }

        if (_showUndo)
            ShowUndo(isLive: true);
        OfferRefresh();
    }

    /// <summary>Offers a clean page on a canvas that goes on with a picture and is no table.</summary>
    public void LetRefresh() => LetRefresh(isAllowed: true, hasOldPicture: true);

    public void HandleRefresh()
    {
        Signal.Send(SignalType.RefreshColoringPage);
        // The steps have gone with the picture.
        HideRedo();
        ShowUndo(isLive: false);
        LetRefresh(_mayRefresh, hasOldPicture: false);
    }

    /// <summary>Nothing is left to undo, and the button shakes its head.</summary>
    public void RefuseUndo()
    {
        Managers.SoundManager.PlaySound("General_Locked_Activity");
        Tween.StepFunction(progress => DeactiveUndoBtn.LocalAngles = new(0, 0, 12 * (1 - progress)
            * MathF.Sin(progress * 2 * MathF.Tau)), 0.4f, EaseType.Linear);
    }

    /// <summary>Something new was drawn, so nothing is left to redo.</summary>
    private void HandleUndoItemAdded()
    {
        HideRedo();
        OfferRefresh();
        if (!_showUndo)
            return;
        UndoBtn.IsSwitchedOn = true;
        ShowUndo(isLive: true);
    }

    private void LetRefresh(bool isAllowed, bool hasOldPicture)
    {
        (_mayRefresh, _hasOldPicture) = (isAllowed, hasOldPicture);
        OfferRefresh();
    }

    private void OfferRefresh() => RefreshBtn.IsSwitchedOn = _mayRefresh && (_hasOldPicture || Surface is { HasWork: true });

    private void HideRedo()
    {
        if (!RedoBtn.IsSwitchedOn || _redoLeaving is { Active: true })
            return;
        _redoLeaving = ScaleRedo((1.4f, 0.1f), (0.2f, 0.06f));
        _redoLeaving.SetEndAction(() => RedoBtn.IsSwitchedOn = false);
    }

    private KivTween.Set ScaleRedo(params ReadOnlySpan<(float Scale, float Seconds)> steps)
    {
        var set = Tween.CreateSet("redo");
        foreach (var (scale, seconds) in steps)
            set.AddTrack(0).AddScaleTo(RedoBtn, scale, seconds, EaseType.EaseOutQuad);
        set.Play();
        return set;
    }

    private void ShowUndo(bool isLive)
    {
        ActiveUndoBtn.IsSwitchedOn = isLive;
        DeactiveUndoBtn.IsSwitchedOn = !isLive;
    }
}
