namespace Pelmora.World.Maps;

/// <summary>Orders the flat parts of one thing by its depth, each with its own <see cref="SortChild"/>.</summary>
public sealed class EnvSorter : Component
{
    private List<SortChild> _sprites = [];

    /// <summary>The map that is loaded, when none is named.</summary>
    public EnvironmentMap? Env { get => field ?? EnvironmentMap.Current; set; }

    /// <summary>Gathers the parts anew and sorts them.</summary>
    public void LoadSprites()
    {
        _sprites = Node.FindAll<SortChild>(evenInactive: true);
        SortSprites();
    }

    /// <summary>A thing behind the back wall keeps its order.</summary>
    public void SortSprites()
    {
        if (Env is not { } map || Node.Position.Z > map.SpriteSortBackWall)
            return;
        var order = map.GetSpriteOrder(Node.Position);
        foreach (var sprite in _sprites)
            sprite.UpdateSort(order);
    }

    /// <summary>To be called after the thing was moved.</summary>
    public void UpdatePosition() => SortSprites();

    protected override void OnStart() => LoadSprites();
}

/// <summary>Orders all flat scenery below it, each piece by its own depth.</summary>
public sealed class EnvironmentSorter : Component
{
    public EnvironmentMap? Environment { get; set; }

    public void SortObjects()
    {
        if (Environment == null)
        {
            Log.Error("The EnvironmentMap is null. Assign an Environment Map first.");
            return;
        }

        Log.Message("Sort Objects");
        foreach (var drawable in Node.FindAll<Drawable>())
            drawable.Order = Environment.GetSpriteOrder(drawable.Node.Position);
    }
}
