/*
 * Supplies the tokens for both the choices and the collection from one pool, and sets up the
 * colours and the dealer that picks the requests. LoadPalette has to run before the first toy is
 * chosen. SpawnShape hands out a freshly reset token or null, so callers must check, and
 * DespawnShape takes it back.
 */
namespace Pelmora.Activities.Learning.Shapes;

/// <summary>Where the coloured shapes come from.</summary>
public sealed partial class ShapesLocation
{
    private readonly SpawnPool _shapesSpawnPool = new();
    private ShapePalette _palette = new(new());
    private ShapeDealer _dealer = new(new(0), [], []);

    public IReadOnlyList<ShapesSetting> Shapes { get; set; } = [];
    public required Template ShapePrefab { get; set; }

    /// <summary>Between neighbours, among the choices and in the collection.</summary>
    public float ShapesXSpacing { get; set; } = 2.5f;

    private void LoadPalette()
    {
        _palette = new(Managers.DataHub.GetData<ColorsData>() ?? new());
        // A shape that has no picture cannot be asked for either.
        var askable = Shapes.Where(setting => !setting.IsDecoy).Select(setting => setting.Shape);
        // The last argument lists the shapes to leave out: those with no entry in Shapes, or only
        // decoy ones.
        _dealer = new(Chance, _palette.Colors, [.. Enum.GetValues<ShapesType>().Except(askable)]);
    }

    private ShapesSetting? GetShape(ShapesType shape)
    {
        var found = Shapes.FirstOrDefault(setting => setting.Shape == shape);
        if (found == null)
            Log.Error($"{this}: No shape setting found for {shape}");
        return found;
    }

    private ShapesShape? SpawnShape(ShapeColorSetting setting)
    {
        // The setting is looked up first, so an unknown shape takes nothing from the pool.
        if (GetShape(setting.Shape) is not { } shape || _shapesSpawnPool.Spawn(ShapePrefab)?.Find<ShapesShape>() is not { } token)
            return null;
        // A pooled token still carries the state of its last use.
        token.Reset();
        token.SetShapeColor(setting, shape.Icon);
        return token;
    }

    private void DespawnShape(ShapesShape? token)
    {
        if (!token.Exists())
            return;
        _shapesSpawnPool.Despawn(token.Node);
        token.Node.SetParent(null, keepWorldPlace: false);
        // Set after leaving the parent, so that it counts as a place in the world.
        token.Node.Position = OutOfView;
    }

    private void DestroyAllShapes() => _shapesSpawnPool.DestroyAll();
}
