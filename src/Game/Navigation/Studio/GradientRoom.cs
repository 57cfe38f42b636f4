namespace Pelmora.Navigation.Studio;

/// <summary>Sprites that all wear one place of a room's gradient.</summary>
public sealed class GradPoint
{
    public IReadOnlyList<Sprite> Point { get; set; } = [];

    /// <summary>From 0 to 1.</summary>
    public float Location { get; set; }
}

/// <summary>
/// Wall and floor of the studio, in the colours of one station or on the way from one to the next. What is asked for a station
/// without colours is not done.
/// </summary>
public sealed class GradientRoom : Component
{
    private static readonly GameSection[] Stations =
    [
        GameSection.COLORING, GameSection.PETS, GameSection.LAB, GameSection.LEARNING, GameSection.ARCADE,
    ];

    private Gradient _leftGradient = Gradient.White;
    private Gradient _rightGradient = Gradient.White;

    public IReadOnlyList<GradPoint> GradPoints { get; set; } = [];
    public RoomSquares FloorSquares { get; set; } = new();
    public RoomSquares CurveSquares { get; set; } = new();
    public RoomSquares WallSquares { get; set; } = new();

    /// <summary>A room that belongs to one section takes its colours by itself.</summary>
    public GameSection Section { get; set; }

    /// <summary>What the season shows in place of the squares.</summary>
    public IReadOnlyList<Picture> ReplacementPatterns { get; private set; } = [];

    /// <summary>The stations on the two sides.</summary>
    public int LeftColor { get; private set; }
    public int RightColor { get; private set; }

    private RoomSquares[] AllSquares => field ??= [FloorSquares, CurveSquares, WallSquares];

    public void Initialize()
    {
        if (Managers.ThemeManager.CurrentTheme?.DecorDefinition is { } decor)
        {
            ReplacementPatterns = decor.ActivityMapIcons;
            SetSpritePatterns(ReplacementPatterns, decor.RotateActivtyMapIcons, decor.MinActivityMapIconScale,
                decor.MaxActivityMapIconScale);
        }

        SetColorInstant(0);
    }

    /// <summary>Takes the section's number for that of a station, counted from 1.</summary>
    public void SetColorInstant(GameSection section) => SetColorInstant((int)section - 1);

    public void SetColorInstant(int station)
    {
        if (ColorsOf(station) is not { } colors)
            return;
        (LeftColor, RightColor, _leftGradient, _rightGradient) = (station, station, colors.Grad, colors.Grad);
        ShowGradient(0);
        FloorSquares.SetColor(colors.LowLight, colors.LowDark);
        CurveSquares.SetColor(colors.MidLight, colors.MidDark);
        WallSquares.SetColor(colors.UpperLight, colors.UpperDark);
    }

    public void PickNewLeftColors(int station)
    {
        if (PickColors(station, leftSide: true) is { } gradient)
            (LeftColor, _leftGradient) = (station, gradient);
    }

    public void PickNewRightColors(int station)
    {
        if (PickColors(station, leftSide: false) is { } gradient)
            (RightColor, _rightGradient) = (station, gradient);
    }

    /// <summary>Shows the blend, from the left side at 0 to the right one at 1.</summary>
    public void ChangeColor(float fraction)
    {
        ShowGradient(Math.Clamp(fraction, 0, 1));
        foreach (var squares in AllSquares)
            squares.ChangeColor(fraction);
    }

    public void SetToLeftColors()
    {
        (RightColor, _rightGradient) = (LeftColor, _leftGradient);
        ShowGradient(0);
        foreach (var squares in AllSquares)
            squares.SetToLeftColor();
    }

    public void SetToRightColors()
    {
        (LeftColor, _leftGradient) = (RightColor, _rightGradient);
        ShowGradient(1);
        foreach (var squares in AllSquares)
            squares.SetToRightColor();
    }

    /// <summary>The right side becomes the left one; what is shown stays.</summary>
    public void EndColorChange()
    {
        (LeftColor, _leftGradient) = (RightColor, _rightGradient);
        foreach (var squares in AllSquares)
            squares.EndChangeColor();
    }

    public void SetSpritePatterns(IReadOnlyList<Picture> sprites, bool flip, float minScale, float maxScale)
    {
        foreach (var squares in AllSquares)
            squares.SetSpritePatterns(sprites, flip, minScale, maxScale);
    }

    protected override void OnCreated()
    {
        foreach (var squares in AllSquares)
            squares.Lay();
    }

    protected override void OnStart()
    {
        if (Section == GameSection.NONE)
            return;
        Initialize();
        SetColorInstant(Array.IndexOf(Stations, Section));
    }

    private static RoomColor? ColorsOf(int station) =>
        Managers.Game.GetGameSectionInfo(Stations.ElementAtOrDefault(station))?.RoomColor;

    private Gradient? PickColors(int station, bool leftSide)
    {
        if (ColorsOf(station) is not { } colors)
            return null;
        FloorSquares.SetTargetColors(colors.LowLight, colors.LowDark, leftSide);
        CurveSquares.SetTargetColors(colors.MidLight, colors.MidDark, leftSide);
        WallSquares.SetTargetColors(colors.UpperLight, colors.UpperDark, leftSide);
        return colors.Grad;
    }

    private void ShowGradient(float share)
    {
        for (var i = 0; i < GradPoints.Count; i++)
        {
            var (sprites, place) = (GradPoints[i].Point, GradPoints[i].Location);
            for (var j = 0; j < sprites.Count; j++)
                sprites[j].Color = Color.Lerp(_leftGradient.At(place), _rightGradient.At(place), share);
        }
    }
}
