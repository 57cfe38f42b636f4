using Pelmora.Activities;

namespace Pelmora.Coloring;

/// <summary>
/// A location with a page to colour and the tool box below it. Leaving keeps the picture, and pays for the time spent on it.
/// </summary>
public abstract partial class TableLocation : ActivityLocation, IDownListener
{
    [NamesDialog] private const string HudDialog = "ColoringHud";
    [NamesDialog] private const string ControlsDialog = "ColoringControls";
    [NamesDialog] private const string ToolsDialog = "ColoringToolsDialog";

    private bool _pressed;

    public GradientEffect? BackgroundGrad { get; set; }

    /// <summary>Each visit has one of them behind the page.</summary>
    public IReadOnlyList<TableGradient> Gradients { get; set; } = [];

    /// <summary>Ids of the only tools in the box; none means all.</summary>
    [NamesEntry<ToolsData>(nameof(ToolsData.Tools))] public IReadOnlyList<string> Tools { get; set; } = [];
    public ToolType DefaultTool { get; set; } = ToolType.Crayon;

    /// <summary>Seconds that a visit must last longer than to earn anything, and for all that it can earn.</summary>
    public Vector2 RewardTimeLimits { get; set; } = new(15, 120);

    public ColoringType PageType { get; set; }

    public override IReadOnlyList<string> SoundBundles => [DrawingContent.Sounds];
    protected override IReadOnlyList<InvType> ItemKinds => DrawingContent.Kinds;

    // Asked in every frame, also while there is none.
    protected static ColoringHud_Ctrl? Hud => Managers.DialogManager.GetDialog(HudDialog) as ColoringHud_Ctrl;
    protected bool IsTracing => PageType == ColoringType.Tracing;

    /// <summary>There is something on the page.</summary>
    protected abstract bool HasPicture { get; }

    protected override IEnumerator<Step> InitializeAsync()
    {
        var start = Clock.Seconds;
        Log.Message($"==>* ColoringLocation: START  {start}");
        yield return Step.Through(LoadContent());
        Listen(Managers.InputManager.Downs, OnDown);
        Listen(SignalType.ColoringStrokeBegan, NoteBeginning);
        Listen(SignalType.ColoringToolsOpened, HandleToolsOpened);
        Managers.DialogManager.Remove("PillarBoxDialog");
        var now = Clock.Seconds;
        Log.Message($"==>* ColoringLocation: END  Time: {now}  Delta: {now - start}");
    }

    /// <summary>Begins a visit: a fresh wall behind the page, the tool box shut, nothing touched yet.</summary>
    protected void LayTable()
    {
        if (Gradients.Count > 0)
            BackgroundGrad?.EffectGradient = Chance.Pick(Gradients).Colors;
        Managers.DialogManager.Remove(ToolsDialog);
        (_coloringToolsOpened, _checkingForOpenTools, _pressed) = (false, false, false);
    }

    /// <summary>The location has entered when the tool in hand is there.</summary>
    protected void ShowHud()
    {
        ShowDialog(ControlsDialog);
        ShowDialog<ColoringHud_Ctrl>(HudDialog, ColoringHudSetup, success =>
        {
            Entered(success);
            Signal.Send(SignalType.SelectColoringTool, DefaultTool);
        });
    }

    protected virtual void ColoringHudSetup(ColoringHud_Ctrl hud)
    {
        hud.SetTools(Tools, true);
        Signal.Send(SignalType.SelectColoringTool, DefaultTool);
    }

    /// <summary>
    /// Writes the picture while the tools go and the reward is counted, and has exited when all three are done.
    /// </summary>
    /// <param name="write">calls what it is given when it has finished</param>
    protected IEnumerator<Step> Leave(Action<Action> write)
    {
        var (uiDone, serializeDone, rewardsDone) = (false, false, !OwesDust);
        write(() => serializeDone = true);
        PayOwedDust(_ => rewardsDone = true);
        RemoveHud(() => uiDone = true);
        if (_pressed)
            Say("Coloring_Finished");
        yield return Step.Until(() => uiDone && serializeDone && rewardsDone);
        Exited();
    }

    protected static void RemoveHud(Action done) => Managers.DialogManager.Remove(HudDialog, _ => done());

    protected static void PutToolsAway()
    {
        Managers.DialogManager.Remove(ControlsDialog);
        Managers.DialogManager.Remove(ToolsDialog);
    }

    protected static void PointLibraryTo(string page, string book)
    {
        Managers.LocationManager.SetDestinationData(DestinationKey.SelectedPage, page);
        Managers.LocationManager.SetDestinationData(DestinationKey.SelectedBook, book);
    }

    /// <param name="activity">what is said to have been played; with a page, that is told too</param>
    protected void SumUpPicture(string activity, string? pageId)
    {
        if (SecondsHere <= RewardTimeLimits.X)
        {
            // An event or a quest that has sent the child gets its picture, however quickly that was made.
            if (HasPicture)
            {
                Managers.EventManager.CompleteActivity(activity);
                Managers.QuestManager.CompleteActivity(activity);
                if (pageId != null)
                    Managers.QuestManager.CompleteSpecificActivity(activity, pageId);
            }

            return;
        }

        Signal.Send(SignalType.ActivityComplete, activity);
        if (pageId != null)
            Signal.Send(SignalType.SpecificActivityComplete, activity, pageId);
        OweDustForTime(SecondsHere, RewardTimeLimits.Y);
    }
}

/// <summary>What can lie behind the page.</summary>
public sealed class TableGradient
{
    public Gradient Colors { get; set; } = Gradient.White;
}
