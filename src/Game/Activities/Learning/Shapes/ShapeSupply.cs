/*
 * Spawns coloured tokens from a pool, takes them back, and holds the palette and the dealer for
 * the rest of the game. Both start out empty, so LoadPalette has to run before anything is drawn.
 */
namespace Pelmora.Activities.Learning.Shapes;

/// <summary>Where the coloured shapes come from, and which the toy still needs.</summary>
public sealed class ShapeSupply(ShapesLocation board)
{
    private readonly SpawnPool _shapesSpawnPool = new();

    public ShapePalette Palette { get; private set; } = new(new());
    public ShapeDealer Dealer { get; private set; } = new(new(0), [], []);

    private static Chance Chance => App.Current.Get<Chance>();

    public void LoadPalette()
    {
        Palette = new(Managers.DataHub.GetData<ColorsData>() ?? new());
        // A shape that has no picture cannot be asked for either.
        var askable = board.Shapes.Where(setting => !setting.IsDecoy).Select(setting => setting.Shape);
        // Every type without an ordinary setting counts as a decoy: with a circle and a decoy oval
        // on the board, all but the circle do.
        Dealer = new(Chance, Palette.Colors, [.. Enum.GetValues<ShapesType>().Except(askable)]);
    }

    public ShapesSetting? GetShape(ShapesType shape)
    {
        var found = board.Shapes.FirstOrDefault(setting => setting.Shape == shape);
        if (found == null)
            Log.Error($"{board}: No shape setting found for {shape}");
        return found;
    }

    public ShapesShape? SpawnShape(ShapeColorSetting setting)
    {
        if (GetShape(setting.Shape) is not { } shape)
            return null;
        if (_shapesSpawnPool.Spawn(board.ShapePrefab)?.Find<ShapesShape>() is not { } token)
            return null;
        // A pooled token may still carry its last use, so it is reset before it gets its new
        // shape.
        token.Reset();
        token.SetShapeColor(setting, shape.Icon);
        return token;
    }

    public void DespawnShape(ShapesShape? token)
    {
        // Callers may pass null, as when only the token in the row is restored.
        if (!token.Exists())
            return;
        _shapesSpawnPool.Despawn(token.Node);
        token.Node.SetParent(null, keepWorldPlace: false);
        token.Node.Position = ShapesLocation.OutOfView;
    }

    public void DestroyAllShapes() => _shapesSpawnPool.DestroyAll();
}
