namespace Pelmora.Activities.Arcade.IceCream;

/// <summary>Something that may be seen in a piece of sky.</summary>
public sealed class IceCreamBGObj
{
    /// <summary>In percent: how likely it stays in the draw, round after round.</summary>
    public int SpawnChance { get; set; }
    public required Template Object { get; set; }

    /// <summary>How far left and right it may be, and its margins below and above, as shares of the piece.</summary>
    public Vector4 SpawnViewport { get; set; } = Vector4.One;
}

/// <summary>A piece of the backdrop, a screen high, with one decoration by chance.</summary>
public sealed class IceCreamBG : Component
{
    private const int MostPasses = 100;
    private static readonly Vector2 SpawnSize = new(20, 18);

    /// <summary>In percent: whether it is decorated at all.</summary>
    public int SpawnChance { get; set; }
    public List<IceCreamBGObj> Objects { get; set; } = [];

    protected override void OnCreated()
    {
        if (Objects.Count == 0 || !MathUtils.RandomChance(SpawnChance))
            return;
        var chosen = Choose();
        var (room, decoration) = (chosen.SpawnViewport, chosen.Object.Spawn());
        decoration.SetParent(Node, keepWorldPlace: false);
        decoration.LocalPosition =
            new(SpawnSize * new Vector2(Chance.Range(-room.X, room.Y) / 2, Chance.Range(room.Z, 1 - room.W)), 0);
    }

    private IceCreamBGObj Choose()
    {
        var left = Objects.ToList();
        // Two that never fail would stay for ever.
        for (var pass = 0; pass < MostPasses && left.Count > 1; pass++)
        {
            foreach (var candidate in left.ToArray())
            {
                if (left.Count > 1 && !MathUtils.RandomChance(candidate.SpawnChance))
                    left.Remove(candidate);
            }
        }

        return Chance.Pick(left);
    }
}
