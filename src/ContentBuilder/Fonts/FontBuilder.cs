using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Fonts;

/// <summary>
/// Brings fonts into TrueType form; those of the packs come packed for the web, one file for each weight and set of letters,
/// and are named one after the other: <c>from="pack:A-500.woff pack:A-700.woff"</c>.
/// </summary>
public sealed class FontBuilder : IBuilder
{
    public IReadOnlyList<string> Endings => [".font", ".ttf"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        if (source.Ending == ".ttf")
            return [source.Asset("font", source.Bytes)];
        var fonts = source.Setting("from").Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries)
            .Select(file => WebFont.Unpack(source.Read(file).Span) ?? throw source.Wrong($"'{file}' is no WOFF font"));
        return [source.Asset("font", FontCollection.Join([.. fonts]))];
    }
}
