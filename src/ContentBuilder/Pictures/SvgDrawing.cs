/*
 * Reads SVG text into a picture and draws it, centred and undistorted, at whatever size is asked
 * for. Read is the only way in: it checks the elements of own drawings, lets packs pass unchecked,
 * and turns parse errors and empty drawings into errors of the source. Draw makes a new bitmap for
 * the caller to dispose, and DrawInto does the placing for it on any canvas.
 */
using System.Xml;
using System.Xml.Linq;
using SkiaSharp;
using Svg.Skia;

namespace Pelmora.ContentBuilder.Pictures;

/// <summary>A drawing made of shapes, which can be drawn at any size.</summary>
public sealed class SvgDrawing : IDisposable
{
    /// <summary>
    /// Makes the picture below and has to live as long as it is drawn.
    /// </summary>
    private readonly SKSvg _svg = new();
    private readonly SKPicture _picture;

    private SvgDrawing(string text) =>
        _picture = _svg.FromSvg(text) ?? throw new InvalidDataException("there is nothing to draw in it");

    public float Width => _picture.CullRect.Width;
    public float Height => _picture.CullRect.Height;

    /// <param name="isPack">packs may use what is slow or looks different elsewhere, and is left out of our own drawings</param>
    public static SvgDrawing Read(Source source, string text, bool isPack = false)
    {
        try
        {
            // Line numbers are kept so that an error can point to the element at fault.
            if (!isPack)
                Check(source, XDocument.Parse(text, LoadOptions.SetLineInfo).Root!);
            return new(text);
        }
        catch (XmlException exception)
        {
            throw source.Wrong(exception.Message, exception.LineNumber);
        }
        catch (InvalidDataException exception)
        {
            throw source.Wrong(exception.Message);
        }
    }

    /// <summary>As large as fits, in the middle of a clear picture.</summary>
    public SKBitmap Draw(int width, int height)
    {
        var bitmap = new SKBitmap(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear();
        DrawInto(canvas, new(0, 0, width, height));
        return bitmap;
    }

    public void DrawInto(SKCanvas canvas, SKRect place)
    {
        // The smaller ratio lets both sides fit. A drawing of 100 by 50 in a place of 200 by 200
        // is scaled by 2 and starts 50 below the top.
        var scale = MathF.Min(place.Width / Width, place.Height / Height);
        canvas.Save();
        canvas.Translate(place.MidX - Width * scale / 2, place.MidY - Height * scale / 2);
        canvas.Scale(scale);
        // The picture's bounds need not begin at 0. This shift is the last one set, so it acts
        // first, in the drawing's own units.
        canvas.Translate(-_picture.CullRect.Left, -_picture.CullRect.Top);
        canvas.DrawPicture(_picture);
        canvas.Restore();
    }

    public void Dispose() => _svg.Dispose();

    private static void Check(Source source, XElement root)
    {
        foreach (var element in root.DescendantsAndSelf())
        {
            // The local name is compared, so a namespace or prefix makes no difference.
            if (element.Name.LocalName == "text")
                throw source.Wrong("words are drawn as paths, since a 'text' looks different on every machine", element);
            if (element.Name.LocalName == "filter")
                throw source.Wrong("own drawings do without a 'filter'", element);
            if (((string?)element.Attribute("style"))?.Contains("transform", StringComparison.Ordinal) == true)
                throw source.Wrong("'transform' is an attribute; in a style it has no effect", element);
        }
    }
}
