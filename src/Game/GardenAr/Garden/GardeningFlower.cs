namespace Pelmora.GardenAr.Garden;

/// <summary>One flower of a plant, in the three colours of its water.</summary>
public sealed class GardeningFlower : Component
{
    private Node? _plantTransform;
    private float _scalePercent = 1;

    public required Model Renderer { get; set; }

    /// <summary>Where a butterfly lands; it stands upright on this node.</summary>
    public required Node ButterflyLandPoint { get; set; }
    public bool CanUseTertiaryColor { get; set; } = true;

    public Color PrimaryColor { get; private set; }
    public Color SecondaryColor { get; private set; }
    public Color TertiaryColor { get; private set; }

    /// <summary>A butterfly is on its way here.</summary>
    public bool HasButterfly { get; set; }

    /// <summary>It keeps its size while the plant moves.</summary>
    public bool KeepScaleConstant { get; set; }

    /// <param name="plantTransform">the body that it sits on</param>
    public void Initialize(Node plantTransform, float rotation, Color primaryColor, Color secondaryColor, Color tertiaryColor)
    {
        _plantTransform = plantTransform;
        _scalePercent = ShareOf(plantTransform) ?? 1;
        Node.LocalAngles = new(0, 0, rotation);
        (PrimaryColor, SecondaryColor, TertiaryColor) = (primaryColor, secondaryColor, tertiaryColor);
        foreach (var material in Renderer.OwnMaterials())
        {
            material.Set("_ColorPrimary", primaryColor);
            material.Set("_ColorSecondary", secondaryColor);
            if (CanUseTertiaryColor)
                material.Set("_ColorTertiary", tertiaryColor);
        }
    }

    protected override void LateUpdate()
    {
        if (KeepScaleConstant && _plantTransform.Exists() && ShareOf(_plantTransform) is { } share)
            Node.LocalScale *= _scalePercent / share;
    }

    /// <summary>Its size as a share of the plant's; none while the plant has grown out of nothing only just now.</summary>
    private float? ShareOf(Node plant) =>
        (Node.WorldScale.X, plant.WorldScale.X) is var (own, all) && MathF.Abs(own) > 1e-5f && MathF.Abs(all) > 1e-5f
            ? own / all
            : null;
}
