using Pelmora.Engine.Platform;

namespace Pelmora.Drawing;

// A drawing is kept while it grows: computers get switched off in the middle of it.
public sealed partial class SurfaceManager
{
    /// <summary>A child that looks at its picture for so long does not feel that it is being written down.</summary>
    private const float RestSeconds = 1.5f;

    /// <summary>One that never rests is not asked to.</summary>
    private const float LongestUnkeptSeconds = 15;

    private bool _hasNews;
    private double _busyAt;
    private double _keptAt;

    /// <summary>
    /// Writes the drawing down whenever the child rests, and when the window is closed. A screen that only shows drawings, or
    /// that makes something else of them, leaves this off.
    /// </summary>
    public bool SavesByItself { get; set; }

    private bool IsAtWork => Coloring.StrokeStarted || Effects is { StrokeStarted: true }
        || Stickers is { SurfaceState: not (StickerSurface.State.Rest or StickerSurface.State.Active) };

    /// <summary>The drawing is no longer what its file says.</summary>
    private void NoteChange()
    {
        _hasNews = true;
        _busyAt = Clock.Seconds;
    }

    private void NoteChange(Sticker sticker) => NoteChange();

    private void KeepDrawing()
    {
        var now = Clock.Seconds;
        if (!_hasNews)
            _keptAt = now;
        if (IsAtWork)
            _busyAt = now;
        else if (_hasNews && (now - _busyAt >= RestSeconds || now - _keptAt >= LongestUnkeptSeconds))
            SaveMeanwhile();
    }

    private void SaveMeanwhile()
    {
        _hasNews = false;
        // What was not read whole is not written over.
        if (SavesByItself && _coloringSavePageId.Length > 0 && !_needsDeserialization)
            ColoringSerialization.SerializeMeanwhile(this, _coloringSavePageId);
    }

    /// <summary>The window is being closed in the middle of a drawing.</summary>
    private void SaveBeforeTheEnd()
    {
        if (!SavesByItself || _coloringSavePageId.Length == 0 || !_hasNews && !IsAtWork)
            return;
        var isDone = false;
        Serialize(_ => isDone = true);
        Lifecycle.Current.StayOpenUntil(() => isDone);
    }
}
