using System.Text;

namespace Pelmora.Parents.Debug.Overlays;

/// <summary>
/// Remembers the last lines of the log. While the hidden tools are open, a whole hand on the curtain between two screens shows
/// them.
/// </summary>
public static class LogUtil
{
    private static Capture Lines => App.Current.Get<Capture>();

    public static void Initialize(int capacity)
    {
        Lines.Begin(capacity);
        Signal.RemoveListener(SignalType.FiveFingerTouch, HandleFiveFingerTouch);
#pragma warning disable RS0030 // It belongs to no component, and listens until the game ends.
        Signal.AddListener(SignalType.FiveFingerTouch, HandleFiveFingerTouch);
#pragma warning restore RS0030
    }

    public static void Termintate() => Lines.Dispose();

    /// <summary>Each in a line of its own, the newest first.</summary>
    public static string GetRecentLogs() => Lines.Write();

    public static void CloseViewer() => Lines.IsShown = false;

    private static void HandleFiveFingerTouch()
    {
        if (!HiddenTools.AreOpen || Lines.IsShown || !Managers.DialogManager.IsActiveUI("LoadingScreen"))
            return;
        Lines.IsShown = true;
        // The curtain would hide it on any lower canvas.
        Managers.DialogManager.ShowAsync("DebugLogViewer", "ForegroundDialog");
    }

    private sealed class Capture : IDisposable
    {
        private readonly Lock _turn = new();
        private RingBuffer<string>? _buffer;

        public bool IsShown { get; set; }

        public void Begin(int capacity)
        {
            Dispose();
            lock (_turn)
                _buffer = new(capacity);
            Log.Logged += HandleLog;
        }

        public void Dispose() => Log.Logged -= HandleLog;

        public string Write()
        {
            lock (_turn)
            {
                if (_buffer == null)
                    return "Not Initialized.";
                var text = new StringBuilder();
                for (var age = 0; age < _buffer.Size; age++)
                    text.Append(_buffer.ValueAt(age)).Append('\n');
                return text.ToString();
            }
        }

        // On whatever thread the line comes from.
        private void HandleLog(LogLevel level, string message)
        {
            var line = $"{(level == LogLevel.Message ? "Log" : level)}: {message}";
            lock (_turn)
                _buffer!.Add(line);
        }
    }
}
