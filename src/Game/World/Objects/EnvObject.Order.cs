namespace Pelmora.World.Objects;

// A thing of flat pictures keeps them before all that stands behind it.
public partial class EnvObject
{
    private List<(Drawable Sprite, int Offset)> _sprites = [];

    /// <summary>Whether it orders its pictures by its depth. Solid models have no need of it.</summary>
    public bool SpriteOrderManager { get; set; }

    /// <summary>Notes how its pictures are ordered among themselves.</summary>
    public void LoadSprites()
    {
        var sprites = Node.FindAll<Drawable>(evenInactive: true);
        if (sprites.Count == 0)
        {
            (SpriteOrderManager, _sprites) = (false, []);
            return;
        }

        var reference = sprites.Where((sprite, i) => i == 0 || sprite.Enabled).Min(sprite => sprite.Order);
        _sprites = sprites.ConvertAll(sprite => (sprite, sprite.Enabled ? sprite.Order - reference : 0));
    }

    public void SetSpriteOrder()
    {
        if (IsDestroyed || !SpriteOrderManager || !Initialized)
            return;
        var order = Map.GetSpriteOrder(Node.Position) + CalcStackSortOffset();
        foreach (var (sprite, offset) in _sprites)
            sprite.Order = order + offset;
    }

    public void UpdateSpriteOrder() => SetSpriteOrder();

    /// <summary>The lowest of all numbers when it has no pictures.</summary>
    public int GetMaxSpriteOrder()
    {
        var highest = int.MinValue;
        foreach (var (sprite, _) in _sprites)
            highest = Math.Max(highest, sprite.Order);
        return highest;
    }

    private int CalcStackSortOffset()
    {
        if (StackComponent is not { } piece || (piece.Target ?? piece.Boot) is not { } below)
            return 0;
        var (bottomOrder, belowOrder) = (below.BotOfStack.Obj.GetMaxSpriteOrder(), below.Obj.GetMaxSpriteOrder());
        return bottomOrder > 0 && belowOrder >= bottomOrder ? belowOrder - bottomOrder + 1 : 0;
    }
}
