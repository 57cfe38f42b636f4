using System.Text.Json;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder;

/// <summary>Takes over what the game reads as it was written, once it is sure that it can be read.</summary>
public sealed class CopyBuilder : IBuilder
{
    public IReadOnlyList<string> Endings => [".xml", ".json", ".txt", ".glsl"];
    public bool KeepsResults => false;

    public IEnumerable<AssetFile> Build(Source source)
    {
        if (source.Ending == ".xml")
            source.ReadXml();
        else if (source.Ending == ".json")
            CheckJson(source);
        return [source.Asset(AssetFile.KindOf(source.Path, source.Text), source.Bytes)];
    }

    private static void CheckJson(Source source)
    {
        try
        {
            using var json = JsonDocument.Parse(source.Text);
        }
        catch (JsonException exception)
        {
            throw source.Wrong(exception.Message, (int)(exception.LineNumber ?? 0) + 1);
        }
    }
}
