/*
 * Copies the recent log text into the body once, on entering, tells LogUtil on leaving, and closes
 * by removing the dialog under its own name.
 */
namespace Pelmora.Parents.Debug.Overlays;

/// <summary>Shows the last lines of the log.</summary>
public sealed class LogViewer : DialogController
{
    public required LongText Body { get; set; }

    public void CloseViewer() => Managers.DialogManager.Remove(Name);

    protected override void OnEnter()
    {
        Body.Content = LogUtil.GetRecentLogs();
        Entered();
    }

    protected override void OnExit()
    {
        LogUtil.CloseViewer();
        Exited();
    }
}
