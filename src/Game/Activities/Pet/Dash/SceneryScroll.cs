namespace Pelmora.Activities.Pet.Dash;

/// <summary>A far picture that goes with the camera, and slides within itself more slowly than the street goes by.</summary>
public sealed class SceneryScroll : Component
{
    private Material? _material;

    /// <summary>How many units wide the picture is.</summary>
    public float Size { get; set; } = 40;

    /// <summary>Its share of the street's speed.</summary>
    public float Multiplier { get; set; } = 0.5f;

    public void SetTotalDistance(float distance)
    {
        _material ??= Node.Get<Drawable>().OwnMaterials()[0];
        _material.SetOffset("_MainTex", _material.GetOffset("_MainTex") with { X = distance / Size * Multiplier % 1 });
    }
}
