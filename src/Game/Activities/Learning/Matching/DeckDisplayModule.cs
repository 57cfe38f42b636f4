namespace Pelmora.Activities.Learning.Matching;

/// <summary>One deck in the row. It jumps up when it is chosen.</summary>
public sealed class DeckDisplayModule : InfiniteScrollModule
{
    private const float JumpHeight = 20;

    public required Image Image { get; set; }
    public required Node SelectedBacking { get; set; }
    public required PopIn Pop { get; set; }
    public Curve Curve { get; set; } = Curve.EaseInOut;

    public override void SetData(BaseInventoryData data)
    {
        if (data is not DeckData deck)
            return;
        base.SetData(deck);
        (Image.Picture, SelectedBacking.IsSwitchedOn) = (deck.DeckSprite, deck.Selected);
    }

    public override void Select()
    {
        if (Node.FindInParents<DeckSelectionDialog>() is { Exiting: false } dialog)
            Run(Choose(dialog));
    }

    /// <summary>
    /// The row says this to each view that comes into sight, so the deck in use keeps its mark until another is chosen.
    /// </summary>
    public override void Unselect() =>
        SelectedBacking.IsSwitchedOn = BaseData is DeckData { Selected: true }
            && Node.FindInParents<DeckSelectionDialog>() is not { Exiting: true };

    public override void MarkSelected() => SelectedBacking.IsSwitchedOn = true;

    private IEnumerator<Step> Choose(DeckSelectionDialog dialog)
    {
        dialog.Exiting = true;
        foreach (var module in dialog.DeckScroll.GetAllScrollModules<DeckDisplayModule>())
            module.Unselect();
        dialog.DeckScroll.ScrollingIsEnabled = false;
        Managers.SoundManager.PlaySound("General_Button_Press");
        MarkSelected();
        Pop.Pop();

        var box = Node.UseBox();
        var from = box.Place;
        yield return Step.Through(
            Gradually.Over(0.15f, share => box.Place = from + Vector2.UnitY * JumpHeight * Curve.At(share)));
        yield return Step.NextFrame;
        dialog.OnSelectDeck(Id);
    }
}
