namespace Pelmora.Activities.Lab.Molds;

/// <summary>Opens like an eye behind the mould that is to be broken, in the colour of what is in it.</summary>
public sealed class MoldMakerMoldBreakBG : Component
{
    private const float UsualFramesPerSecond = 60;

    private float _linesWidth;
    private float _scrolled;

    /// <summary>By how much the lines grow in a sixtieth of a second.</summary>
    public float ScrollSpeed { get; set; } = 0.05f;
    public float MaskScaleTo { get; set; } = 30;
    public float AnimateTime { get; set; } = 0.5f;
    public float AnimateDelay { get; set; }
    public int BGSpriteOrder { get; set; } = 103;
    public float ShiftColorAmount { get; set; } = 0.3f;

    public required Sprite Fill { get; set; }

    /// <summary>Tiled: as it grows to both sides, its pattern moves.</summary>
    public required Sprite BGLines { get; set; }
    public required Node Mask { get; set; }

    public void SetColor(Color color) =>
        Fill.Color =
        ColorUtils.ShiftColor(color, 1 + (ColorUtils.CompareColors(color, Color.Black) ? ShiftColorAmount : -ShiftColorAmount));

    protected override void OnCreated() => _linesWidth = BGLines.Size.X;

    protected override void OnEnabled() =>
        Tween.ScaleTo(Mask, MaskScaleTo, AnimateTime, EaseType.Linear, delay: AnimateDelay);

    protected override void Update()
    {
        // When it has grown by a tile on each side it looks as at first, and begins again.
        var tile = BGLines.Picture is { } picture ? picture.Size.X / picture.PixelsPerUnit : 1;
        _scrolled = (_scrolled + ScrollSpeed * UsualFramesPerSecond * Clock.DeltaSeconds) % (2 * tile);
        BGLines.Size = BGLines.Size with { X = _linesWidth + _scrolled };
    }
}
