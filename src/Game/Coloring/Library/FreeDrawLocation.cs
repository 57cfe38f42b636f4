namespace Pelmora.Coloring.Library;

/// <summary>Shows the child's free drawings, to go on with one or to begin another.</summary>
public sealed class FreeDrawLocation : LocationController, IDrawingStarter
{
    /// <summary>The drawing is to hang on a canvas in the world.</summary>
    public bool FromWorld { get; set; }
    public string CanvasId { get; set; } = "";

    public override bool ShowBars => false;
    public override IReadOnlyList<string> SoundBundles => [DrawingContent.Sounds];

    public override string Parent => "World";

    public void StartFreeDraw(bool newPage, string id)
    {
        Managers.DialogManager.Remove("FreeDrawOptionsDialog");
        DrawingStart.Go("Coloring", ColoringType.FreeDraw, newPage, id, FromWorld ? CanvasId : null);
    }

    protected override void Enter() =>
        Managers.DialogManager.ShowAsync("FreeDrawOptionsDialog", "Standard", success => Entered(success));

    protected override void Exit(bool back)
    {
        Exited();
        Managers.DialogManager.Remove("FreeDrawOptionsDialog");
    }

    public override void Terminate()
    {
        DrawingContent.Unload();
        base.Terminate();
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        yield return Step.Through(DrawingContent.Load(this));
    }
}
