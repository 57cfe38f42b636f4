/*
 * Turns one page drawing into its textures and thumbnail: PageReader reads the XML into shapes,
 * LineArt draws them, and PageColors dyes the results where the settings ask for it. Problems
 * found in the page stop the build before any asset is made. The bitmaps are dyed in place, so
 * this must come before they are handed to the source as assets.
 */
using System.Text;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.Engine.Content;

namespace Pelmora.ContentBuilder.Coloring;

/// <summary>Makes the three pictures of a colouring page: "Whale" (the lines), "Whale_Regions" and "Whale_Thumb".</summary>
public sealed class PageBuilder : IBuilder
{
    private const int ThumbWidth = 640;
    private const int ThumbHeight = 480;

    public IReadOnlyList<string> Endings => [".page.xml"];
    public IReadOnlyList<string> Settings => ["ink", "paper"];

    public IEnumerable<AssetFile> Build(Source source)
    {
        using var page = new LineArt(new PageReader(source).Read());
        if (page.Problems.ToArray() is { Length: > 0 } problems)
            throw source.Wrong(string.Join("; ", problems));

        // Its colours are names, which must not be mixed.
        var exactly = Encoding.UTF8.GetBytes($"""<Picture texture="{source.Name}_Regions/texture" filter="Pixels" />""");
        using var lines = page.DrawInk();
        using var regions = page.DrawRegions();
        using var thumb = Scaling.Shrink(page.Page, ThumbWidth, ThumbHeight);
        // An empty "ink" setting gives null here, so "paper" alone changes nothing. The regions
        // stay undyed.
        if (PageColors.Of(source) is { } colors)
        {
            colors.DyeLines(lines);
            colors.DyePage(thumb);
        }

        return
        [
            source.ExactPicture(lines),
            source.ExactPicture(regions, "_Regions/texture"),
            source.Asset("picture", exactly, "_Regions"),
            source.Picture(thumb, "_Thumb"),
        ];
    }
}
