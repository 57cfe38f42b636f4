namespace Pelmora.Drawing.Tools.Drawers;

/// <summary>
/// A drawer of the tool box. It is made when it opens and destroyed when it has closed, so what was chosen in it lasts in the
/// box and in the <see cref="ColoringHud_Ctrl"/>.
/// </summary>
public abstract class ColoringDrawer : DialogModule
{
    private const float Height = 240;
    private const float InvitationSeconds = 4;

    private readonly EnumStates<DrawerState> _state = new("Drawer");
    private readonly List<Action> _openedActions = [];
    private readonly List<Action> _closedActions = [];

    private enum DrawerState
    {
        Inactive,
        Closed,
        Opening,
        Open,
        Closing,
    }

    public ColorDrawer Type { get; set; }

    /// <summary>What slides.</summary>
    public required Node Frame { get; set; }

    /// <summary>Is said to a child who only looks at the drawer.</summary>
    public SoundId Invitation { get; set; }

    protected ColoringTools_Ctrl ToolBox => (ColoringTools_Ctrl)Parent;

    /// <summary>The id to show as chosen; empty takes what the child has in its hand.</summary>
    protected string SelectedId { get; private set; } = "";

    protected static ColoringHud_Ctrl? Hud => Managers.DialogManager.GetDialog<ColoringHud_Ctrl>("ColoringHud");
    protected static ISurfaceManager? Surface => Managers.Game.Surface;

    protected abstract InfiniteScroll? MainScroll { get; }

    /// <summary>Hangs what slides under another node, where it looks the same.</summary>
    public void SetAnchor(Node anchor) => Frame.SetParent(anchor);

    public void Open(string selectedId = "", Action? end = null)
    {
        SelectedId = selectedId;
        if (_state.Is(DrawerState.Inactive))
        {
            Activate();
            _state.SetState(DrawerState.Closed);
        }

        if (!_state.Is(DrawerState.Closed))
        {
            end?.Invoke();
            return;
        }

        Add(_openedActions, end);
        _state.SetState(DrawerState.Opening);
    }

    /// <summary>One that is still opening closes when it is open.</summary>
    public void Close(Action? end = null)
    {
        if (_state.Is(DrawerState.Open))
        {
            Add(_closedActions, end);
            _state.SetState(DrawerState.Closing);
        }
        else if (_state.Is(DrawerState.Opening))
        {
            _openedActions.Clear();
            _openedActions.Add(() => Close(end));
        }
        else if (_state.Is(DrawerState.Closing))
        {
            _closedActions.Clear();
            Add(_closedActions, end);
        }
        else
        {
            end?.Invoke();
        }
    }

    protected override void Initialize()
    {
        _state.CreateStates(EnumUtils.GetEnumArray<DrawerState>());
        _state.GetState(DrawerState.Opening).OnEnter = HandleOpen;
        _state.GetState(DrawerState.Closing).OnEnter = HandleClose;
        _state.Begin(DrawerState.Inactive);
    }

    /// <summary>Fills the drawer.</summary>
    protected abstract void Activate();

    protected virtual void HandleOpen()
    {
        Frame.Box?.Place = new(0, -Height);
        Tween.UIMoveBy(Frame, new(0, Height), 0.5f, EaseType.EaseOutQuart, Opened);
        MainScroll?.SlideIn();
        Run(Invite());
    }

    protected virtual void HandleClose() =>
        Tween.UIMoveBy(Frame, new(0, -Height), 0.3f, EaseType.EaseInQuart, Closed);

    protected void Opened()
    {
        _state.SetState(DrawerState.Open);
        RunAll(_openedActions);
    }

    protected void Closed()
    {
        ToolBox.DestroyModule(this);
        _state.SetState(DrawerState.Inactive);
        Signal.Send(SignalType.ColoringDrawerClosed, Type);
        RunAll(_closedActions);
    }

    private IEnumerator<Step> Invite()
    {
        yield return Step.Seconds(InvitationSeconds);
        if (_state.Is(DrawerState.Open) && !Invitation.IsNone)
            ToolBox.SayOnce(Invitation);
    }

    private static void RunAll(List<Action> actions)
    {
        var ended = actions.ToArray();
        actions.Clear();
        Array.ForEach(ended, action => action());
    }

    private static void Add(List<Action> actions, Action? action)
    {
        if (action != null)
            actions.Add(action);
    }
}
