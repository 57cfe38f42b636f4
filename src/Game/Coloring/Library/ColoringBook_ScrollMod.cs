using Pelmora.Engine.Texts;

namespace Pelmora.Coloring.Library;

/// <summary>A book on the shelf of the library.</summary>
public sealed class ColoringBook_ScrollMod : InfiniteScrollModule
{
    private static readonly Color SelectedColor = Color.Hex("00c45b");

    private ColoringBook? _book;

    /// <summary>For developers.</summary>
    public Text? BookName { get; set; }
    public required Image CoverImage { get; set; }

    // What shows that the book is chosen.
    public Image? FrameBack { get; set; }
    public Image? FrameCover { get; set; }

    public override void SetData(BaseInventoryData data)
    {
        base.SetData(data);
        _book = Managers.ArtOrganizer.GetBook(data.Id);
        BookName?.Content = _book == null ? "Book Missing!" : $"Book: {_book.Id} - {_book.Name}";
        CoverImage.Picture = _book?.Cover;
        if (IsSelected)
            MarkSelected();
    }

    public override void Select()
    {
        if (_book != null)
        {
            Log.Message($"Book: {_book.Name} Selected");
            (Parent as BookBrowser_Ctrl)?.SelectBook(_book);
        }

        MarkSelected();
        DefaultSelectAnim();
    }

    public override void Unselect() => Tint(Color.White);
    public override void MarkSelected() => Tint(SelectedColor);

    // Only a pull out of the row would come here, and books stay.
    public override void DragOut() { }

    private void Tint(Color color)
    {
        FrameBack?.Color = color;
        FrameCover?.Color = color;
    }
}
