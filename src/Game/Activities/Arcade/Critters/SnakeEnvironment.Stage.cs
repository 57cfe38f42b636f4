/*
 * Lays out the arena and finds free places in it. PopulateStage samples spawn points and fills
 * some of them with critters, evenly by colour; a point and its critter share an index, the slot.
 * A critter's destroy callback carries its slot and colour to RespawnPoint. ClearStage removes
 * player and critters but leaves the border standing for the next round.
 */
namespace Pelmora.Activities.Arcade.Critters;

/// <summary>The walls, and where the caterpillar and the critters are put.</summary>
public sealed partial class SnakeEnvironment
{
    private const float CritterRadius = 0.35f;
    private const float PlayerRadius = 0.66f;
    private const int Tries = 200;

    private Node? _border;
    private Node? _powerUpsParent;
    private List<Vector2> _spawnPoints = [];
    /// <summary>
    /// Runs parallel to the spawn points; null marks a free slot.
    /// </summary>
    private SnakePowerUp?[] _powerUps = [];
    private Rect _powerUpBounds;

    public Template? WallPrefab { get; set; }
    public required Template PowerUpPrefab { get; set; }

    /// <summary>The picture of the arena, which narrows with it on a wide screen.</summary>
    public Node? Ground { get; set; }
    public float Width { get; set; } = 30;
    public float Height { get; set; } = 20;
    public float MinPowerUpDistance { get; set; } = 1;
    public float PowerUpEdgeMargin { get; set; } = 0.75f;
    public int TotalPowerUps { get; set; } = 20;

    /// <summary>Those that are still to be eaten, in the order of their slots.</summary>
    private IEnumerable<SnakePowerUp> Critters => _powerUps.OfType<SnakePowerUp>();

    /// <summary>
    /// Whether anything overlaps is all that counts, so room for one hit is enough.
    /// </summary>
    public static bool IsSpotAvailable(Vector2 point, float radius) =>
        FlatWorld.Current.OverlapCircle(point, radius, new Collider[1]) == 0;

    public void PopulateStage()
    {
        if (WallPrefab != null)
            _border ??= BuildBorder(WallPrefab);
        // Border and parent are built once and kept, while points and slots are made anew on each
        // call.
        _powerUpsParent ??= new("Power Ups", Node);
        _powerUpBounds = Rect.Around(default, new(Width - 2 * PowerUpEdgeMargin, Height - 2 * PowerUpEdgeMargin));
        // Points within 0.5 of the middle are left out, as are those where a critter would touch a
        // collider.
        _spawnPoints = PoissonDiskSampler.SamplePoints(_powerUpBounds, MinPowerUpDistance)
            .FindAll(point => point.Length() >= 0.5f && IsSpotAvailable(point, CritterRadius));
        _powerUps = new SnakePowerUp?[_spawnPoints.Count];
        for (var colorId = 0; colorId < Colors.Count; colorId++)
        {
            // Whole division: 20 critters in 6 colours give 3 each, 18 in all.
            for (var i = 0; i < TotalPowerUps / Colors.Count; i++)
                AddPowerUp(colorId);
        }
    }

    /// <summary>Adds none when every slot is taken.</summary>
    public void AddPowerUp(int colorId, int oldSlot = -1)
    {
        // Leaving out the old slot keeps a new critter from appearing there; the default -1 leaves
        // out none.
        var free = Enumerable.Range(0, _powerUps.Length).Where(slot => _powerUps[slot] == null && slot != oldSlot).ToList();
        if (free.Count == 0)
            return;
        var slot = Chance.Pick(free);
        // Each slot has its own depth, slot 5 for example -0.1005, so critters never share one.
        var critter = Instantiate<SnakePowerUp>(PowerUpPrefab, _powerUpsParent, "Power Up",
            new(_spawnPoints[slot], slot * -0.0001f - 0.1f), Vector3.One);
        critter.SetColor(colorId, ColorOf(colorId));
        critter.SetDestroyCallback(() => RespawnPoint(slot, colorId));
        (critter.Camera, critter.Initialized) = (Camera.Camera, _firstTime);
        critter.SetPath(FindPath(_spawnPoints[slot]));
        _powerUps[slot] = critter;
    }

    private Node BuildBorder(Template wall)
    {
        var border = new Node("Border", Node);
        // Wall centres lie half a unit outside the arena: a width of 30 puts them at 15.5 either
        // way. The side walls are 2 longer than the arena is high, which closes the corners.
        var (x, y) = (Width / 2 + 0.5f, Height / 2 + 0.5f);
        Instantiate<Collider>(wall, border, "Left", new(-x, 0, 0), new(1, Height + 2, 1));
        Instantiate<Collider>(wall, border, "Right", new(x, 0, 0), new(1, Height + 2, 1));
        Instantiate<Collider>(wall, border, "Top", new(0, -y, 0), new(Width, 1, 1));
        Instantiate<Collider>(wall, border, "Bottom", new(0, y, 0), new(Width, 1, 1));
        return border;
    }

    private void ClearStage()
    {
        _player?.Cleanup();
        _player?.Node.Destroy();
        foreach (var critter in Critters)
            critter.Node.Destroy();
        // With no slots left, AddPowerUp does nothing until the stage is populated again.
        _powerUps = [];
    }

    /// <summary>
    /// Start and up to two further points; shorter when a step finds no free place.
    /// </summary>
    private List<Vector2> FindPath(Vector2 start)
    {
        List<Vector2> path = [start];
        while (path.Count < 3 && FindStep(path[^1]) is { } next)
            path.Add(next);
        return path;
    }

    private Vector2? FindStep(Vector2 from)
    {
        for (var i = 0; i < Tries; i++)
        {
            // Always the same distance in a random direction, so a blocked or outlying point costs
            // one try.
            var point = from + Heading.Direction(Chance.Range(0f, 360)) * 1.5f * MinPowerUpDistance;
            if (_powerUpBounds.Contains(point) && IsSpotAvailable(point, CritterRadius))
                return point;
        }

        return null;
    }

    /// <summary>Where the view is too large for any such place, the farthest free one will do.</summary>
    private Vector2 FindPlaceOutOfSight()
    {
        var reach = new Vector2(Width - 4.66f, Height - 4.66f) / 2;
        // Half the view's extent, widened by the player's radius so that no edge of the
        // caterpillar peeks in.
        var sight = new Vector2(Aspect, 1) * Camera.Camera.Size + new Vector2(PlayerRadius);
        // Stays the middle of the arena if no try finds a free spot.
        var (best, farthest) = (Vector2.Zero, 0f);
        for (var i = 0; i < Tries; i++)
        {
            var point = new Vector2(Chance.Range(-reach.X, reach.X), Chance.Range(-reach.Y, reach.Y));
            if (!IsSpotAvailable(point, PlayerRadius))
                continue;
            var away = Vector2.Abs(point - Camera.Node.Position.AsVector2());
            if (away.X > sight.X && away.Y > sight.Y)
                return point;
            if (away.Length() > farthest)
                (best, farthest) = (point, away.Length());
        }

        return best;
    }
}
