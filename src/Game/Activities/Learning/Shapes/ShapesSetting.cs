namespace Pelmora.Activities.Learning.Shapes;

/// <summary>How a shape looks, and whether it is ever asked for.</summary>
public sealed class ShapesSetting
{
    public ShapesType Shape { get; set; }

    /// <summary>White, so that it takes any colour.</summary>
    public required Picture Icon { get; set; }

    /// <summary>Offered only as a wrong choice.</summary>
    public bool IsDecoy { get; set; }
}
