namespace Pelmora.Presentation;

/// <summary>Pictures by the names under which a screen asks for them.</summary>
public sealed class SpriteLibrary : IAsset<SpriteLibrary>
{
    public static string Kind => nameof(SpriteLibrary);

    public IReadOnlyList<SpriteEntry> Entries { get; set; } = [];

    public static SpriteLibrary Read(AssetFile file) => ContentRecord.Read<SpriteLibrary>(file);

    /// <summary>The first one of that name.</summary>
    public Picture? GetSprite(string id) => Entries.FirstOrDefault(entry => entry.Id == id)?.Sprite;
}

public class SpriteEntry
{
    public string Id { get; set; } = "";
    public required Picture Sprite { get; set; }
}
