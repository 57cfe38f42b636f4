namespace Pelmora.World.Furniture;

/// <summary>
/// An easel or a frame in the world. It shows the picture that the child has made for it, and a tap begins a new one.
/// </summary>
public sealed class WorldCanvas : Component
{
    private const string MainTexture = "_MainTex";

    /// <summary>The child's picture is saved under this id, so an id that has shipped must never change.</summary>
    public required string CanvasId { get; set; }

    /// <summary>Where the books open as long as nothing hangs here.</summary>
    public string DefaultPageId { get; set; } = "";

    /// <summary>As large as a picture may be; it is trimmed to the shape of the one that it shows.</summary>
    public Sprite? Sheet { get; set; }

    /// <summary>Empty for the main texture.</summary>
    public string MaterialTextureName { get; set; } = "";
    public Picture? DefaultSprite { get; set; }
    public Color Color { get; set; } = Color.White;
    public bool IsGlowCanvas { get; set; }

    /// <summary>A copy of its own, or all canvases would show the same.</summary>
    public Material? CanvasMaterial => Sheet?.OwnMaterials() is [var first, ..] ? first : null;

    public void OnPress()
    {
        if (Attention.IsTaken)
            return;
        if (IsGlowCanvas)
            WorldEnvironment.S_World_Environment?.EnterGlowCanvas(this);
        else
            WorldEnvironment.S_World_Environment?.EnterCanvas(this);
    }

    protected override void OnStart()
    {
        if (Sheet == null || CanvasMaterial is not { } material)
            return;
        if ((Managers.ArtOrganizer.GetWorldCanvasSprite(CanvasId) ?? DefaultSprite) is { } picture)
        {
            var texture = MaterialTextureName.Length > 0 ? MaterialTextureName : MainTexture;
            material.Set(texture, picture.Texture);
            material.SetTiling(texture, picture.Uv.Size);
            material.SetOffset(texture, picture.Uv.Min);
            Sheet.Size = picture.Size * MathF.Min(Sheet.Size.X / picture.Size.X, Sheet.Size.Y / picture.Size.Y);
        }

        material.Set("_Color", Color);
    }
}
