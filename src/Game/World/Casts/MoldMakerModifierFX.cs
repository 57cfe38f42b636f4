namespace Pelmora.World.Casts;

/// <summary>What a modifier does inside a cast: glitter twinkles, snow falls.</summary>
public sealed class MoldMakerModifierFX : SimpleEffect
{
    /// <summary>Whether its items lie in front of the order that it is given, and not behind it.</summary>
    public bool LayerAbove { get; set; }

    /// <summary>How far from that order they lie, and how far its masks reach.</summary>
    public int SortRange { get; set; } = 2;
    public List<MoldMakerModifierFXItem> FXItems { get; set; } = [];

    public void SetShape(Picture? shape)
    {
        foreach (var item in FXItems.Where(item => item.UseShape))
        {
            if (item.Particles != null)
                item.Particles.OwnMaterials().FirstOrDefault()?.Set(item.ShapeShaderName, shape?.Texture);
            else if (item.Sprite != null)
                item.Sprite.Picture = shape;
            else
                item.SpriteMask?.Picture = shape;
        }
    }

    public void SetColor(Color color)
    {
        foreach (var item in FXItems.Where(item => item.Colored))
        {
            if (item.Particles == null)
            {
                item.Sprite?.Color = color;
                continue;
            }

            item.Particles.Dye(color);
            if (item.ColorShaderName.Length > 0)
                item.Particles.OwnMaterials().FirstOrDefault()?.Set(item.ColorShaderName, color);
        }
    }

    public override void SetSpriteOrder(int layerIndex)
    {
        base.SetSpriteOrder(layerIndex);
        var order = layerIndex + (LayerAbove ? SortRange : -SortRange);
        foreach (var item in FXItems)
        {
            if (((Drawable?)item.Particles ?? item.Sprite) is { } part)
                part.Order = order;
            else if (item.SpriteMask is { } mask)
                (mask.BackOrder, mask.FrontOrder) = (order - SortRange, order + SortRange);
        }
    }
}

/// <summary>One part of such an effect: particles, or else a sprite, or else a mask.</summary>
public sealed class MoldMakerModifierFXItem
{
    /// <summary>It takes the colour of the cast.</summary>
    public bool Colored { get; set; }

    /// <summary>The property of the particles' material that takes it too; may be empty.</summary>
    public string ColorShaderName { get; set; } = "";

    /// <summary>It takes the shape of the mould.</summary>
    public bool UseShape { get; set; }

    /// <summary>The texture of the particles' material that is to be the shape.</summary>
    public string ShapeShaderName { get; set; } = "";
    public Particles? Particles { get; set; }
    public Sprite? Sprite { get; set; }
    public SpriteMask? SpriteMask { get; set; }
}
