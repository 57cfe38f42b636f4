using Pelmora.Engine.Platform;

namespace Pelmora.Drawing;

// A drawing is kept while it grows: computers get switched off in the middle of it.
public abstract partial class ViewedSurface
{
    /// <summary>A child that looks at its picture for this long does not notice that it is being saved.</summary>
    private const float RestSeconds = 1.5f;

    /// <summary>The drawing of a child that never rests is saved after this time, too.</summary>
    private const float LongestUnkeptSeconds = 15;

    private static readonly Task<bool> Safe = Task.FromResult(true);

    private bool _hasNews;
    private Task<bool> _writing = Safe;
    private double _busyAt;
    private double _keptAt;

    /// <summary>
    /// Writes the drawing down whenever the child rests, and when the window is closed. A screen that only shows drawings, or
    /// that makes something else of them, leaves this off.
    /// </summary>
    public bool SavesByItself { get; set; }

    /// <summary>The same moments, for who keeps the drawing as something else.</summary>
    public event Action? Rested;

    protected string ColoringSavePageId { get; private set; } = "";

    /// <summary>There is a saved drawing that the canvas does not show yet.</summary>
    protected bool NeedsDeserialization { get; set; }

    /// <summary>A finger is in the middle of something.</summary>
    protected abstract bool IsAtWork { get; }

    /// <param name="needsDeserialization">there is a drawing of this id already, to go on with</param>
    public void SetColoringSavePageId(string coloringSaveId, bool needsDeserialization) =>
        (ColoringSavePageId, NeedsDeserialization) = (coloringSaveId, needsDeserialization);

    /// <summary>Saves the drawing and tells whether it is safe. What was not read whole is not written over.</summary>
    public void Serialize(Action<bool>? finished = null, bool doSaveAsPNG = false)
    {
        if (ColoringSavePageId.Length == 0)
        {
            Log.Error("SurfaceManager.Serialize - ColoringSaveId is not set!  Not Saving!");
            finished?.Invoke(false);
            return;
        }

        if (!IsLoadedWhole)
        {
            Log.Warning($"{ColoringSavePageId} was not loaded whole, so its file stays as it was.");
            finished?.Invoke(false);
            return;
        }

        Write(ColoringSavePageId, success => finished?.Invoke(success), doSaveAsPNG);
        ForgetChanges();
    }

    protected virtual bool IsLoadedWhole => !NeedsDeserialization;

    /// <summary>Writes the files, lists the drawing among the child's works, and tells whether that went well.</summary>
    protected abstract void Write(string id, Action<bool> finished, bool asPng);

    /// <summary>Only writes the files, lets no frame wait for them, and tells in the end whether the drawing is safe.</summary>
    protected abstract Task<bool> WriteMeanwhile(string id);

    /// <summary>The drawing is no longer what its file says.</summary>
    protected internal void NoteChange()
    {
        _hasNews = true;
        _busyAt = Clock.Seconds;
    }

    protected void ForgetChanges() => (_hasNews, _writing) = (false, Safe);

    private void KeepDrawing()
    {
        // Another program has the file, so the drawing is written once more.
        if (_writing is { IsCompleted: true, Result: false })
        {
            _writing = Safe;
            NoteChange();
        }

        var now = Clock.Seconds;
        if (!_hasNews)
            _keptAt = now;
        if (IsAtWork)
            _busyAt = now;
        else if (_hasNews && (now - _busyAt >= RestSeconds || now - _keptAt >= LongestUnkeptSeconds))
            SaveMeanwhile();
    }

    protected void SaveMeanwhile()
    {
        _hasNews = false;
        Rested?.Invoke();
        // What was not read whole is not written over.
        if (SavesByItself && ColoringSavePageId.Length > 0 && IsLoadedWhole)
            _writing = WriteMeanwhile(ColoringSavePageId);
    }

    /// <summary>The window is being closed in the middle of a drawing.</summary>
    private void SaveBeforeTheEnd()
    {
        if (!SavesByItself || ColoringSavePageId.Length == 0 || !_hasNews && !IsAtWork && _writing.Result)
            return;
        var isDone = false;
        Serialize(_ => isDone = true);
        Lifecycle.Current.StayOpenUntil(() => isDone);
    }
}
