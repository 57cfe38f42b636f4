using Pelmora.Engine.Effects;
using Pelmora.Presentation.Themes;

namespace Pelmora.World.Overworld;

/// <summary>
/// In the world, a season's garland hangs from poles behind the houses, where no button covers it, and not at the screen's edge.
/// There are only as many bows as fit into the view: one that is left behind goes on to the other side.
/// </summary>
public sealed class WorldGarland : Component
{
    private const int Bows = 5;
    private const int BeadsPerBow = 16;
    private const int ToysPerBow = 3;
    private const float Width = 12;
    private const float Sag = 1.2f;
    private const float BeadSize = 0.42f;
    private const float ToySize = 1.4f;
    private const float SwingDegrees = 5;

    private readonly Node[] _bows = new Node[Bows];

    /// <summary>One at the left end of each bow.</summary>
    private readonly Node[] _poles = new Node[Bows];
    private readonly List<Node> _toys = [];

    public required Garland Garland { get; set; }
    public required Template Pole { get; set; }

    /// <summary>Where the string is tied, seen from the ground of a district.</summary>
    public Vector2 HeightAndDepth { get; set; } = new(6.6f, 16.5f);

    /// <summary>The place of the string in the order of drawing. What hangs on it comes next.</summary>
    public int Order { get; set; } = -9500;

    protected override void OnStart()
    {
        if (WorldEnvironment.S_World_Environment == null)
        {
            Enabled = false;
            return;
        }

        Garland.Node.FindInParents<Canvas>()!.Node.IsSwitchedOn = false;
        for (var i = 0; i < Bows; i++)
        {
            Fill(_bows[i] = new("Bow", Node), i);
            _poles[i] = Pole.Spawn(Node);
        }
    }

    protected override void LateUpdate()
    {
        if (WorldEnvironment.S_World_Environment is not { } world)
            return;
        var camera = world.CameraPosition;
        var district = world.DistrictAt(camera);
        var ground = district.Landing.Y - WorldEnvironment.HeightAboveStation;
        for (var i = 0; i < Bows; i++)
        {
            var x = Width * (i + Bows * MathF.Round((camera.X / Width - i) / Bows));
            var hangs = HasRoom(district, x);
            _bows[i].Position = new(x, ground, HeightAndDepth.Y);
            _bows[i].IsSwitchedOn = hangs;
            _poles[i].Position = new(x - Width / 2, ground, HeightAndDepth.Y);
            _poles[i].IsSwitchedOn = hangs || HasRoom(district, x - Width);
        }

        var seconds = (float)Clock.Seconds;
        for (var i = 0; i < _toys.Count; i++)
            _toys[i].LocalAngles = new(0, 0, SwingDegrees * MathF.Sin(seconds * 1.6f + i * 1.3f));
    }

    /// <summary>
    /// No pole stands in the lake, or beyond the edge of the clouds or of the moon, and there is one string at a time.
    /// </summary>
    private static bool HasRoom(District district, float x) =>
        (district == District.MainStreet ? x > -40 : district == District.Clouds ? x > -20 : district != District.Space || x < 42)
        && GarlandGap.Places.All(place => MathF.Abs(place.X - x) > Width / 2);

    private void Fill(Node bow, int index)
    {
        var colors = Garland.Colors;
        bow.Add(new Line { Points = [.. Enumerable.Range(0, 13).Select(i => Along(i / 12f))], Width = 0.07f, Order = Order });
        for (var i = 0; i < BeadsPerBow; i++)
            Hang(bow, "Bead", Garland.Bead, BeadSize, (i + 0.5f) / BeadsPerBow, 0).Color = colors[i % colors.Count];
        for (var i = 0; i < ToysPerBow; i++)
        {
            var toy = Garland.Toys[(index * ToysPerBow + i) % Garland.Toys.Count];
            _toys.Add(Hang(bow, "Toy", toy, ToySize, (i + 0.5f) / ToysPerBow, -0.55f).Node.Parent!);
        }
    }

    /// <param name="middle">how far above the string the middle of the picture is, as a share of its size</param>
    private Sprite Hang(Node bow, string name, Picture picture, float size, float share, float middle)
    {
        var knot = new Node("Knot", bow) { LocalPosition = Along(share) };
        return new Node(name, knot) { LocalPosition = new(0, middle * size, 0) }
            .Add(new Sprite { Picture = picture, Size = new(size), Order = Order + 1 });
    }

    private Vector3 Along(float share) => new((share - 0.5f) * Width, HeightAndDepth.X - Sag * 4 * share * (1 - share), 0);
}
