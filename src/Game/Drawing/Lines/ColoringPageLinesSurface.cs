using Pelmora.Engine.Files;

namespace Pelmora.Drawing.Lines;

/// <summary>Shows the line art of a colouring page, and knows the regions between the lines.</summary>
public sealed class ColoringPageLinesSurface : BaseSurface
{
    private const int RegionsWidth = 1600;
    private const int RegionsHeight = 1200;

    private readonly List<Node> _currentLinesObjects = [];
    private FrameTask[] _loadTasks = [];

    /// <summary>Holds what is made of the templates below.</summary>
    public Node? LinesParent { get; set; }

    /// <summary>Shows a page that is a picture.</summary>
    public required Template LinesImagePlaceholderTemplate { get; set; }

    /// <summary>Shows a page that is a mesh.</summary>
    public Template? LinesVectorPlaceholderTemplate { get; set; }

    // These take the place of the two above on a page for glowing paint. A mesh shines over a dark copy of itself.
    public Template? GlowLinesImagePlaceholderTemplate { get; set; }
    public Template? GlowLinesDarkVectorPlaceholderTemplate { get; set; }
    public Template? GlowLinesVectorPlaceholderTemplate { get; set; }

    /// <summary>Shows regions that are a mesh to the camera below, and to nobody else.</summary>
    public Template? RegionsVectorPlaceholderTemplate { get; set; }
    public Camera? RegionSelectionCamera { get; set; }

    /// <summary>Pages are shown for glowing paint, from the next one on.</summary>
    public bool IsGlow { get; set; }

    /// <summary>Each region in a flat colour of its own; none on pages without regions.</summary>
    public Texture? RegionsTexture { get; private set; }

    /// <summary>
    /// The regions were only found between the lines of a page that the child has made. A bucket keeps to them, a brush need not.
    /// </summary>
    public bool AreRegionsFound { get; private set; }
    public ColoringLinesData LinesData { get; private set; } = new();

    /// <summary>How many pictures or meshes show the lines.</summary>
    public int CurrentLinesObjectsCount => _currentLinesObjects.Count;

    public override void Terminate() => RemoveColoringPage();

    /// <summary>Shows another page as soon as it is loaded.</summary>
    public void SetColoringPage(ColoringLinesData page) => ChangePage(page);

    public void StopLoadTasks() => Array.ForEach(_loadTasks, task => task.Stop());

    public void RemoveColoringPage()
    {
        StopLoadTasks();
        _currentLinesObjects.ForEach(node => node.Destroy());
        _currentLinesObjects.Clear();
        if (!LinesData.IsUserCreated)
            Unload(LinesData.ColoringLinesAsset, LinesData.IsVector);
        Unload(LinesData.ColoringRegionsAsset, LinesData.RegionsIsVector);
        LinesData = new() { LinesType = ColoringType.Coloring };
        (RegionsTexture, AreRegionsFound) = (null, false);
    }

    public IEnumerator<Step> Serialize(ColoringSaveData artwork)
    {
        artwork.LinesData = LinesData;
        yield return Step.NextFrame;
    }

    public IEnumerator<Step> Deserialize(ColoringSaveData artwork)
    {
        yield return Step.After(ChangePage(artwork.LinesData));
    }

    private FrameTask ChangePage(ColoringLinesData page)
    {
        RemoveColoringPage();
        // The names stay even when nothing is found for them, so that saving does not forget the page.
        LinesData = page;
        var lines = Run(page.IsVector ? LoadVectorLines(page) : LoadImageLines(page));
        var regions = Run(page.RegionsIsVector ? LoadVectorRegions(page) : LoadImageRegions(page));
        var whole = Run(TellWhenLoaded(lines, regions));
        // Stopped last, the one that waits for the others would go on.
        _loadTasks = [whole, lines, regions];
        return whole;
    }

    private static IEnumerator<Step> TellWhenLoaded(FrameTask lines, FrameTask regions)
    {
        yield return Step.AfterAll(lines, regions);
        Signal.Send(SignalType.ColoringLinesLoaded);
    }

