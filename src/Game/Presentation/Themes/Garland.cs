namespace Pelmora.Presentation.Themes;

/// <summary>Beads on a string along the upper edge of the screen, and toys of the season that swing from it.</summary>
public sealed class Garland : Component
{
    private const float Edge = 8;
    private const float SwingDegrees = 5;

    /// <summary>No button and no meter covers these, however wide the screen is.</summary>
    private static readonly int[] FreeBows = [1, 5];

    private readonly List<Node> _hanging = [];

    public required Picture Bead { get; set; }
    public float BeadSize { get; set; } = 40;
    public int BeadsPerBow { get; set; } = 10;

    /// <summary>The beads take turns in them.</summary>
    public IReadOnlyList<Color> Colors { get; set; } = [Color.White];

    /// <summary>The first ones hang here, and all of them in the world.</summary>
    public IReadOnlyList<Picture> Toys { get; set; } = [];
    public float ToySize { get; set; } = 130;
    public int Bows { get; set; } = 7;

    /// <summary>How low the string hangs in the middle of a bow.</summary>
    public float Sag { get; set; } = 54;

    protected override void OnCreated()
    {
        for (var i = 0; i < Math.Min(FreeBows.Length, Toys.Count); i++)
            _hanging.Add(Hang("Toy", Toys[i], FreeBows[i] + 0.5f, ToySize, 0.97f).Node);
        for (var i = 0; i < Bows * BeadsPerBow; i++)
            Hang("Bead", Bead, (i + 0.5f) / BeadsPerBow, BeadSize, 0.5f).Color = Colors[i % Colors.Count];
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

    /// <param name="bows">how far along the string, counted in bows</param>
    private Image Hang(string name, Picture? picture, float bows, float size, float pivot)
    {
        var share = bows % 1;
        var node = new Node(name, Node);
        var box = node.UseBox();
        box.AnchorMin = box.AnchorMax = new(bows / Bows, 1);
        box.Pivot = new(0.5f, pivot);
        box.Place = new(0, -Edge - Sag * 4 * share * (1 - share));
        box.ExtraSize = new(size);
        var image = node.Add<Image>();
        (image.Picture, image.CatchesPointers) = (picture, false);
        return image;
    }
}
