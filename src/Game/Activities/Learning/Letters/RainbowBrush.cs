namespace Pelmora.Activities.Learning.Letters;

/// <summary>
/// Lets the colour of a brush run through the rainbow along a stroke. Each new stroke goes on with the next colour.
/// </summary>
/// <param name="runner">owns its task</param>
/// <param name="distancePerColor">in the units of the surface</param>
/// <param name="colors">at least two; none is the usual rainbow</param>
public sealed class RainbowBrush(Component runner, ColoringSurface surface, float distancePerColor,
    IReadOnlyList<Color>? colors = null)
{
    private static readonly Color[] Rainbow =
        Array.ConvertAll(["ee2a26", "f68c1f", "fce827", "009933", "23a1dc", "652c88"], ParseColor);

    private readonly IReadOnlyList<Color> _colors = colors ?? Rainbow;
    private FrameTask? _animateBrush;
    private Color _currentColor = Color.White;
    private int _colorIndex;

    /// <summary>White for what is no colour.</summary>
    public static Color ParseColor(string hex) => Color.TryParse(hex, out var color) ? color : Color.White;

    public void Play()
    {
        if (_animateBrush is { Running: true })
            return;
        _colorIndex = 1;
        SetBrushColor(_colors[0]);
        _animateBrush = runner.Run(AnimateBrush());
    }

    public void Stop() => _animateBrush?.Stop();

    private IEnumerator<Step> AnimateBrush()
    {
        var lastShare = -1f;
        while (true)
        {
            yield return Step.EndOfFrame;
            var share = Math.Clamp(surface.CurrentBrushContext.StrokeDist % distancePerColor / distancePerColor, 0, 1);
            SetBrushColor(Color.Lerp(_currentColor, _colors[_colorIndex], share));
            if (1 - share < 0.000001f || share < lastShare)
                NextColor();
            lastShare = share;
        }
    }

    private void SetBrushColor(Color color) => surface.SetBrushColor(_currentColor = color);

    private void NextColor() => _colorIndex = (_colorIndex + 1) % _colors.Count;
}
