namespace Pelmora.Activities.Arcade.Jigsaw;

/// <summary>A ready-made cut, which takes any picture.</summary>
public sealed class PuzzleGroup : Component
{
    private const float FaintAlpha = 0.35f;

    private (bool Outlines, bool Shapes) _previewed;

    /// <summary>How wide every picture is shown, in pixels of the board.</summary>
    public float ImageWidth { get; set; } = 1082;

    /// <summary>The faint picture on the board.</summary>
    public required Sprite Image { get; set; }
    public IReadOnlyList<PuzzlePiece> Pieces { get; set; } = [];

    // For looking at a cut in a development build.
    public bool EditorShowOutlines { get; set; }
    public bool EditorShowShapes { get; set; }

    public static Color SetColorAlpha(Color color, float alpha) => color with { A = alpha };

    /// <param name="picture">without one the pieces are blank, and still fit</param>
    public void Setup(Picture? picture, bool showImage)
    {
        (Image.Picture, Image.Color, Image.Enabled) = (picture, SetColorAlpha(Image.Color, FaintAlpha), showImage);
        if (picture != null)
            Image.Node.LocalScale = new(Image.Node.LocalScale.X * ImageWidth / picture.Size.X);
        foreach (var (index, piece) in Pieces.Index())
        {
            piece.Index = piece.Slot.Index = index;
            piece.Shape.Enabled = false;
            piece.Image.Picture = picture;
            (piece.Image.Node.LocalPosition, piece.Image.Node.LocalScale) =
                (piece.Node.ToLocal(Image.Node.Position), Image.Node.LocalScale);
            (piece.Shading.Color, piece.Shading.Enabled) = (Color.White, true);
            // The slot stays on the board when the piece leaves.
            piece.Slot.Node.SetParent(Node);
        }
    }

    public void ToggleOutlines(bool show)
    {
        foreach (var piece in Pieces)
            piece.Slot.Outline.Enabled = show;
    }

    /// <summary>Shows or hides the pictures of the pieces, or their bare forms while there is no picture.</summary>
    public void ToggleShapes(bool show)
    {
        foreach (var piece in Pieces)
            (Image.Picture == null ? piece.Shape : piece.Image).Enabled = piece.Shading.Enabled = show;
    }

    protected override void Update()
    {
        if (!App.Current.Settings.IsDevelopment)
            return;
        if (EditorShowOutlines != _previewed.Outlines)
            ToggleOutlines(EditorShowOutlines);
        if (EditorShowShapes != _previewed.Shapes)
            ToggleShapes(EditorShowShapes);
        _previewed = (EditorShowOutlines, EditorShowShapes);
    }
}
