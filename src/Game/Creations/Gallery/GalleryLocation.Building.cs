namespace Pelmora.Creations.Gallery;

// The room, as long as the works need it.
public sealed partial class GalleryLocation
{
    private const float SegmentSize = 6;
    private const float FloorDepth = 4.8f;
    private const float NewArtHeight = 2.62f;

    /// <summary>Alone in an empty museum, the frame is as large as a masterpiece.</summary>
    private const float FirstFrameScale = 0.43f;
    private const float CameraBoundsDepth = 11.5f;
    private const int SegmentsPerVisitor = 2;
    private const int MostVisitors = 4;

    /// <summary>How many walls to each side of the camera are awake: more than the widest window shows.</summary>
    private const int WallsAround = 3;

    private readonly List<GallerySegment> _instantiatedSegments = [];
    private int _artPointer;
    private int _nearestWall = -1;

    /// <summary>The walls, which take turns.</summary>
    public required IReadOnlyList<Template> Segments { get; set; }

    /// <summary>Where the casts stand.</summary>
    public required Template MoldsSegment { get; set; }
    public required Touchable NewArtFrame { get; set; }

    /// <summary>The parts of it, from back to front.</summary>
    public IReadOnlyList<Drawable> NewArtFrameSprites { get; set; } = [];
    public required Node SegmentContainer { get; set; }
    public required Node RightCap { get; set; }
    public required BoxCollider Bounds { get; set; }

    /// <summary>No wall is added once this many works hang.</summary>
    public int MaxArtWorks { get; set; } = 500;

    /// <summary>Where the pets walk.</summary>
    public required Floor Surface { get; set; }

    /// <summary>One unit square, and stretched to the size of the room.</summary>
    public required Node SurfaceMesh { get; set; }
    public required Node RightCameraBounds { get; set; }

    /// <summary>
    /// Puts the empty frame where the next picture would hang; in an empty museum that is in the middle of the first view.
    /// </summary>
    public void ShowNewArtFrame(Node target, int spriteOrder)
    {
        var frame = NewArtFrame.Node;
        if (ArtworkCount > 0)
            (frame.Position, frame.Rotation, frame.WorldScale) = (target.Position, target.Rotation, target.WorldScale);
        else
            (frame.Position, frame.WorldScale) =
                (new(App.Current.Get<Screen>().Aspect > 2 ? 1 : 0, NewArtHeight, target.Position.Z), new(FirstFrameScale));
        for (var i = 0; i < NewArtFrameSprites.Count; i++)
            NewArtFrameSprites[i].Order = spriteOrder + i;
        frame.IsSwitchedOn = true;
    }

    /// <summary>Hundreds of walls would cost time in each frame, though only two or three are ever in view.</summary>
    protected override void Update()
    {
        var nearest = (int)MathF.Round(Env.EnvCam.Node.Position.X / SegmentSize);
        if (nearest == _nearestWall)
            return;
        _nearestWall = nearest;
        foreach (var (i, segment) in _instantiatedSegments.Index())
        {
            segment.Node.IsSwitchedOn = Math.Abs(i - nearest) <= WallsAround;
            if (segment.Node.IsSwitchedOn)
                segment.ShowPictures();
        }
    }

    private void BuildGallery()
    {
        (_artPointer, _nearestWall) = (0, -1);
        foreach (var segment in _instantiatedSegments)
            segment.Node.Destroy();
        _instantiatedSegments.Clear();
        NewArtFrame.Node.IsSwitchedOn = false;

        var newArt = new ArtWorkSaveInfo("", 0, null, ArtType.NewArtButton);
        if (MoldsCount == 0)
            _orderedArt.Add(newArt);
        else if (ArtworkCount == 0)
            AddSegment();
        while (_artPointer < _orderedArt.Count && _artPointer < MaxArtWorks)
            AddSegment();
        if (MoldsCount > 0)
        {
            AddMoldSegment();
            _artPointer = _orderedArt.Count;
            _orderedArt.Add(newArt);
        }

        AddSegment();
        FitRoom(SegmentSize * _instantiatedSegments.Count);
        InviteVisitors();
        Update();
    }

    private void AddSegment()
    {
        var segment = Add(Segments[_instantiatedSegments.Count % Segments.Count]);
        segment.InitializeSegment(this, _artPointer, castsOnly: false);
        _artPointer += segment.WallArtCount;
    }

    private void AddMoldSegment() => Add(MoldsSegment).InitializeSegment(this, 0, castsOnly: true);

    private GallerySegment Add(Template template)
    {
        var segment = template.Spawn<GallerySegment>(SegmentContainer, new(SegmentSize * _instantiatedSegments.Count, 0, 0));
        _instantiatedSegments.Add(segment);
        return segment;
    }

    private void FitRoom(float length)
    {
        RightCap.Position = new(length, 0, 0);
        (Bounds.Size, Bounds.Center) = (new(length, 6, 4), new(length / 2, 2.5f, 0));
        (SurfaceMesh.LocalScale, SurfaceMesh.LocalPosition) = (new(length, FloorDepth, 1), new(length / 2, 0, 0));
        Surface.Rebuild();
        RightCameraBounds.Position = new(length, 0, CameraBoundsDepth);
        Env.SetUpEnvironmentConstraints();
        // When the last wall has gone, nobody is left behind where it was.
        var camera = Env.EnvCam.Node;
        camera.Position = camera.Position with { X = MathF.Min(camera.Position.X, MathF.Max(Env.CamRightEdge, Env.CamLeftEdge)) };
    }

    private void InviteVisitors()
    {
        var visitors = Math.Min(_instantiatedSegments.Count / SegmentsPerVisitor, MostVisitors);
        Log.Message($"There are {_instantiatedSegments.Count} Segments. Show {visitors} Crayon Characters.");
        for (var i = 0; i < Env.Characters.Count; i++)
            Env.Characters[i].Node.IsSwitchedOn = i < visitors || visitors == MostVisitors;
    }
}
