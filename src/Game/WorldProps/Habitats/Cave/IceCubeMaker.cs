/*
 * Adds a cube to the tray every 3 seconds, by default, while fewer than 3 are alive. Each cube
 * gets this maker through SetUp and calls ImDead when it starts to melt, which frees its place.
 */
namespace Pelmora.WorldProps.Habitats.Cave;

/// <summary>Keeps a few ice cubes in its tray.</summary>
public sealed class IceCubeMaker : Component
{
    private readonly List<IceCube> _iceCubes = [];
    private float _timer;

    public int MaxCubes { get; set; } = 3;

    /// <summary>In seconds.</summary>
    public float TimeToCreate { get; set; } = 3;
    public required Template Template { get; set; }
    public required EnvironmentMap Map { get; set; }

    /// <summary>The tray, which lies where cubes do not melt.</summary>
    public required Collider Bounds { get; set; }

    public void ImDead(IceCube cube) => _iceCubes.Remove(cube);

    protected override void Update()
    {
        if ((_timer += Clock.DeltaSeconds) <= TimeToCreate)
            return;

        // Starts again even when no place is free, so a replacement may come almost at once or up
        // to 3 seconds later.
        _timer = 0;
        if (_iceCubes.Count < MaxCubes)
            MakeCube();
    }

    private void MakeCube()
    {
        var (min, max) = (Bounds.Bounds.Min, Bounds.Bounds.Max);
        if (Map.SpawnObject("iceCube", Template, new(Chance.Range(min.X, max.X), 1, Chance.Range(min.Z, max.Z)), Node)
            is not IceCube cube)
            return;

        Map.ForceDropObject(cube);
        cube.SetUp(this);
        _iceCubes.Add(cube);
    }
}
