using Pelmora.Parents.Debug.Overlays;

namespace Pelmora.Parents.Debug;

/// <summary>
/// The way to the tools of those who work on the game. F1 asks for the code that the game was started with; from then on it opens
/// the menu, F3 the values of the world's camera, and while Ctrl is held the game hears its own keys.
/// </summary>
public sealed class DebugTools : Component
{
    private const int LogLinesKept = 200;
    [NamesDialog] private const string Menu = "DebugDialog";
    [NamesDialog] private const string Gate = "AdminGateDialog";

    private DebugWidget? _cameraPanel;

    public required Template CameraPanel { get; set; }

    private static string Code => App.Current.Settings.AdminCode;
    private static DialogManager Dialogs => Managers.DialogManager;

    protected override void OnStart()
    {
        if (Code.Length > 0)
            LogUtil.Initialize(LogLinesKept);
        else
            Enabled = false;
    }

    protected override void Update()
    {
        var input = InputState.Current;
        if (input.WasPressed("F1"))
            ToggleMenu();
        if (!HiddenTools.AreOpen)
            return;
        if (input.WasPressed("F3"))
            ToggleCameraPanel();
        if (input.IsDown("Left Ctrl"))
            Managers.GetManager<KeystrokeManager>()?.CheckKeyboardInputs();
    }

    private static void ToggleMenu()
    {
        if (!HiddenTools.AreOpen)
            AskForCode();
        else if (Dialogs.IsActiveUI(Menu))
            Dialogs.Remove(Menu);
        else
            Dialogs.ShowAsync(Menu, "ForegroundDialog");
    }

    private static void AskForCode() => Dialogs.ShowAsync<AdminGate_Ctrl>(Gate, "ForegroundDialog", gate =>
    {
        gate.PIN = [.. Code.Select(digit => digit.ToString())];
        gate.SetUp(() =>
        {
            HiddenTools.AreOpen = true;
            ToggleMenu();
        });
    });

    private void ToggleCameraPanel()
    {
        if (_cameraPanel.Exists())
            _cameraPanel.SetDebugVisible(!_cameraPanel.Node.IsSwitchedOn);
        else if (WorldEnvironment.S_World_Environment is { } world && Dialogs.GetCanvasType("Dialog") is { } canvas)
            Open(world, canvas);
    }

    private void Open(WorldEnvironment world, Canvas canvas)
    {
        _cameraPanel = CameraPanel.Spawn<DebugWidget>(canvas.Node);
        _cameraPanel.CameraController = world;
    }
}
