/*
 * Draws an SVG at its own size and then paints its Place elements over it in document order, so
 * later ones cover earlier ones. Names ending in ".clay" are built as models and photographed by
 * Portrait; others are read as pack drawings. The caller owns the bitmap returned.
 */
using System.Xml.Linq;
using Pelmora.ContentBuilder.Models;
using Pelmora.ContentBuilder.Portraits;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Pictures;

/// <summary>
/// One picture of a drawing and what is stuck on top of it, each by its middle: pictures of the pack, and toys as seen from the
/// front.
/// <c>&lt;Place from="pack:fox" x="300" y="500" size="280" turn="-8" flip="true" /&gt;</c>
/// </summary>
public static class Collage
{
    private static readonly ModelBuilder Toys = new();

    public static SKBitmap Draw(Source source)
    {
        var svg = source.ReadXml();
        // Kept in an array because the elements are taken out of the SVG before it is drawn, yet
        // are still needed afterwards.
        XElement[] places = [.. svg.Elements(svg.Name.Namespace + "Place")];
        places.Remove();
        using var ground = SvgDrawing.Read(source, svg.ToString());
        var picture = ground.Draw((int)ground.Width, (int)ground.Height);
        using var canvas = new SKCanvas(picture);
        foreach (var place in places)
        {
            var from = (string?)place.Attribute("from") ?? throw source.Wrong("'from' is missing", place);
            // Undoes the move, turn and flip at the end of each pass, so they don't add up from
            // one place to the next.
            using var kept = new SKAutoCanvasRestore(canvas);
            var half = Number(place, "size") / 2;
            var room = new SKRect(-half, -half, half, half);
            canvas.Translate(Number(place, "x"), Number(place, "y"));
            canvas.RotateDegrees(Number(place, "turn"));
            // The last transformation reaches the figure first: it is mirrored, then turned, then
            // moved, so a flip doesn't reverse the direction of the turn.
            canvas.Scale((bool?)place.Attribute("flip") == true ? -1 : 1, 1);
            if (from.EndsWith(".clay", StringComparison.Ordinal))
            {
                using var toy = Portrait(source, from, (int)(half * 2));
                canvas.DrawBitmap(toy, room, Scaling.Crisp);
            }
            else
            {
                using var figure = SvgDrawing.Read(source, source.ReadText(from, place), isPack: true);
                figure.DrawInto(canvas, room);
            }
        }

        return picture;
    }

    private static SKBitmap Portrait(Source source, string from, int size)
    {
        var sitting = new PortraitSitting(source.ReadBuilt(from, Toys), Path.GetFileNameWithoutExtension(from), 0, 8,
            PortraitBuilder.PhotoSizeFor(size));
        using var photo = sitting.Take();
        return PortraitBuilder.Fit(photo, Sticker.BoundsOf(photo), size);
    }

    /// <summary>
    /// A missing attribute counts as 0, which leaves the figure unturned or at the edge; text that
    /// is no number throws.
    /// </summary>
    private static float Number(XElement place, string name) => (float?)place.Attribute(name) ?? 0;
}
