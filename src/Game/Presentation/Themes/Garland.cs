namespace Pelmora.Presentation.Themes;

/// <summary>Beads on strings along the upper edge of the screen, and a toy of the season that swings from each.</summary>
public sealed class Garland : Component
{
    private const int BeadsPerString = 9;
    private const float BeadSize = 40;
    private const float ToySize = 130;
    private const float SwingDegrees = 5;

    private readonly List<Node> _hanging = [];

    public required Picture Bead { get; set; }

    /// <summary>Their boxes lie where no button and no meter does, and are as high as the strings hang low.</summary>
    public required IReadOnlyList<Node> Strings { get; set; }

    /// <summary>The beads take turns in them.</summary>
    public IReadOnlyList<Color> Colors { get; set; } = [Color.White];

    /// <summary>The first ones hang here, and all of them in the world.</summary>
    public IReadOnlyList<Picture> Toys { get; set; } = [];

    protected override void OnCreated()
    {
        foreach (var (place, line) in Strings.Index())
        {
            if (place < Toys.Count)
                _hanging.Add(Hang(line, "Toy", Toys[place], 0.5f, ToySize, 0.97f).Node);
            for (var i = 0; i < BeadsPerString; i++)
                Hang(line, "Bead", Bead, (i + 0.5f) / BeadsPerString, BeadSize, 0.5f).Color = Colors[i % Colors.Count];
        }
    }

    protected override void OnStart()
    {
        // All that the screen's own camera shows would hang in front of the reward meter.
        if (Managers.LocationManager.CurrentLocation is not { ShowRewardMeter: true }
            || Node.FindInParents<Canvas>() is not { } own
            || Managers.DialogManager.GetCanvasType("Perspective") is not { } meter)
        {
            return;
        }

        (own.Camera, own.Node.Layer) = (meter.Camera, meter.Node.Layer);
    }

    protected override void Update()
    {
        var seconds = (float)Clock.Seconds;
        for (var i = 0; i < _hanging.Count; i++)
            _hanging[i].LocalAngles = new(0, 0, SwingDegrees * MathF.Sin(seconds * 1.6f + i * 1.3f));
    }

    /// <param name="share">how far along the string</param>
    private static Image Hang(Node line, string name, Picture? picture, float share, float size, float pivot)
    {
        var node = new Node(name, line);
        var box = node.UseBox();
        box.AnchorMin = box.AnchorMax = new(share, 1 - 4 * share * (1 - share));
        box.Pivot = new(0.5f, pivot);
        box.ExtraSize = new(size);
        var image = node.Add<Image>();
        (image.Picture, image.CatchesPointers) = (picture, false);
        return image;
    }
}
