namespace Pelmora.Frame.Dialogs;

/// <summary>
/// Shows and closes dialogs. A dialog is a template with a <see cref="DialogController"/>, known by its name everywhere; there
/// is never more than one of a name. Canvases are known by the names of their nodes, the first one in the scene is the usual.
/// </summary>
public sealed class DialogManager : ManagerBase
{
    private readonly Dictionary<string, DialogController> _dialogs = [];
    private readonly HashSet<string> _loadedDialogs = [];

    /// <summary>The templates of the first screens' dialogs. They stay in memory.</summary>
    [NamesDialog]
    public IReadOnlyList<string> PreLoadedDialogs { get; set; } = [];

    /// <summary>
    /// True when any dialog is up, but for those that only lie over the game: ripples and marks of the fingers, and the hand of
    /// the hints.
    /// </summary>
    public bool ShowingDialog => _dialogs.Values.Any(dialog =>
        dialog.Node.IsActive && dialog.Name is not ("TouchPulseDialog" or "DebugTouchesDialog" or "OnboardingGesturePlayer"));

    /// <summary>True while any dialog comes or goes.</summary>
    public bool IsMoving => _dialogs.Values.Any(dialog => dialog.IsEntering || dialog.IsExiting);

    public override IEnumerator<Step> RunInitialization()
    {
        Signal.Send(SignalType.DialogManagerInitialized, true);
        return base.RunInitialization();
    }

    public override IEnumerator<Step> Reset(Action<string>? finished = null)
    {
        foreach (var name in NamesOfAllButLoadingScreen())
            Remove(name);
        yield break;
    }

    public override void ShutDown(Action? onComplete = null) => Run(ShutDownAll(onComplete));

    /// <summary>Shows a dialog. The task ends when it is on its canvas, where it has yet to enter.</summary>
    /// <param name="setUp">runs on a dialog that comes, not on one that is up already</param>
    /// <param name="entered">told when the dialog has entered, or false when there is no such dialog or canvas</param>
    /// <param name="loaded">given the dialog, or none, when the task ends</param>
    public FrameTask ShowAsync<T>(
        [NamesDialog] string name, string canvas = "", Action<T>? setUp = null, DialogTransitionDelegate? entered = null,
        Action<T?>? loaded = null) where T : DialogController
    {
        return Run(Show());

        IEnumerator<Step> Show()
        {
            var dialog = _dialogs.GetValueOrDefault(name) is { } placed
                ? ShowAgain(placed, canvas, setUp, entered)
                : Place(name, canvas, setUp, entered);
            loaded?.Invoke(dialog as T);
            yield break;
        }
    }

    /// <inheritdoc cref="ShowAsync{T}"/>
    public FrameTask ShowAsync([NamesDialog] string name, string canvas = "", DialogTransitionDelegate? entered = null) =>
        ShowAsync<DialogController>(name, canvas, null, entered);

    public void ShowLoading(DialogTransitionDelegate? entered = null) => ShowAsync("LoadingScreen", "ForegroundDialog", entered);

    /// <summary>
    /// Closes a dialog and keeps it, to be shown again as it is. The callback gets false when it was hidden already.
    /// </summary>
    public void Hide([NamesDialog] string name, DialogTransitionDelegate? onComplete = null) => Close(name, false, onComplete);

    /// <summary>Closes a dialog and destroys it. The callback gets false when it is loaded but not up.</summary>
    public void Remove([NamesDialog] string name, DialogTransitionDelegate? onComplete = null) => Close(name, true, onComplete);

    public DialogController? GetDialog(string name) => _dialogs.GetValueOrDefault(name);

    public T? GetDialog<T>(string name) where T : DialogController
    {
        if (GetDialog(name) is T dialog)
            return dialog;
        // Asking is how one finds out whether a dialog is up; only a name or a kind that can never be right is a fault.
        Log.Warning($"Cound not get the Dialog: {name}",
            isRoutine: GetDialog(name) == null && Assets.Current.Has<Template>(name));
        return null;
    }

    /// <summary>The dialog when it is up or coming.</summary>
    public T? GetActiveDialog<T>(string name) where T : DialogController =>
        GetDialog(name) is T { IsActive: true } dialog ? dialog : null;

    public bool IsActiveUI(string name) => GetDialog(name) is { IsActive: true };

    public Canvas? GetCanvasType(string name) => GetCanvasControl(name)?.MyCanvas;

    public CanvasControl? GetCanvasControl(string name) =>
        SceneTree.Current.FindAll<CanvasControl>(evenInactive: true).FirstOrDefault(control => control.Node.Name == name);

    /// <summary>
    /// How many units of the canvas there are to a pixel of the screen's height; 1 for a canvas that is not there.
    /// </summary>
    public float GetCanvasScale(string name) =>
        GetCanvasType(name) is { } canvas ? canvas.Size.Y / App.Current.Get<Screen>().Size.Y : 1;

    public Vector2 GetCanvasSizeDelta(string name) => GetCanvasType(name)?.Size ?? Vector2.One;

    /// <summary>Puts a dialog over all others of its canvas.</summary>
    public void MoveToFront(string name) => MoveTo(name, siblings => siblings.Count - 1);
    public void MoveToBack(string name) => MoveTo(name, _ => 0);

    /// <summary>Lets nothing on a canvas be touched, and fades it; a fade of 1 leaves it looking as it does.</summary>
    public void DisableCanvas(string name, float fade) => SetUsable(name, false, fade);
    public void EnableCanvas(string name) => SetUsable(name, true, 1);

