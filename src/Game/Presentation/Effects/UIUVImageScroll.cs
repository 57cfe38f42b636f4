namespace Pelmora.Presentation.Effects;

/// <summary>Moves a texture across its image.</summary>
public sealed class UIUVImageScroll : Component
{
    /// <summary>In thousandths of the texture in each frame.</summary>
    public Vector2 Speed { get; set; }
    public TextureImage? Image { get; set; }

    protected override void Update()
    {
        if (Image != null)
            Image.Uv = Image.Uv with { X = Image.Uv.X + Speed.X * 0.001f, Y = Image.Uv.Y + Speed.Y * 0.001f };
    }
}

/// <summary>Moves the texture of the image beside it, round and round.</summary>
public sealed class UVRawImageScroller : Component
{
    /// <summary>In textures per second.</summary>
    public float UScrollSpeed { get; set; }
    public float VScrollSpeed { get; set; }

    /// <summary>How far the texture has moved.</summary>
    public Vector2 Place { get; private set; }

    public void Reset() => Show(Vector2.Zero);

    protected override void OnStart() => Show(Place);

    protected override void Update()
    {
        var place = Place + new Vector2(UScrollSpeed, VScrollSpeed) * Clock.DeltaSeconds;
        // A value that only grows would lose its fine steps after an hour.
        Show(new(place.X % 1, place.Y % 1));
    }

    private void Show(Vector2 place)
    {
        Place = place;
        if (Node.Find<TextureImage>() is { } image)
            image.Uv = image.Uv with { X = place.X, Y = place.Y };
    }
}
