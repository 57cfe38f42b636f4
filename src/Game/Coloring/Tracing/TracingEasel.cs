namespace Pelmora.Coloring.Tracing;

/// <summary>
/// The stage on which a child traces. It follows the steps of the page: says what to draw, praises, points to the way on, and
/// celebrates the finished picture. It never looks at where a line runs, so every line is a good one.
/// </summary>
public sealed class TracingEasel : Component
{
    /// <summary>How long a child may rest between two lines, before it seems to be done with the step.</summary>
    private const float RestSeconds = 4;
    private const float HesitationSeconds = 7;

    /// <summary>
    /// After this time a finished picture is kept by itself, so that a child who has walked away finds it in the library.
    /// </summary>
    private const float KeepAfterSeconds = 40;

    private ColoringLocation _table = null!;
    private TracingPage _page = null!;
    private FrameTask? _next;
    private bool _isPraised;

    /// <summary>The page is seen through it. It is placed from the middle of the stage.</summary>
    public required Node Window { get; set; }

    /// <summary>Shrinks towards the lower edge in a narrow window, to leave room for those who watch.</summary>
    public required GrowsWithWindow Stage { get; set; }

    /// <summary>Holds the model, and makes way for the child's own picture at the end.</summary>
    public required Node Sample { get; set; }
    public required Image Model { get; set; }
    public required TracingCues Cues { get; set; }
    public required PenTrail Trail { get; set; }
    public required StepStars Stars { get; set; }
    public required CrayonTeacher Teacher { get; set; }
    public required WatchingPet Pet { get; set; }

    /// <summary>Show when the picture is whole.</summary>
    public IReadOnlyList<Node> Celebration { get; set; } = [];

    /// <summary>The last lines are drawn. From now on the picture is kept, whichever way the child goes.</summary>
    public bool IsWhole { get; private set; }

    /// <summary>Before the canvas is initialised.</summary>
    public void SetUp(ColoringLocation table)
    {
        if (table.Surface.Tracing is not { } page)
            return;
        (_table, _page) = (table, page);
        FitWindow();
        Listen(App.Current.Get<Screen>().Resized, FitWindow);
        Model.Picture = page.Model;
        Stars.SetCount(page.Steps.Count(step => !step.IsFinish));
        page.StepChanged += BeginStep;
        page.NothingDrawn += AskToDraw;
        Trail.LineDrawn += HandleLine;
        Listen(SignalType.ColoringStrokeBegan, HandlePenDown);
        Run(Pet.Arrive());
    }

    public void CleanUp() => Pet.Leave();

    /// <summary>Says and shows once more what is to be drawn.</summary>
    public void Repeat()
    {
        if (_page.Step is not { } step)
            return;
        Teacher.Say(step.Words);
        _page.ShowWay();
    }

    private void FitWindow()
    {
        var (scale, foot) = (Stage.Scale.At(App.Current.Get<Screen>().Aspect), new Vector2(0, -Screen.Height / 2f));
        _table.Surface.Window = Rect.Around(foot + (Window.UseBox().Place - foot) * scale, Window.UseBox().Size * scale);
    }

    private void SetWhole(bool isWhole) => (IsWhole, _table.BackOverride) = (isWhole, isWhole ? _page.Complete : null);

    private void BeginStep()
    {
        if (_page.Step is not { } step)
            return;
        _isPraised = false;
        Stars.Fill(_page.CurrentStep);
        Cues.Show(step, _table.Surface);
        Pet.IsCheering = step.IsFinish;
        Sample.IsSwitchedOn = !step.IsFinish;
        foreach (var part in Celebration)
            part.IsSwitchedOn = step.IsFinish;
        SetWhole(step.IsFinish);
        Plan(step.IsFinish ? Celebrate(step) : Explain(step));
    }

    private void AskToDraw()
    {
        Teacher.Say("Tracing_Follow");
        _page.ShowWay();
    }

    private void HandlePenDown()
    {
        if (_page.Step is { IsFinish: true })
            Plan(KeepLater());
    }

    private void HandleLine(Vector2 start)
    {
        if (_page.Step is not { IsFinish: false })
            return;
        Cues.TakeNearest(start);
        SetWhole(_page.Steps.Skip(_page.CurrentStep + 1).All(step => step.IsFinish));
        if (!_isPraised)
            Plan(Praise(Cues.LinesLeft > 0 ? RestSeconds : 0.2f));
    }

    private void Plan(IEnumerator<Step> next)
    {
        _next?.Stop();
        _next = Run(next);
    }

    private IEnumerator<Step> Explain(TracingStep step)
    {
        yield return Step.Until(() => _table.IsActive);
        yield return Step.Seconds(0.4f);
        Teacher.Say(step.Words);
        yield return Step.Seconds(HesitationSeconds);
        if (Trail.IsDrawing || _table.IsLeaving)
            yield break;
        Teacher.Say("Tracing_Follow");
    }

    private IEnumerator<Step> Praise(float afterSeconds)
    {
        var start = Clock.Seconds;
        yield return Step.Until(() => Rest.Current.Seconds(start) >= afterSeconds && !Trail.IsDrawing);
        if (_table.IsLeaving)
            yield break;
        _isPraised = true;
        Cues.Clear();
        Stars.Fill(_page.CurrentStep + 1);
        Pet.Rejoice();
        Teacher.Say(_page.CurrentStep == 0 ? "Tracing_FirstPraise" : "Tracing_Praise");
        Managers.DialogManager.GetDialog<ColoringHud_Ctrl>("ColoringHud")?.InviteToAdvance();
    }

    private IEnumerator<Step> Celebrate(TracingStep step)
    {
        Managers.SoundManager.PlaySound("Tracing_Whole");
        Run(Announce());
        yield return Step.Through(KeepLater());

        IEnumerator<Step> Announce()
        {
            yield return Step.Seconds(1.2f);
            Teacher.Say(step.Words);
            yield return Step.Seconds(Managers.SoundManager.GetAudioLength(step.Words) + 0.6f);
            if (!_table.IsLeaving)
                Teacher.Say("Tracing_GoOn");
        }
    }

    private IEnumerator<Step> KeepLater()
    {
        yield return Step.Until(() => !Trail.IsDrawing);
        yield return Step.Seconds(1.5f);
        _table.KeepMeanwhile();
        yield return Step.Seconds(KeepAfterSeconds);
        _page.Complete();
    }
}
