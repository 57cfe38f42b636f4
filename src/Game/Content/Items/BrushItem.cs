namespace Pelmora.Content.Items;

/// <summary>A way of painting; what the values mean, <see cref="BrushData"/> says.</summary>
public sealed class BrushItem : BaseInventoryData
{
    public Material? BrushMaterial { get; set; }
    public Mesh? BrushMesh { get; set; }

    /// <summary>The template that the mesh has come from.</summary>
    public string BrushMeshPrefabName { get; set; } = "";
    public Texture? Tip { get; set; }
    public Texture? Pattern { get; set; }
    public Texture? ExtraImage { get; set; }
    public Material? StrokeMaterial { get; set; }
    public float Size { get; set; }
    public float Spacing { get; set; }
    public float AlphaMultiplier { get; set; }
    public float PatternScale { get; set; }
    public float TaperLength { get; set; }
    public EaseType TaperEaseType { get; set; }
    public float Rotation { get; set; }
    public float StrokeOpacity { get; set; } = 1;
    public int ExtraDotDabs { get; set; }
    public bool RandomRotation { get; set; }
    public bool GlitterMask { get; set; }
    public SoundId SoundId { get; set; }

    /// <summary>Takes over everything of the other brush but its group, so that a painter can change its own one.</summary>
    public void ApplyItem(BrushItem other)
    {
        (Id, BrushMeshPrefabName) = (other.Id, other.BrushMeshPrefabName);
        (BrushMaterial, BrushMesh, StrokeMaterial) = (other.BrushMaterial, other.BrushMesh, other.StrokeMaterial);
        (Tip, Pattern, ExtraImage) = (other.Tip, other.Pattern, other.ExtraImage);
        (Size, Spacing, AlphaMultiplier, PatternScale) = (other.Size, other.Spacing, other.AlphaMultiplier, other.PatternScale);
        (TaperLength, TaperEaseType, Rotation, StrokeOpacity) =
            (other.TaperLength, other.TaperEaseType, other.Rotation, other.StrokeOpacity);
        (ExtraDotDabs, RandomRotation, GlitterMask, SoundId) =
            (other.ExtraDotDabs, other.RandomRotation, other.GlitterMask, other.SoundId);
    }
}
