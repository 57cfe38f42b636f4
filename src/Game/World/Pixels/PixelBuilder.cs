namespace Pelmora.World.Pixels;

/// <summary>Makes figures of blocks from pictures of squares, and sends new ones through the printer in the world.</summary>
public sealed class PixelBuilder : ManagerBase
{
    private FrameTask? _worldPrint;

    /// <summary>None while the world is not there.</summary>
    public PixelWorldPrinter? WorldPrinter { get => field.Exists() ? field : null; set; }

    public override IEnumerator<Step> RunInitialization()
    {
        InitState = InitState.Initialized;
        yield return Step.NextFrame;
    }

    public override IEnumerator<Step> RunSetup()
    {
        InitState = InitState.Complete;
        yield return Step.NextFrame;
    }

    public override IEnumerator<Step> Reset(Action<string>? finished = null) => RunInitialization();

    public override IEnumerator<Step> RunAssetLoad()
    {
        yield return Step.NextFrame;
    }

    /// <summary>A box for each pixel that is there. The figure stands on y = 0, and is centred on the other two axes.</summary>
    public static Mesh Create(Texture texture, float sizing, float spacing, float depth)
    {
        var pitch = sizing + spacing;
        var boxes = new List<(Vector2, Color)>();
        for (var column = 0; column < texture.Width; column++)
        {
            for (var row = 0; row < texture.Height; row++)
            {
                if (texture.GetPixel(column, row) is { A: > PixelImageData.EmptyAlpha } color)
                    boxes.Add((new Vector2(column - texture.Width * 0.5f, row) * pitch, color));
            }
        }

        return BlockMesh.Of(boxes, sizing, depth);
    }

    /// <summary>The same for a piece that the child has saved.</summary>
    public static Mesh Create(string pixelArtId, float sizing, float spacing, float depth) => Create(
        Managers.ArtOrganizer.GetCreatedPixelPage(pixelArtId)?.Thumb?.Texture
            ?? throw new ArgumentException($"'{pixelArtId}' is no saved piece.", nameof(pixelArtId)),
        sizing, spacing, depth);

    /// <summary>Whether a piece has the outline and the empty squares of a page, and so was made from it.</summary>
    public static bool DoesMatchOriginalArt(Texture? current, Texture? page)
    {
        if (current == null || page == null || current.Width != page.Width || current.Height != page.Height)
            return false;
        for (var x = 0; x < page.Width; x++)
        {
            for (var y = 0; y < page.Height; y++)
            {
                var (own, original) = (current.GetPixel(x, y), page.GetPixel(x, y));
                var isOnlyOneEmpty = (own.A - PixelImageData.EmptyAlpha) * (original.A - PixelImageData.EmptyAlpha) < 0;
                if (isOnlyOneEmpty || original.IsSame(Color.Black) && !own.IsSame(Color.Black))
                    return false;
            }
        }

        return true;
    }

    /// <summary>Has a figure printed as soon as there is a printer. It takes the place of one that still waits.</summary>
    public void WorldPrintObject(Node pixelObject)
    {
        _worldPrint?.Stop();
        _worldPrint = Run(PrintWhenPossible());

        IEnumerator<Step> PrintWhenPossible()
        {
            while (WorldPrinter == null && pixelObject.Exists())
                yield return Step.NextFrame;
            if (pixelObject.Exists())
                WorldPrinter?.Print(pixelObject);
        }
    }
}
