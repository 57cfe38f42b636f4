namespace Pelmora.Activities.Lab.Molds;

/// <summary>A mould on the belt, which is filled and then cracked open.</summary>
public sealed class MoldMakerMold : Component
{
    private Node? _beltParent;
    private Vector3 _start;

    public float DefaultScale { get; set; } = 0.75f;
    public int DefaultSpriteOrder { get; set; } = 2;

    public required Collider ColliderRef { get; set; }

    /// <summary>Shows what will come out.</summary>
    public required Sprite Icon { get; set; }
    public required Sprite IconShadow { get; set; }
    public required Sprite Mold { get; set; }

    /// <summary>One for each stage; only one is seen at a time.</summary>
    public IReadOnlyList<Drawable> Cracks { get; set; } = [];
    public required NewContentBadge Badge { get; set; }

    public string Id { get; set; } = "";
    public int Index { get; private set; }

    /// <summary>From 0 to 1.</summary>
    public float CrackedAmount { get; private set; }

    /// <summary>Where it is now is its place on the belt.</summary>
    public void Setup(int index)
    {
        Index = index;
        (_beltParent, _start) = (Node.Parent, Node.LocalPosition);
        Reset();
        Badge.Initialize(InvType.Mold, Id, pop: false);
    }

    public void Reset()
    {
        ColliderRef.Enabled = false;
        ToggleShadow(true);
        Node.SetParent(_beltParent, keepWorldPlace: false);
        (Node.LocalPosition, Node.LocalRotation) = (_start, Quaternion.Identity);
        SetSpriteOrder(DefaultSpriteOrder);
        SetScale(DefaultScale);
        SetCrackAmount(0);
    }

    public void SetSpriteOrder(int layer)
    {
        (Icon.Order, Mold.Order) = (layer, layer - 1);
        for (var i = 0; i < Cracks.Count; i++)
            Cracks[i].Order = layer + 1 + i;
    }

    public void SetScale(float scale) => Mold.Node.LocalScale = new(scale);

    public void SetCrackAmount(float amount)
    {
        CrackedAmount = Math.Clamp(amount, 0, 1);
        var stage = (int)MathF.Round(CrackedAmount * Cracks.Count);
        for (var i = 0; i < Cracks.Count; i++)
            Cracks[i].Node.IsSwitchedOn = i + 1 == stage;
    }

    public void ToggleShadow(bool isShown) => IconShadow.Node.IsSwitchedOn = isShown;
}
