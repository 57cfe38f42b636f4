/*
 * Builds a shelf with one stand for each created piece that has a picture, adds six empty ones,
 * and listens for drags and taps. InitializeAsync runs LoadPixelObjects, where Display gets a
 * stand from AddStand and puts a figure on it. The sliding part shares the list of stands: it asks
 * NearestTo whether another stand has come to the middle, and keeps the shelf within DragEdges.
 * Those edges depend on the number of stands, so they are set at the end of the load.
 */
using Pelmora.Activities;
using Pelmora.Activities.Lab;

namespace Pelmora.Creations.Pixels;

/// <summary>All figures that the child has made, the latest in the middle, on a shelf of turntables with room for more.</summary>
public sealed partial class PixelGalleryLocation : ActivityLocation
{
    private const int SpareStands = 6;

    private readonly List<PixelDisplayStand> _stands = [];
    private readonly List<PixelArt> _pixelObjects = [];
    private string _sound = "";

    public required Template DisplayStandPrefab { get; set; }
    public required Template PixelArtPrefab { get; set; }
    public required Node Stands { get; set; }
    public required Canvas BGCanvas { get; set; }

    /// <summary>The stands take them in turn.</summary>
    public required IReadOnlyList<Color> StandColors { get; set; }
    public float PixelObjectScale { get; set; } = 0.001f;
    public float StandSpacing { get; set; } = 3.7f;

    /// <summary>By how much each stand widens what can be dragged.</summary>
    public float SizePerStand { get; set; } = 5;
    public int LayersPerShelf { get; set; } = 10;

    public int StandsWithPiece { get; private set; }

    public override IReadOnlyList<string> SoundBundles => ["audio/lab", DrawingContent.Sounds];

    public override void Terminate()
    {
        Unload();
        base.Terminate();
    }

    public void Unload() => UnloadPixelObjects();

    /// <summary>
    /// The stands and StandsWithPiece stay as they are. Emptying the list is what lets
    /// LoadPixelObjects run again.
    /// </summary>
    public void UnloadPixelObjects()
    {
        _pixelObjects.ForEach(piece => piece.Node.Destroy());
        _pixelObjects.Clear();
    }

    /// <summary>
    /// Only for when _pixelObjects is empty. Otherwise that list would still name figures, and
    /// LoadPixelObjects would give up at once and leave the shelf bare.
    /// </summary>
    public void UnloadStands()
    {
        _stands.ForEach(stand => stand.Node.Destroy());
        _stands.Clear();
        StandsWithPiece = 0;
    }

    public IEnumerator<Step> LoadPixelObjects()
    {
        if (_pixelObjects.Count > 0)
            yield break;
        var pages = new List<Texture>();
        foreach (var page in Managers.ArtOrganizer.GetPixelPages())
            yield return Step.Through(PixelPageImages.Load(page, pages.Add));

        // Out of sight while it is filled.
        var start = Shelf.LocalPosition;
        Shelf.LocalPosition = start with { X = 100 };
        UnloadStands();
        foreach (var piece in Managers.ArtOrganizer.GetCreatedPixelPages())
        {
            // A piece without a picture gets no stand. When no page matches, the stand is given
            // null for its page.
            if (piece.Thumb?.Texture is { } picture)
                Display(piece, picture, pages.Find(page => PixelBuilder.DoesMatchOriginalArt(picture, page)));
        }

        for (var i = 0; i < SpareStands; i++)
            AddStand(hasPixelObject: false);
        BGCanvas.Order = -(_stands.Count * LayersPerShelf) - 51;
        yield return Step.EndOfFrame;

        Shelf.LocalPosition = start;
        // The shelf must be back in its place by now, since NearestTo compares positions in the
        // world.
        InviteToMiddle();
        // Only stands with a piece count. Four pieces lie at 0, 3.7, -3.7 and 7.4, and the reach
        // is 3.7 * 4 / 2 = 7.4, so the outermost can just come to the middle. With no piece the
        // shelf still gives 1.85 each way.
        var reach = StandSpacing * Math.Max(_stands.Count - SpareStands, 1) / 2;
        DragEdges = (Shelf.Position.X - reach, Shelf.Position.X + reach);
    }

    /// <summary>Stands take turns right and left of the first one, and every other pair is lower and nearer.</summary>
    public PixelDisplayStand AddStand(bool hasPixelObject)
    {
        // The count before adding is the number of the new stand: 0, 1, 2, 3, 4 go to the places
        // 0, 1, -1, 2, -2.
        var (number, pair) = (_stands.Count, (_stands.Count + 1) / 2);
        var place = number % 2 == 1 ? pair : -pair;
        var stand = DisplayStandPrefab.Spawn<PixelDisplayStand>(Stands);
        stand.Pedestal.Color = StandColors[number % StandColors.Count];
        stand.Node.LocalPosition =
            new Vector3(StandSpacing * place, 0, 0) + new Vector3(0, -2, -1) * (pair % 2);
        // All show their faces at first, and later turn their thin sides one after the other.
        stand.DisplayTransform.LocalRotation *= Angles.Turn(0, 30 * place, 0);
        _stands.Add(stand);
        if (hasPixelObject)
            StandsWithPiece++;
        // Ten stands make it 5 * (10 + 6) = 80 wide.
        StandCollider.Size = StandCollider.Size with { X = SizePerStand * (_stands.Count + SpareStands) };
        return stand;
    }

    protected override IEnumerator<Step> InitializeAsync()
    {
        Managers.NotificationManager.ScheduleArtActivityReminderNotification();
        Listen(Managers.InputManager.Drags, this);
        Listen(Managers.InputManager.Taps, position => NearestTo(XAtShelf(position)).Hop());
        yield return Step.Through(LoadPixelObjects());
        yield return Step.Through(LoadContent());
        _sound = Managers.SoundManager.PlaySound("Coloring_Pixel_Display");
    }

    protected override void Enter()
    {
        Entered();
        if (StandsWithPiece == 0)
            this.PlayOwnSound("PixelGallery_Empty");
    }

    protected override void Exit(bool back)
    {
        Managers.SoundManager.StopSound(_sound);
        Exited();
    }

    /// <summary>
    /// The first of two equally near stands wins. Without stands the result is null in spite of its
    /// type; a finished load leaves at least the spare ones.
    /// </summary>
    private PixelDisplayStand NearestTo(float x)
    {
        PixelDisplayStand? nearest = null;
        foreach (var stand in _stands)
        {
            if (nearest == null || MathF.Abs(stand.Node.Position.X - x) < MathF.Abs(nearest.Node.Position.X - x))
                nearest = stand;
        }

        return nearest!;
    }

    private void InviteToMiddle()
    {
        var middle = NearestTo(0);
        _stands.ForEach(stand => stand.Invite(stand == middle));
    }

    private void Display(ArtWorkSaveInfo piece, Texture picture, Texture? page)
    {
        var stand = AddStand(hasPixelObject: true);
        stand.SetPixelOriginalArt(page);
        stand.SetPixelArt(piece);
        // Hangs below DisplayTransform, so that it turns with its stand.
        var figure = PixelArtPrefab.Spawn<PixelArt>(stand.DisplayTransform);
        figure.Show(picture);
        (figure.Node.LocalPosition, figure.Node.LocalScale) = (Vector3.Zero, new(PixelObjectScale));
        _pixelObjects.Add(figure);
    }
}
