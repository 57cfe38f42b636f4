namespace Pelmora.World.Casts;

public enum MoldMakerMoldCastAlign
{
    /// <summary>It stands on its place.</summary>
    Bottom,

    /// <summary>It floats around its place.</summary>
    Center,
}

/// <summary>Shows a figure that the child has cast: in its colour, and with what was mixed into it.</summary>
public sealed class MoldMakerMoldCast : Component
{
    private const int MaskReach = 3;

    private Vector3? _offsetStart;

    public required Sprite Shape { get; set; }
    public required Sprite Shading { get; set; }
    public required SpriteMask Mask { get; set; }
    public required Sprite Shadow { get; set; }

    /// <summary>Holds all that is seen but the shadow.</summary>
    public required Node Offset { get; set; }
    public required Node FXPos { get; set; }
    public required BoxCollider ColliderRef { get; set; }
    public MoldMakerModifierFX? FX { get; private set; }

    /// <summary>For displays that hold on to the record.</summary>
    public MoldMakerCastData? MoldData { get; set; }

    /// <summary>A cast that is only looked at, as on a shelf. See <see cref="Show"/> for what must be loaded.</summary>
    public static MoldMakerMoldCast Exhibit(Template template, MoldMakerCastData data, int layer, Node? parent = null)
    {
        var cast = template.Spawn<MoldMakerMoldCast>(parent);
        var isShown = cast.Show(data);
        cast.ColliderRef.Enabled = false;
        cast.SetSpriteOrder(layer);
        cast.ToggleShadow(isShown);
        cast.Align(MoldMakerMoldCastAlign.Bottom);
        cast.MoldData = data;
        return cast;
    }

    /// <summary>
    /// Takes shape, effect and colour of a cast whose mould and modifier are loaded in the inventory. Without the modifier it is
    /// plain; without the mould nothing changes, and the answer is false.
    /// </summary>
    public bool Show(MoldMakerCastData data)
    {
        if (Managers.Inventory.GetItem<MoldItem>(InvType.Mold, data.MoldId) is not { } mold)
            return false;

        FX?.Node.Destroy();
        FX = SpawnEffect(Managers.Inventory.GetItem<MoldModifierItem>(InvType.MoldModifier, data.ModifierId)?.FXPrefab);
        FX?.SetShape(mold.ShapeBlur);
        FX?.SetSpriteOrder(Shape.Order);
        FX?.Setup();
        (Shape.Picture, Mask.Picture, Shading.Picture) = (mold.Shape, mold.Shape, mold.Shading);
        SetColor(data.CastColor);
        return true;
    }

    public void SetColor(Color color)
    {
        Shape.Color = color;
        FX?.SetColor(color);
    }

    public void Align(MoldMakerMoldCastAlign align)
    {
        // A cast that begins out of sight, as high up on a rack, has not been woken yet.
        _offsetStart ??= Offset.LocalPosition;
        Offset.LocalPosition = align == MoldMakerMoldCastAlign.Center ? Vector3.UnitY : _offsetStart.Value;
    }

    public void SetSpriteOrder(int layer)
    {
        (Shape.Order, Shading.Order, Shadow.Order) = (layer, layer + 1, layer - 1);
        (Mask.BackOrder, Mask.FrontOrder) = (layer - MaskReach, layer + MaskReach);
        FX?.SetSpriteOrder(layer);
        // Casts on two shelves may have the same order; the group keeps each mask to its own.
        if (Offset.Find<SortingGroup>() is { } group)
            group.Order = layer;
    }

    public void ToggleShadow(bool isShown) => Shadow.Node.IsSwitchedOn = isShown;

    private MoldMakerModifierFX? SpawnEffect(Template? template)
    {
        if (template?.Spawn(FXPos) is not { } node)
            return null;
        node.SetLayerOfAll(FXPos.Layer);
        var effect = node.Find<MoldMakerModifierFX>();
        if (effect == null)
            node.Destroy();
        return effect;
    }
}
