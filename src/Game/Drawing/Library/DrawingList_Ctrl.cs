namespace Pelmora.Drawing.Library;

/// <summary>The base of the two lists of drawings: a strip of tiles, the first of which begins a new one.</summary>
public abstract class DrawingList_Ctrl : DialogController
{
    private const float SlideWay = 1200;
    private const string NewDrawing = "0";
    private const float BesideRowWay = 300;

    private readonly OrderedDictionary<string, Tile> _tiles = [];
    private float _fittedWidth;
    private float _start;

    /// <summary>Holds the tiles, and is as wide as they need.</summary>
    public required Node ScrollContainer { get; set; }
    public required ScrollView Scroll { get; set; }
    public Image? Background { get; set; }

    /// <summary>What hangs to the left and to the right of all drawings, which would hide it halfway if it stayed.</summary>
    public IReadOnlyList<Node> BesideRow { get; set; } = [];

    /// <summary>From one tile to the next.</summary>
    public float Spacing { get; set; } = 720;

    /// <summary>The template of a tile.</summary>
    protected abstract string ModuleName { get; }

    private IEnumerable<DrawingPage_Module> Pages => _tiles.Values.Select(tile => tile.Page).OfType<DrawingPage_Module>();

    /// <summary>The drawings to list.</summary>
    protected abstract ArtWorkSaveInfo[] GetArt();

    /// <summary>The child has thrown a drawing away, and its tile is about to go.</summary>
    protected abstract void BeginDelete(string pageId);

    /// <summary>The other tiles have closed the gap.</summary>
    protected virtual void EndDelete() { }

    public virtual void SelectCancel() => Managers.LocationManager.GoTo("World");

    protected override void OnInitialize()
    {
        LoadPages();
        Background?.Color = Color.White.WithAlpha(0);
        foreach (var page in Pages)
            page.Container.Box?.Place -= new Vector2(0, SlideWay);
        Listen(SignalType.DeleteColoringPage, HandleDelete);
    }

    protected override void OnEnter()
    {
        Cover(Background?.Node, 1, 0.3f, ease: EaseType.EaseOutQuart);
        var set = Tween.CreateSet("sliiiide");
        foreach (var (i, page) in Pages.Index())
        {
            var track = set.AddTrack(i);
            track.AddWait(i * 0.15f);
            track.AddUIMoveBy(page.Container, new(0, SlideWay), 0.5f, EaseType.EaseOutBack);
        }

        set.SetDelay(0.2f);
        set.Play();
        Entered();
    }

    protected override void OnExit()
    {
        Tween.Kill("sliiiide");
        var set = Tween.CreateSet("sliiiide out", Exited);
        foreach (var (i, page) in Pages.Index())
            set.AddTrack(i).AddUIMoveBy(page.Container, new(0, -SlideWay), 0.4f, EaseType.EaseOutBack);
        set.Play();
    }

    protected override void Update()
    {
        if (Scroll.Node.UseBox().Size.X != _fittedWidth)
        {
            // Tiles that are closing a gap go to their new places at once.
            Tween.Kill("woohoo");
            EndDelete();
            LayOut();
        }

        ShowTilesInView();
    }

    private void LoadPages()
    {
        _tiles.Add(NewDrawing, new(null));
        foreach (var art in GetArt())
        {
            if (!_tiles.TryAdd(art.PageId, new(art)))
                Log.Warning($"Attempting to load a duplicate freedraw page: {art}");
        }

        LayOut();
    }

    private void LayOut()
    {
        FitCord();
        foreach (var (i, tile) in _tiles.Values.Index())
            tile.Page?.Node.UseBox().Place = PlaceOf(i);
        ShowTilesInView();
    }

    private void FitCord()
    {
        _fittedWidth = Scroll.Node.UseBox().Size.X;
        // A few of them hang in the middle of the cord.
        _start = Math.Max(0, (_fittedWidth - Spacing * _tiles.Count) / 2);
        var view = Managers.DialogManager.GetCanvasType("Standard")?.Size ?? default;
        var width = Managers.Game.ScreenType == ScreenAspectType.X ? view.Y * 1.778f : view.X;
        ScrollContainer.Box?.Size = new(Math.Max(width, Spacing * _tiles.Count + 120), 700);
        if (BesideRow is [var left, var right])
        {
            left.UseBox().Place = new(_start - BesideRowWay, 0);
            right.UseBox().Place = new(_start + Spacing * _tiles.Count + BesideRowWay, 0);
        }
    }