    private IEnumerator<Step> LoadImageLines(ColoringLinesData page)
    {
        Texture? texture = null;
        var madePages = ColoringSerialization.PageFolderOf(page.LinesType);
        page.IsUserCreated = page.ColoringLinesAsset.Contains(Path.GetFileName(madePages), StringComparison.Ordinal);
        if (page.IsUserCreated)
            texture = ReadUserCreatedPage(page, madePages);
        else
            yield return Step.Through(LoadAsset<Texture>(page.ColoringLinesAsset, found => texture = found));
        if (texture == null)
            yield break;
        if (page is { IsUserCreated: true, ColoringRegionsAsset: "" })
            (RegionsTexture, AreRegionsFound) = (PaperRegions.Draw(texture), true);
        Show(IsGlow ? GlowLinesImagePlaceholderTemplate ?? LinesImagePlaceholderTemplate : LinesImagePlaceholderTemplate)
            .Get<InkImage>().Texture = texture;
    }

    private IEnumerator<Step> LoadVectorLines(ColoringLinesData page)
    {
        Mesh? mesh = null;
        yield return Step.Through(LoadAsset<Mesh>(page.ColoringLinesAsset, found => mesh = found));
        if (mesh == null)
            yield break;
        (page.IsUserCreated, page.LinesType) = (false, ColoringType.Coloring);
        Template?[] templates = IsGlow
            ? [GlowLinesDarkVectorPlaceholderTemplate, GlowLinesVectorPlaceholderTemplate ?? LinesVectorPlaceholderTemplate]
            : [LinesVectorPlaceholderTemplate];
        foreach (var template in templates.OfType<Template>())
            Show(template).Get<Model>().Mesh = mesh;
    }

    private IEnumerator<Step> LoadImageRegions(ColoringLinesData page)
    {
        if (page.ColoringRegionsAsset.Length == 0)
            yield break;
        Log.Warning("LoadRegionsImage - clearing regionsTexture", isRoutine: true);
        yield return Step.Through(LoadAsset<Texture>(page.ColoringRegionsAsset, found => RegionsTexture = found));
        Log.Warning($"LoadRegionsImage - loaded regionsTexture, {RegionsTexture != null}.", isRoutine: true);
        if (RegionsTexture != null)
            Signal.Send(SignalType.ColoringLinesLoaded);
    }

    private IEnumerator<Step> LoadVectorRegions(ColoringLinesData page)
    {
        Mesh? mesh = null;
        yield return Step.Through(LoadAsset<Mesh>(page.ColoringRegionsAsset, found => mesh = found));
        if (mesh == null || RegionSelectionCamera == null || RegionsVectorPlaceholderTemplate == null)
            yield break;
        var shown = RegionsVectorPlaceholderTemplate.Spawn(LinesParent ?? Node);
        shown.Get<Model>().Mesh = mesh;
        RegionsTexture = ImageCapturer.CaptureImage(RegionSelectionCamera, RegionsWidth, RegionsHeight, isSmooth: false);
        shown.Destroy();
    }

    private Node Show(Template template)
    {
        var node = template.Spawn(LinesParent ?? Node);
        _currentLinesObjects.Add(node);
        return node;
    }

    private static IEnumerator<Step> LoadAsset<T>(string name, Action<T?> found) where T : class, IAsset<T>
    {
        if (name.Length > 0)
            yield return Step.Through(Managers.AssetBundleHelperManager.LoadAssetAsyncFromMap(name, false, found));
    }

    private static void Unload(string name, bool isVector)
    {
        if (name.Length == 0)
            return;
        if (isVector)
            Managers.AssetBundleHelperManager.UnloadAssetFromMap<Mesh>(name);
        else
            Managers.AssetBundleHelperManager.UnloadAssetFromMap<Texture>(name);
    }

    /// <summary>The name may be a whole path of another computer; only the folder and the file in it count.</summary>
    private static Texture? ReadUserCreatedPage(ColoringLinesData page, string folder)
    {
        var file = page.ColoringLinesAsset[(page.ColoringLinesAsset.LastIndexOfAny(['/', '\\']) + 1)..];
        page.ColoringLinesAsset = $"{Path.GetFileName(folder)}/{file}";
        try
        {
            var picture = SafeFile.Peek(
                SafeFile.PathOf(folder, file),
                bytes => Texture.Decode(bytes) ?? throw new InvalidDataException("it is no whole picture"));
            return picture == null ? null : PaperCutter.KeepInk(picture);
        }
        catch (InvalidDataException exception)
        {
            Log.Warning($"{page.ColoringLinesAsset}: the page cannot be shown: {exception.Message}");
            return null;
        }
    }
}