    /// <summary>Makes room for bars at the sides, on every canvas but that of the bars themselves.</summary>
    public void EnableCanvasAspectRatioForceFitting(bool isOn)
    {
        foreach (var control in SceneTree.Current.FindAll<CanvasControl>(evenInactive: true))
            control.StaysBetweenBars = isOn && control.Node.Name != "Dialog";
    }

    /// <summary>
    /// Scenes may bind a hidden control to it. The game has no debug menu that opens this way, so nothing happens.
    /// </summary>
    public void DebugMenuTap() { }

    /// <summary>Forgets a dialog that destroys itself.</summary>
    public void RemoveFromMemory(string name) => _dialogs.Remove(name);

    private static Template? FindTemplate(string name)
    {
        var template = Assets.Current.Find<Template>(name);
        if (template == null)
            Log.Warning($"Could not Load Dialog: {name}");
        return template;
    }

    private bool IsLoaded(string name) => _loadedDialogs.Contains(name) || PreLoadedDialogs.Contains(name);

    private CanvasControl? FindCanvas(string name)
    {
        var control = name.Length > 0 ? GetCanvasControl(name) : SceneTree.Current.Find<CanvasControl>();
        if (control == null)
            Log.Error($"There is no canvas '{name}' for dialogs.");
        return control;
    }

    private T? Place<T>(string name, string canvas, Action<T>? setUp, DialogTransitionDelegate? entered)
        where T : DialogController
    {
        if (FindTemplate(name) is { } template && FindCanvas(canvas) is { } control)
        {
            _loadedDialogs.Add(name);
            var node = template.Spawn(control.Room);
            node.IsSwitchedOn = true;
            if (node.Find<T>() is { } dialog)
            {
                _dialogs.Add(name, dialog);
                dialog.Place(name, control.Node.Name);
                control.Sort();
                dialog.Do(() =>
                {
                    setUp?.Invoke(dialog);
                    dialog.BaseInitialize();
                    dialog.WhenEntered(entered);
                    dialog.BaseEnter();
                });
                if (dialog.Enabled)
                    return dialog;
                RemoveFromMemory(name);
            }
            else
            {
                Log.Error($"The Dialog {name} does not have a DialogController Component. Type{typeof(T).Name}");
            }

            node.Destroy();
        }

        entered?.Invoke(false);
        return null;
    }

    /// <param name="canvas">only counts when the dialog is being removed, and so comes anew</param>
    private DialogController ShowAgain<T>(
        DialogController dialog, string canvas, Action<T>? setUp, DialogTransitionDelegate? entered)
        where T : DialogController
    {
        switch (dialog.State)
        {
            case DialogState.Entered:
                entered?.Invoke(true);
                break;
            case DialogState.Entering when dialog.GoesOnceEntered:
                dialog.WhenEntered(_ => ShowAsync(dialog.Name, canvas, setUp, entered));
                break;
            case DialogState.Entering:
                dialog.WhenEntered(entered);
                break;
            case DialogState.Exiting:
                dialog.ComesOnceExited = true;
                dialog.WhenExited(_ => ShowAsync(dialog.Name, canvas, setUp, entered));
                break;
            default:
                setUp?.Invoke((T)dialog);
                dialog.WhenEntered(entered);
                dialog.BaseEnter();
                break;
        }

        return dialog;
    }

    private void Close(string name, bool remove, DialogTransitionDelegate? onComplete)
    {
        if (_dialogs.GetValueOrDefault(name) is not { } dialog)
        {
            onComplete?.Invoke(!remove || !IsLoaded(name));
            return;
        }

        switch (dialog.State)
        {
            case DialogState.Entering:
                Log.Warning($"Cannot hide {name} yet, Entered() has not been called!", isRoutine: true);
                dialog.GoesOnceEntered = true;
                dialog.WhenEntered(_ => Close(name, remove, onComplete));
                break;
            case DialogState.Exiting when dialog.ComesOnceExited:
                dialog.WhenExited(_ => Close(name, remove, onComplete));
                break;
            case DialogState.Exiting when remove && !IsLoaded(name):
                // It is being removed already.
                onComplete?.Invoke(true);
                break;
            case DialogState.Exiting:
                Log.Warning($"Dialog {name} is already exiting", isRoutine: true);
                if (remove)
                    dialog.TerminateOnExit();
                dialog.WhenExited(onComplete);
                break;
            case DialogState.Exited:
                if (remove)
                    dialog.Terminate();
                onComplete?.Invoke(false);
                break;
            default:
                if (remove)
                    _loadedDialogs.Remove(name);
                dialog.WhenExited(onComplete);
                dialog.BaseExit(remove);
                break;
        }
    }

    private void MoveTo(string name, Func<IReadOnlyList<Node>, int> place)
    {
        if (GetDialog(name) is { } dialog)
            dialog.Node.SiblingIndex = place(dialog.Node.Parent!.Children);
        else
            Log.Warning($"Dialog {name} not found.");
    }

    private void SetUsable(string canvas, bool isUsable, float alpha)
    {
        if (GetCanvasControl(canvas) is not { } control)
            return;
        var group = control.Node.FindOrAdd<CanvasGroup>();
        group.IsInteractable = isUsable;
        if (isUsable || MathF.Abs(alpha - 1) > 1e-6f)
            group.Alpha = alpha;
    }

    private string[] NamesOfAllButLoadingScreen() => [.. _dialogs.Keys.Where(name => name != "LoadingScreen")];

    private IEnumerator<Step> ShutDownAll(Action? onComplete)
    {
        ShowLoading();
        var names = NamesOfAllButLoadingScreen();
        var left = names.Length;
        foreach (var name in names)
            Remove(name, _ => left--);
        yield return Step.Until(() => left <= 0);
        onComplete?.Invoke();
    }
}
