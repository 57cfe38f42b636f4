namespace Pelmora.Activities.Learning.Shapes;

/// <summary>A place in a toy that waits for its shape.</summary>
public sealed class ShapesObjectPart
{
    public ShapesType Shape { get; set; }

    /// <summary>What is seen once it is filled.</summary>
    public IReadOnlyList<Sprite> Parts { get; set; } = [];

    /// <summary>A dropped shape takes this node's place, turn and size.</summary>
    public required Node ShapePos { get; set; }
    public required Sprite Outline { get; set; }

    /// <summary>Where the shape can be dropped; off once it is filled.</summary>
    public required FlatCollider ColliderRef { get; set; }

    internal void ShowPicture(bool show)
    {
        foreach (var sprite in Parts)
            sprite.Enabled = show;
    }
}
