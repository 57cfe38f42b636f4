namespace Pelmora.Creations.PhotoPages;

/// <summary>What is left of a photo once parts of it were rubbed out: a sticker on the page, which can be cut again.</summary>
internal sealed class PhotoCutOuts(SurfaceManager surface)
{
    private const string Id = "p_1";

    /// <summary>What is dropped farther out counts as thrown away, in shares of the page from its middle.</summary>
    private const float FarthestDrop = 0.49f;

    /// <summary>Is cut again, instead of the photo.</summary>
    private Sticker? _cutAgain;

    /// <summary>None when nothing is left.</summary>
    private Picture? _rest;

    /// <summary>Lies on the page, and no other photo was taken since.</summary>
    private string _latest = "";

    /// <summary>Something was rubbed out, and what is left does not lie on the page yet.</summary>
    public bool AreRubbed { get; set; }

    /// <summary>What is being cut, as it lay on the page.</summary>
    private Node Whole => _cutAgain?.Node ?? Stickers.PageImage!.Node;

    private StickerSurface Stickers => surface.Stickers!;

    private IEnumerable<Sticker> All => Stickers.StickersContainer.Children.Select(child => child.Find<Sticker>())
        .OfType<Sticker>().Where(sticker => sticker.StickerItem.Id == Id);

    /// <summary>The one in hand, or else the latest one, or any if no whole photo lies there.</summary>
    public Sticker? Find(bool hasPhoto) => All.FirstOrDefault(sticker => sticker.StickerControls.IsSwitchedOn)
        ?? Stickers.FindStickerByGuid(_latest) ?? (hasPhoto ? null : All.FirstOrDefault());

    /// <summary>Begins with what lies there. Gives none if that is the photo.</summary>
    public Texture? TakeWhole(bool hasPhoto)
    {
        _cutAgain = Find(hasPhoto);
        return _cutAgain?.StickerItem.Sticker!.Texture;
    }

    /// <summary>
    /// Another one has taken its place, rubbed out or not. The two could not be told apart if what is left still fills the page.
    /// </summary>
    public void ForgetPhoto()
    {
        AreRubbed &= _cutAgain != null && !FillsPage(_cutAgain);
        foreach (var rest in All.Where(FillsPage).ToArray())
            Stickers.RemoveSticker(rest);
    }

    /// <summary>The child means the photo, and not what it has cut last.</summary>
    public void ForgetLatest() => _latest = "";

    /// <summary>
    /// Shows the page without what is being cut. What was cut out before may lie anywhere on it, and is cut alone.
    /// </summary>
    public void HideWhole()
    {
        Whole.IsSwitchedOn = false;
        surface.StickerCanvas!.IsSwitchedOn = _cutAgain == null;
    }

    /// <summary>The rubber takes away only what lies below the other pictures, and that is to be seen.</summary>
    public void ShowThroughPictures(bool isShown) =>
        Stickers.StickersContainer.Get<CanvasGroup>().Alpha = isShown ? 0.35f : 1;

    public void Cut()
    {
        Whole.IsSwitchedOn = !AreRubbed;
        _rest = AreRubbed ? PagePieces.CutOut(surface.Coloring.PaintTexture) : null;
    }

    /// <summary>In one step, however often the child has rubbed.</summary>
    public void PutOnPage()
    {
        if (!AreRubbed)
            return;
        AreRubbed = false;
        // The photo fills the page, below all other pictures.
        var (place, part) = (new StickerInstance { Scale = surface.Size }, new Rect(0, 0, 1, 1));
        Action<bool> showWhole = isShown => Stickers.PageImage!.Node.IsSwitchedOn = isShown;
        if (_cutAgain != null)
        {
            (place, part) = (Stickers.Describe(_cutAgain), _cutAgain.StickerItem.Sticker!.Uv);
            var removal = new UndoSticker(Stickers, _cutAgain, isRemoval: true);
            showWhole = isShown =>
            {
                if (isShown)
                    removal.Undo();
                else
                    removal.Redo();
            };
        }

        showWhole(false);
        surface.UndoManager.AddUndoItem(new UndoCutOut(_rest == null ? null : Place(_rest, place, part), showWhole));
    }

    /// <summary>As much is left of it, wherever it lies.</summary>
    private bool FillsPage(Sticker rest)
    {
        var (picture, left) = (rest.StickerItem.Sticker!, 0);
        var pixels = picture.Texture.GetPixels();
        for (var alpha = 3; alpha < pixels.Length; alpha += 4)
            left += pixels[alpha] > 0 ? 1 : 0;
        var whole = rest.Node.Box!.Size / picture.Uv.Size / surface.Size;
        return whole.X * whole.Y * left > 0.6f * pixels.Length / 4;
    }

    /// <summary>It stays where it was, and as large.</summary>
    private UndoSticker Place(Picture rest, StickerInstance whole, Rect part)
    {
        var size = whole.Scale / part.Size;
        var way = Vector3.Transform(new((rest.Uv.Center - part.Center) * size, 0), Angles.Turn(whole.EulerAngles));
        var place = whole.Pos + way.AsVector2();
        var drop = Vector2.Clamp(place, surface.Size * -FarthestDrop, surface.Size * FarthestDrop);
        var usual = Stickers.StickerStartSize;
        Stickers.StickerStartSize = size.X * rest.Uv.Width;
        Signal.Send(SignalType.SelectSticker,
            new StickerItem(new() { Id = Id, Asset = "Photo" }) { Sticker = rest, StickerIcon = rest, DragOut = true },
            surface.MainCamera.WorldToScreen(surface.Node.ToWorld(new(drop, 0))).AsVector2());
        Stickers.StickerStartSize = usual;

        var placing = (UndoSticker)surface.UndoManager.PeekLastUndo!;
        surface.UndoManager.CancelLastUndo();
        _latest = placing.StickerGuid;
        var sticker = Stickers.FindStickerByGuid(_latest)!;
        Stickers.SetStickerTransform(sticker, place, whole.EulerAngles, sticker.Node.Box!.Size);
        Stickers.SetStickerOrderIndex(sticker, whole.OrderIndex);
        // Else a red bin on it is the first thing that the child sees and touches.
        Stickers.DeselectSticker();
        return placing;
    }
}
