namespace Pelmora.Engine.Drawing;

/// <summary>
/// Makes pictures simpler when the machine cannot keep up, and gives them smooth edges when a slow one has time left.
/// Fluent play comes before fine pictures, so what was too much once is not tried again.
/// </summary>
internal sealed class PicturePace
{
    private const float SlowPerSecond = 35;
    private const float FluentPerSecond = 55;
    private const int PatienceFrames = 120;

    private int _slowFrames;
    private int _fluentFrames;
    private bool _hasTriedSmoothEdges;

    /// <param name="perSecond">How many pictures the window has shown lately.</param>
    public void Watch(Renderer renderer, float perSecond)
    {
        _slowFrames = perSecond < SlowPerSecond ? _slowFrames + 1 : 0;
        _fluentFrames = perSecond > FluentPerSecond ? _fluentFrames + 1 : 0;
        if (_slowFrames > PatienceFrames && renderer.Quality == PictureQuality.Full)
        {
            renderer.Quality = PictureQuality.Light;
            _slowFrames = 0;
        }
        else if (_slowFrames > PatienceFrames / 2 && renderer.Samples > 0)
        {
            renderer.Samples = 0;
            _hasTriedSmoothEdges = true;
        }
        else if (_fluentFrames > PatienceFrames && renderer is { Quality: PictureQuality.Light, Samples: 0 } && !_hasTriedSmoothEdges)
        {
            renderer.Samples = 4;
            _hasTriedSmoothEdges = true;
        }
    }
}
