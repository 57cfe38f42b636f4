namespace Pelmora.Frame;

/// <summary>
/// Something that is so until this ends: the world is covered, the camera stands still. A dialog hands it to
/// <see cref="DialogController.WhileShown"/>, any other component to its <c>Ownership</c>, and in a task <c>using</c> ends it, so
/// that nobody has to think of the end.
/// </summary>
public sealed class Hold(Action end) : IOwned, IDisposable
{
    private Action? _end = end;

    public void End()
    {
        var end = _end;
        _end = null;
        if (!SceneTree.Current.IsEnding)
            end?.Invoke();
    }

    public void Dispose() => End();
}
