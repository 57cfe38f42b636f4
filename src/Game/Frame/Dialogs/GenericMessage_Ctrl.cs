using Pelmora.Engine.Texts;

namespace Pelmora.Frame.Dialogs;

/// <summary>A message with one button. Whatever closes it, its close action runs.</summary>
public sealed class GenericMessage_Ctrl : DialogController
{
    private const int TapsForDebugView = 4;
    private const float TapSeconds = 2;

    private Action? _closeAction;
    private int _debugTaps;
    private float _tapTimer;

    public required Text Title { get; set; }
    public required Text Message { get; set; }
    public Text? DebugMessage { get; set; }

    /// <summary>Holds what helps to find a fault; four quick taps on a hidden spot show it.</summary>
    public required Node DebugViewer { get; set; }

    /// <summary>Shows a message; where it cannot be shown, it stands in the log and counts as read.</summary>
    public static void Show(
        string title, string message, Action? closeAction = null, string debugText = "", string canvas = "Dialog",
        [NamesDialog] string dialogName = "GenericMessageDialog")
    {
        // One message after another: each has somebody who waits for its end.
        if (Managers.DialogManager.GetActiveDialog<GenericMessage_Ctrl>(dialogName) is { } open)
            open._closeAction += () => Show(title, message, closeAction, debugText, canvas, dialogName);
        else
            Managers.DialogManager.ShowAsync<GenericMessage_Ctrl>(dialogName, canvas,
                dialog => dialog.SetUp(title, message, closeAction, debugText), Check);

        void Check(bool isShown)
        {
            if (isShown)
                return;
            Log.Warning($"{title} {message}");
            closeAction?.Invoke();
        }
    }

    public void SetUp(string title, string message, Action? closeAction, string debugText = "")
    {
        Title.Content = title.ToUpperInvariant();
        Message.Content = message;
        DebugMessage?.Content = debugText;
        _closeAction = closeAction;
    }

    public void HandleClose() => Managers.DialogManager.Remove(Name);

    public void DebugTap()
    {
        if (++_debugTaps < TapsForDebugView)
            return;
        _debugTaps = 0;
        if (DebugMessage is { Content.Length: > 0 })
            ShowDebugView();
    }

    public void ShowDebugView() => DebugViewer.IsSwitchedOn = true;
    public void HideDebugView() => DebugViewer.IsSwitchedOn = false;

    protected override void OnExit()
    {
        var closeAction = _closeAction;
        _closeAction = null;
        // The next message may come from here, and finds this one gone.
        Exited();
        closeAction?.Invoke();
    }

    protected override void Update()
    {
        _tapTimer = _debugTaps > 0 ? _tapTimer + Clock.DeltaSeconds : 0;
        if (_tapTimer >= TapSeconds)
            _debugTaps = 0;
    }
}
