using Pelmora.Engine.Files;

namespace Pelmora.Drawing.Pixels;

/// <summary>
/// The canvas for pages of squares. A piece is saved as a picture with one pixel for each of them, and then stands in the world.
/// </summary>
public sealed class PixelSurfaceManager : ViewedSurface, ISurfaceManager
{
    /// <summary>Only the latest pieces stand in the world.</summary>
    public const int MostInWorld = 15;

    private bool _isListedMeanwhile;
    private string[] _inWorldBefore = [];
    private bool _isPrinted;
    private bool _wasThereBefore;

    public required PixelColoringSurface Coloring { get; set; }

    public Node SurfaceRectTransform => Node;

    Camera? ISurfaceManager.CameraCapture => null;
    EffectSurface? ISurfaceManager.EffectSurface => null;
    StickerSurface? ISurfaceManager.StickerSurface => null;
    IColoringSurface? ISurfaceManager.ColoringSurface => Coloring;
    ColoringPageLinesSurface? ISurfaceManager.LineSurface => null;

    /// <summary>The id under which the piece is saved.</summary>
    public string PieceId => ColoringSavePageId;

    /// <summary>The child has done more than to look at the page.</summary>
    public bool IsChanged { get; private set; }

    /// <summary>
    /// False for a page that the child has only looked at, or has rubbed out again: it would push real figures out of the street.
    /// A figure from an earlier visit stays, whatever becomes of it, and so does one that was seen to be printed.
    /// </summary>
    public bool IsWorthKeeping =>
        _isPrinted || IsChanged && (_wasThereBefore || Coloring.PixelData is { HasColor: true });

    private static List<string> InWorld => Managers.SaveManager.WorldSave.PixelArtSaves;

    protected override bool IsAtWork => Coloring.IsColoring;
    protected override bool IsLoadedWhole => Coloring.PixelData != null;

    public void Initialize()
    {
        Coloring.Initialize(this);
        Managers.Game.RegisterSurfaceManager(this);
        Node.UseBox().Size = new(GetBaseAspectRatio() * SurfaceBaseHeight, SurfaceBaseHeight);
        FrameCameras();
        Coloring.SurfaceSetup();
        Coloring.Changed += HandleChange;
        Open([Coloring.SurfaceInputHandler]);
        Listen(App.Current.Get<Screen>().Resized, FrameCamerasAnew);
        Listen(SignalType.SelectColoringTool, HandleToolChanged);
        Listen(SignalType.RefreshColoringPage, UndoManager.Clear);
    }

    public void CleanUp()
    {
        Close();
        Coloring.Changed -= HandleChange;
        Coloring.Terminate();
        Managers.Game.RemoveSurfaceManager();
    }

    public bool IsPointValid(Vector2 point) => true;
    public void EnableColoringSurface(bool exclusive) => Coloring.Activate();
    public void EnableStickerSurface(bool exclusive) { }
    public void DisableColoringSurface() => Coloring.Deactivate();
    public void DisableInputs() => Coloring.Deactivate();
    public void DisableSurfaces() => Coloring.Deactivate();

    public FrameTask StartCanvasTask(IEnumerator<Step> task)
    {
        Node.IsSwitchedOn = true;
        return Run(task);
    }

    /// <summary>Begins a new piece. Without its picture the canvas stays empty.</summary>
    public void SetPixelPage(PixelPage page)
    {
        SetColoringSavePageId(ColoringSerialization.GenerateCreatedPixelId(), false);
        Run(PixelPageImages.Load(page, image => Coloring.SetData(new(image))));
    }

    /// <summary>
    /// Goes on with a saved piece. Unless it and the page that it was made from are there and fit, the canvas stays empty.
    /// </summary>
    public void SetPixelPage(Texture? image, Texture? sourceImage)
    {
        if (image == null || sourceImage == null || (image.Width, image.Height) != (sourceImage.Width, sourceImage.Height))
            return;
        _wasThereBefore = true;
        var grid = new PixelImageData(sourceImage);
        grid.SetColors(image);
        Coloring.SetData(grid);
    }

    /// <summary>A saved piece comes back by its picture, so a wish to load it by its id always fails.</summary>
    public void Deserialize(Action<bool>? finished = null) => finished?.Invoke(!NeedsDeserialization);

    public void CaptureThumbnail(string path, bool asPng)
    {
        if (Coloring.PixelData is { } grid)
            ImageCapturer.WritePNG(grid.Image, path);
    }

    /// <summary>For when the canvas is put away while the visit goes on.</summary>
    public void KeepPiece()
    {
        _isPrinted = IsChanged = true;
        SaveMeanwhile();
    }

    public static void DeleteColoringSave(string coloringSaveId) => ColoringSerialization.DeleteColoringSaveFiles(coloringSaveId);

    protected override void Write(string id, Action<bool> finished, bool asPng)
    {
        if (!IsWorthKeeping)
        {
            Forget(id);
            finished(true);
            return;
        }

        ColoringSerialization.Serialize(this, id, (success, file, thumbnail) =>
        {
            if (SafeFile.Exists(file) && Managers.ArtOrganizer.AddToArtWorkSaveHistory(id, file, thumbnail) is { } piece)
                SendToWorld(piece);
            finished(success);
        }, doSaveAsPNG: false);
    }

    protected override Task<bool> WriteMeanwhile(string id)
    {
        if (Coloring.PixelData is not { } grid)
            return Task.FromResult(true);
        if (!IsWorthKeeping)
        {
            Forget(id);
            return Task.FromResult(true);
        }

        var writing = ColoringSerialization.SerializeMeanwhile(this, id,
            Texture.FromPixels(grid.Width, grid.Height, grid.Image.GetPixels()));
        // It is to stand in the street even if the game ends before the child leaves.
        if (!InWorld.Contains(id))
        {
            _inWorldBefore = [.. InWorld];
            ListForWorld(id);
            _isListedMeanwhile = true;
        }

        return writing;
    }

    private void HandleChange()
    {
        IsChanged = true;
        NoteChange();
    }

    /// <summary>Takes back what was kept while the page still had colours.</summary>
    private void Forget(string id)
    {
        if (!_isListedMeanwhile)
            return;
        DeleteColoringSave(id);
        // The figure that had to make room for it comes back.
        InWorld.Clear();
        InWorld.AddRange(_inWorldBefore);
        _isListedMeanwhile = false;
        Managers.SaveManager.SaveWorldData();
    }

    private void SendToWorld(ArtWorkSaveInfo piece)
    {
        Managers.ArtOrganizer.SetWorldPixelArtSelection(piece);
        if (!_isListedMeanwhile)
            ListForWorld(piece.PageId);
    }

    private static void ListForWorld(string id)
    {
        InWorld.Add(id);
        // A piece that is only saved once more pushes no other out of the street.
        while (InWorld.Count > MostInWorld)
            InWorld.RemoveAt(Math.Max(InWorld.FindIndex(piece => InWorld.IndexOf(piece) != InWorld.LastIndexOf(piece)), 0));
        Managers.SaveManager.SaveWorldData();
    }

    private void HandleToolChanged(ToolType tool) => Coloring.Activate();
}
