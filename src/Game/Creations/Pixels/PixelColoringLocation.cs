using Pelmora.Coloring;

namespace Pelmora.Creations.Pixels;

/// <summary>
/// Graph paper to colour, and a printer that builds the picture from blocks. Whoever comes here gives it a page or a saved piece,
/// and an id, between the location's initialisation and its entry.
/// </summary>
public sealed class PixelColoringLocation : TableLocation, ISurfaceManagerReference, IPixelTable
{
    private PixelPage? _page;
    private bool _transitioning;

    public PixelColoringLocation() => DefaultTool = ToolType.PixelCrayon;

    public required PixelSurfaceManager Surface { get; set; }
    public required PixelObjectPrinter Printer { get; set; }

    // Make room for the printer.
    public required Node PrintButton { get; set; }
    public required Node ColoringCanvas { get; set; }
    public required Node ColoringBackgroundCanvas { get; set; }

    /// <summary>Leads a beginner to the printer, as soon as there is something to print.</summary>
    public required BeginnerHand PrintHand { get; set; }

    [NamesLocation] public string BackLocation { get; set; } = "PixelBrowser";

    public override string Parent => BackLocation;
    public override IReadOnlyList<string> SoundBundles => [.. base.SoundBundles, "audio/lab"];
    public override string CreativeId => _page?.Id ?? "";
    public ISurfaceManager? SurfaceManager => Surface;

    protected override bool HasPicture => Surface.IsWorthKeeping || Surface.Coloring.PixelData is { HasColor: true };

    public void SetPixelData(PixelPage page)
    {
        _page = page;
        Surface.SetPixelPage(page);
    }

    /// <param name="sourceImage">the page that the piece was made from</param>
    public void SetPixelData(ArtWorkSaveInfo artwork, Texture? sourceImage) =>
        Surface.SetPixelPage(artwork.Thumb?.Texture, sourceImage);

    public void SetColoringSavePageId(string id, bool needsLoad) => Surface.SetColoringSavePageId(id, needsLoad);
    public void SetBackLocation([NamesLocation] string location) => BackLocation = location;

    public void ActivatePixelPrinter()
    {
        if (_transitioning || Surface.Coloring.PixelData is not { } grid)
            return;
        // The hand would point at a page and a tool box that are not there.
        StopOnboardingPrompt(ColoringOnboardingStep.Draw, forceStop: true);
        StopOnboardingPrompt(ColoringOnboardingStep.OpenToolbox, forceStop: true);
        Surface.DisableColoringSurface();
        Surface.DisablePinch();
        Surface.KeepPiece();
        ShowTable(false);
        Surface.ResetZoom();
        Surface.ResetPan();
        Printer.KillTweens();
        Printer.Activate(grid);
    }

    public void DeactivatePixelPrinter()
    {
        if (!Printer.PrintingFinished || _transitioning)
            return;
        Printer.Deactivate();
        Surface.EnableColoringSurface(exclusive: true);
        Surface.EnablePinch();
        ShowTable(true);
    }

    /// <summary>Takes the finished figure out into the world.</summary>
    public void ExitColoring()
    {
        _transitioning = true;
        Printer.KillTweens();
        Surface.EnableColoringSurface(exclusive: true);
        Surface.Node.IsSwitchedOn = ColoringCanvas.IsSwitchedOn = true;
        Surface.Coloring.Node.IsSwitchedOn = false;
        // It goes there, wherever the child has set out.
        if (BackLocationOverride.Length == 0)
            BackLocationOverride = "World";
        // The printer there stands beside the sign of the pixel pages.
        WorldEnvironment.ForgetStation();
        WorldEnvironment.S_ReturnActivity = PetActivityType.Pixel;
        LeaveBack();
    }

    public override void Terminate()
    {
        Surface.CleanUp();
        base.Terminate();
    }

    protected override void Enter()
    {
        LayTable();
        Surface.Initialize();
        Surface.Deserialize(_ => ShowHud());
        StartOnboardingDelayPrompt(10, ColoringOnboardingStep.Draw);
    }

    protected override void Update() => PrintHand.Waits = !HasPicture;

    protected override void Exit(bool back)
    {
        _transitioning = true;
        Surface.DeactivateInputs();
        if (_page != null && PageType == ColoringType.Coloring)
            PointLibraryTo(_page.Id, Managers.ArtOrganizer.GetBookId(_page.Id));
        Run(Leave(KeepPiece));
        PutToolsAway();
    }

    protected override void SumUp()
    {
        if (Surface.IsWorthKeeping)
            KeepIdForOthers(Surface.PieceId);
        SumUpPicture("PixelColoring", _page?.Id);
    }

    private void KeepPiece(Action done)
    {
        if (Surface.IsChanged)
            Surface.Serialize(_ => done());
        else
            done();
    }

    private void ShowTable(bool isShown) =>
        PrintButton.IsSwitchedOn = Surface.Node.IsSwitchedOn = ColoringCanvas.IsSwitchedOn =
            ColoringBackgroundCanvas.IsSwitchedOn = isShown;
}
