namespace Pelmora.World;

/// <summary>Strews small things over the ground around its node, the same way every time.</summary>
public sealed class Strewn : Component
{
    public IReadOnlyList<Mesh> Models { get; set; } = [];
    public int Count { get; set; } = 40;

    /// <summary>The things take turns in wearing these, so that they differ in colour.</summary>
    public IReadOnlyList<string> Looks { get; set; } = [];

    /// <summary>From left to right, and from front to back.</summary>
    public Vector2 Size { get; set; } = new(10, 6);

    /// <summary>The smallest and the largest.</summary>
    public Vector2 Scale { get; set; } = new(0.9f, 1.5f);

    /// <summary>The greatest turn away from the front, in degrees.</summary>
    public float Turn { get; set; } = 180;
    public int Seed { get; set; } = 1;

    /// <summary>The ground that they stand on; none is flat.</summary>
    public Hills? Ground { get; set; }

    /// <summary>Those of this model shake at a tap, and sound.</summary>
    public Mesh? Jiggling { get; set; }
    public SoundId JigglingSound { get; set; }

    protected override void OnCreated()
    {
        var chance = new Chance(Seed);
        for (var i = 0; i < Count; i++)
        {
            var place = (new Vector2(chance.Value, chance.Value) - new Vector2(0.5f)) * Size;
            var node = new Node(Models[i % Models.Count].Name, Node)
            {
                LocalPosition = new(place.X, 0, place.Y),
                LocalAngles = new(0, chance.Range(-Turn, Turn), 0),
                LocalScale = new(float.Lerp(Scale.X, Scale.Y, chance.Value)),
            };
            if (Ground is { } ground && ground.Node.ToLocal(node.Position) is var spot)
                node.Position += new Vector3(0, ground.HeightAt(spot.X, spot.Z), 0);
            node.Add<Model>().Mesh = Models[i % Models.Count];
            if (Looks.Count > 0)
                node.Add(new Look { Name = Looks[i % Looks.Count] });
            if (Jiggling != null && Jiggling == Models[i % Models.Count])
                node.Add(new Jiggling { ActivateSound = JigglingSound });
        }
    }
}
