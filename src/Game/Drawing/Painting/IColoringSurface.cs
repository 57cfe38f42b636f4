namespace Pelmora.Drawing.Painting;

/// <summary>The paint of a drawing canvas, as tools and screens use it.</summary>
public interface IColoringSurface
{
    /// <summary>Shows the picture as it was after one of its strokes; -1 is before the first.</summary>
    /// <param name="force">draws it anew even when it is that one already</param>
    void RestoreToStroke(int strokeIndex, bool force = false);
    void SetBrush(BrushItem brush);
    void SetBrushSize(float size);
    void SetBrushSpacing(float spacing);
    void SetBrushTip(Texture tip);
    void SetBrushColor(Color color);
    void SetBrushTapering(float length, EaseType ease);
    void HandleSetPattern(PatternItem pattern);
    void HandleSetStamp(StampItem stamp);

    /// <summary>Empties the page, though its strokes are remembered.</summary>
    void Clear();
    IEnumerator<Step> Serialize(ColoringSaveData artwork);
}
