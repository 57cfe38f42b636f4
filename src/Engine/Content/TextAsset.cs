namespace Pelmora.Engine.Content;

/// <summary>A text of the content, such as a data file.</summary>
public sealed class TextAsset(string name, string text, string source) : IAsset<TextAsset>
{
    public static string Kind => "text";

    public string Name => name;
    public string Text => text;

    /// <summary>The file that a message about it should name.</summary>
    public string Source => source;

    public static TextAsset Read(AssetFile file) => new(file.Name, file.Text, file.Source);
}