    private Vector2 PlaceOf(int tile) => new(_start + Spacing * tile, 0);

    /// <summary>
    /// A childhood has thousands of drawings, so a tile is made when it comes into view, and its picture unpacked.
    /// </summary>
    private void ShowTilesInView()
    {
        var scrolled = ScrollContainer.UseBox().Place.X;
        for (var i = 0; i < _tiles.Count; i++)
        {
            var tile = _tiles.GetAt(i).Value;
            var left = scrolled + (tile.Page?.Node.UseBox().Place ?? PlaceOf(i)).X;
            var isInView = left > -2 * Spacing && left < _fittedWidth + Spacing;
            if (isInView && tile.Page == null && AddModule<DrawingPage_Module>(ModuleName, ScrollContainer) is { } page)
            {
                page.SetData(tile.Art);
                page.Node.UseBox().Place = PlaceOf(i);
                tile.Page = page;
            }

            tile.Page?.Node.IsSwitchedOn = isInView;
        }
    }

    private void HandleDelete(string pageId, ColoringType type)
    {
        Log.Message($"[TEST] Delete Page: {pageId} of type {type}");
        if (!_tiles.TryGetValue(pageId, out var tile) || tile.Page is not { } page)
        {
            Log.Warning($"WARNING: Attempting to delete a page that does not exist: {pageId}", isRoutine: true);
            return;
        }

        BeginDelete(pageId);
        SlideUp(page.Node, 750, 0.3f, ease: EaseType.EaseInQuad);
        FadeContents(page.Node, 0, 0.3f, () => page.Node.IsSwitchedOn = false, ease: EaseType.EaseInQuad);
        SlideContentsOver(0.1f, pageId);
    }

    private void SlideContentsOver(float delay, string removeId)
    {
        _tiles.Remove(removeId);
        FitCord();
        Tween.Kill("woohoo");
        var set = Tween.CreateSet("woohoo", EndDelete);
        foreach (var (i, tile) in _tiles.Values.Index().Where(tile => tile.Item.Page != null))
            set.AddTrack(set.TrackCount).AddUIMoveTo(tile.Page!.Node, PlaceOf(i), 0.5f, EaseType.EaseInOutQuad);
        set.AddTrack(set.TrackCount).AddWait(0);
        set.SetDelay(delay);
        set.Play();
    }

    private sealed class Tile(ArtWorkSaveInfo? art)
    {
        /// <summary>None on the sheet for a new drawing.</summary>
        public ArtWorkSaveInfo? Art => art;

        /// <summary>None until it has been in view.</summary>
        public DrawingPage_Module? Page { get; set; }
    }
}

/// <summary>The child's free drawings.</summary>
public class FreeDrawOptions_Ctrl : DrawingList_Ctrl
{
    protected override string ModuleName => "FreeDraw_Module";
    protected override ArtWorkSaveInfo[] GetArt() => Managers.ArtOrganizer.GetFreeDrawPages();

    protected override void BeginDelete(string pageId) => Managers.ArtOrganizer.RemoveFromArtWorkSaveHistory(
        pageId, Managers.ArtOrganizer.GetPage(pageId) == null
            ? ColoringType.FreeDraw
            : ColoringType.Coloring, removeFromDisk: true);
}

/// <summary>The child's drawings with glowing paint.</summary>
public sealed class FreeDrawGlowOptions_Ctrl : DrawingList_Ctrl
{
    private string? _removeId;

    protected override string ModuleName => "FreeDrawGlow_Module";
    protected override ArtWorkSaveInfo[] GetArt() => Managers.ArtOrganizer.GetFreeDrawGlowPages();

    protected override void BeginDelete(string pageId)
    {
        EndDelete();
        _removeId = pageId;
    }

    protected override void EndDelete()
    {
        if (_removeId != null)
            Managers.ArtOrganizer.RemoveFromArtWorkSaveHistory(_removeId, ColoringType.FreeDrawGlow, removeFromDisk: true);
        _removeId = null;
    }

    // A child may leave before the tiles have come to rest.
    protected override void OnTerminate() => EndDelete();
}
