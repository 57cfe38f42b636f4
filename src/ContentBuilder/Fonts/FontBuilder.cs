using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Fonts;

/// <summary>Brings fonts into TrueType form; those of the packs come packed for the web.</summary>
public sealed class FontBuilder : IBuilder
{
    public IReadOnlyList<string> Endings => [".font", ".ttf"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        if (source.Ending == ".ttf")
            return [source.Asset("font", source.Bytes)];
        if (WebFont.Unpack(source.Read(source.Setting("from")).Span) is not { } font)
            throw source.Wrong($"'{source.Setting("from")}' is no WOFF font");
        return [source.Asset("font", font)];
    }
}
