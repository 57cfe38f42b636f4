namespace Pelmora.Engine.Drawing;

/// <summary>Makes pictures simpler when the machine cannot keep up: fluent play comes before fine pictures.</summary>
internal sealed class PicturePace
{
    private const float SlowPerSecond = 35;
    private const int PatienceFrames = 120;

    private int _slowFrames;

    /// <param name="perSecond">How many frames the window has lately shown in a second.</param>
    public void Watch(Renderer renderer, float perSecond)
    {
        _slowFrames = perSecond < SlowPerSecond ? _slowFrames + 1 : 0;
        if (_slowFrames > PatienceFrames && renderer.Quality == PictureQuality.Full)
        {
            renderer.Quality = PictureQuality.Light;
            _slowFrames = 0;
        }
        else if (_slowFrames > PatienceFrames / 2)
        {
            renderer.Samples = 0;
        }
    }
}
