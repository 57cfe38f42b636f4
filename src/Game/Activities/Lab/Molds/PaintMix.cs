namespace Pelmora.Activities.Lab.Molds;

/// <summary>Colours that mix as paint does: yellow and blue make green, and what came long ago is no longer seen.</summary>
/// <param name="matrix">the first of several kinds that have all come lately wins</param>
/// <param name="steps">how many additions count</param>
public sealed class PaintMix(IReadOnlyList<MoldMakerTankColorMatrix> matrix, int steps)
{
    private const float Brighter = 1.1f;
    private const float Darker = 0.9f;

    // The newest first.
    private readonly List<MoldMakerColorKind> _kinds = [];
    private readonly List<Color> _colors = [];

    public Color Color { get; private set; } = Color.White;

    public void Clear()
    {
        _kinds.Clear();
        _colors.Clear();
    }

    public void Add(MoldMakerColorKind kind)
    {
        PutFirst(_kinds, kind);
        var added = matrix.FirstOrDefault(row => row.ColorKinds.Count > 1 && row.ColorKinds.All(_kinds.Contains))?.Color
            ?? ColorOf(kind);
        PutFirst(_colors, ColorUtils.ShiftColor(added, ColorUtils.CompareColors(added, Color.Black) ? Brighter : Darker));
        Color = new(_colors.Average(color => color.R), _colors.Average(color => color.G), _colors.Average(color => color.B));
    }

    /// <summary>That of the kind alone.</summary>
    public Color ColorOf(MoldMakerColorKind kind) =>
        matrix.FirstOrDefault(row => row.ColorKinds.Count == 1 && row.ColorKinds[0] == kind)?.Color ?? Color.White;

    private void PutFirst<T>(List<T> list, T item)
    {
        list.Insert(0, item);
        if (list.Count > steps)
            list.RemoveAt(list.Count - 1);
    }
}
