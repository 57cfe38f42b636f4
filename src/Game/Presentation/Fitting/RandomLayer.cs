/*
 * Spawns decorations once, when the component is created, over a Width by Height rectangle centred
 * on its node. The sampler chooses the points, and each gets a random template, scale and, if
 * wanted, turn.
 */
namespace Pelmora.Presentation.Fitting;

/// <summary>Scatters decorations around its node, evenly but without a pattern.</summary>
public sealed class RandomLayer : Component
{
    public IReadOnlyList<Template> Options { get; set; } = [];
    public float MinScale { get; set; } = 1;
    public float MaxScale { get; set; } = 1;

    /// <summary>Between any two of them.</summary>
    public float MinDistance { get; set; } = 1;
    public float Width { get; set; } = 30;
    public float Height { get; set; } = 20;

    /// <summary>How hard it tries to fill each gap.</summary>
    public int Density { get; set; } = 30;
    public bool RandomRotation { get; set; } = true;

    protected override void OnCreated()
    {
        // With no templates there is nothing to pick from.
        if (Options.Count == 0)
            return;
        var chance = Chance;
        foreach (var point in PoissonDiskSampler.SamplePoints(
            Rect.Around(Vector2.Zero, new(Width, Height)), MinDistance, Density))
        {
            var scale = chance.Range(MinScale, MaxScale);
            var turn = RandomRotation ? chance.Range(0f, 360) : 0;
            var decoration = chance.Pick(Options).Spawn(Node);
            // The points lie around zero, so the node's place is added: a node at (10, 5, 2) and a
            // point (-3, 1) give (7, 6, 2).
            decoration.Position = Node.Position + new Vector3(point, 0);
            decoration.WorldAngles = new(0, 0, turn);
            decoration.LocalScale = new(scale);
        }
    }
}
