namespace Pelmora.Presentation.Themes;

/// <summary>Colours a material at one time of the year, for everything that it is on.</summary>
public sealed class TimedTintMaterial : TimedObject
{
    private const string ColorName = "_Color";

    private Color? _previousColor;

    public required Material Material { get; set; }
    public Color Tint { get; set; } = Color.White;

    protected override void OnStart()
    {
        if (!IsCurrent)
            return;
        _previousColor = Material.GetColor(ColorName);
        Material.Set(ColorName, Tint);
    }

    protected override void OnDestroyed()
    {
        // Other scenes use the same material.
        if (_previousColor is { } color)
            Material.Set(ColorName, color);
    }
}
