namespace Pelmora.WorldProps.Habitats.Cave;

/// <summary>A jewel that gives its colour to the pool that it is dropped into.</summary>
public sealed class ColorJewel : EnvObject
{
    public required IReadOnlyList<Color> JewelColors { get; set; }

    /// <summary>The shape for each colour; the last one serves for all further colours.</summary>
    public required IReadOnlyList<Mesh> Sprites { get; set; }
    public required Model Image { get; set; }

    public Color MyColor { get; private set; }

    /// <summary>Gives it a colour by chance.</summary>
    public void Initialize()
    {
        var index = Chance.Range(0, JewelColors.Count);
        Image.Mesh = Sprites[Math.Min(index, Sprites.Count - 1)];
        Image.Color = MyColor = JewelColors[index];
    }

    public override void StartDrag(Vector2 position) => Signal.Send(SignalType.CaveJewelPickedUp, this);

    public override void EndDrop()
    {
        base.EndDrop();
        Signal.Send(SignalType.CaveJewelDropped, this);
    }
}
