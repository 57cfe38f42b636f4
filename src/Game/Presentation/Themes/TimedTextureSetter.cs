namespace Pelmora.Presentation.Themes;

public sealed class TimedTexture : TimeOfYear
{
    public required Texture Texture { get; set; }
}

/// <summary>Covers a thing with the first texture whose time has come; without any, it stays as it is.</summary>
public sealed class TimedTextureSetter : Component
{
    /// <summary>None is the one beside it.</summary>
    public Drawable? Renderer { get; set; }
    public IReadOnlyList<TimedTexture> TimedTextures { get; set; } = [];

    /// <summary>What its material calls the texture.</summary>
    public string MaterialTextureID { get; set; } = "_MainTex";

    protected override void OnStart()
    {
        if (TimedTextures.FirstOrDefault(texture => texture.IsCurrent) is not { } current)
            return;
        if ((Renderer ?? Node.Find<Drawable>())?.OwnMaterials() is [var material, ..])
            material.Set(MaterialTextureID, current.Texture);
    }
}
