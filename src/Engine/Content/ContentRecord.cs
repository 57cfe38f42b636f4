namespace Pelmora.Engine.Content;

/// <summary>
/// Reads plain records that have a content file to themselves, such as the look of a season. The file's element is named like
/// the class, and so is the kind of the asset; its settings are written like those of components.
/// <code>
/// public sealed class Menu : IAsset&lt;Menu&gt;
/// {
///     public static string Kind => nameof(Menu);
///     public IReadOnlyList&lt;Picture&gt; Dishes { get; set; } = [];
///     public static Menu Read(AssetFile file) => ContentRecord.Read&lt;Menu&gt;(file);
/// }
/// </code>
/// </summary>
public static class ContentRecord
{
    public static T Read<T>(AssetFile file) where T : class
    {
        var record = Activator.CreateInstance<T>();
        ContentTree.Read(file).Fill(record, file.Name);
        return record;
    }
}
