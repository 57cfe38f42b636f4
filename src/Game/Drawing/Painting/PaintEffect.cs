namespace Pelmora.Drawing.Painting;

/// <summary>The splash of a bucket, in the colour that was in it. It goes away by itself.</summary>
public sealed class PaintEffect : Component
{
    public List<Particles> Drops { get; set; } = [];

    public void Setup(Color color) => Drops.ForEach(drops => drops.Color = color);

    protected override void Update()
    {
        if (Drops.TrueForAll(static drops => drops.IsOver))
            Node.Destroy();
    }
}
