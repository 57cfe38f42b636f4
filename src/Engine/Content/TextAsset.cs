namespace Pelmora.Engine.Content;

/// <summary>A text of the content, such as a data file.</summary>
public sealed class TextAsset(string name, string text) : IAsset<TextAsset>
{
    public static string Kind => "text";

    public string Name => name;
    public string Text => text;

    public static TextAsset Read(AssetFile file) => new(file.Name, file.Text);
}
