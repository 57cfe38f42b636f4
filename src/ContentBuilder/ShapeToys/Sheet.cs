using System.Numerics;
using System.Text;
using System.Xml.Linq;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.Engine.Content;
using SkiaSharp;

namespace Pelmora.ContentBuilder.ShapeToys;

/// <summary>A clear picture of some area of a toy, drawn on in the toy's own measures.</summary>
internal sealed class Sheet : IDisposable
{
    /// <summary>A view ten units high is sharp on a screen of 1500 rows.</summary>
    public const float Detail = 1.5f;

    public Sheet(SKRect area, float margin)
    {
        area.Inflate(margin, margin);
        // All sheets share one grid, so that one lies on another without blurring.
        var pixels = SKRectI.Ceiling(SKMatrix.CreateScale(Detail, Detail).MapRect(area), outwards: true);
        Area = SKMatrix.CreateScale(1 / Detail, 1 / Detail).MapRect(pixels);
        Bitmap = new(pixels.Width, pixels.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        Canvas = new(Bitmap);
        Canvas.Clear();
        Canvas.SetMatrix(SKMatrix.CreateScaleTranslation(Detail, -Detail, -pixels.Left, pixels.Bottom));
    }

    /// <summary>As y goes up, its "Top" is the lower edge.</summary>
    public SKRect Area { get; }
    public SKBitmap Bitmap { get; }
    public SKCanvas Canvas { get; }

    public void Fill(SKPath path, SKColor color, float blur = 0)
    {
        using var soft = blur > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, blur) : null;
        using var paint = new SKPaint { Color = color, IsAntialias = true, MaskFilter = soft };
        Canvas.DrawPath(path, paint);
    }

    public void Draw(Sheet other)
    {
        var corner = Canvas.TotalMatrix.MapPoint(other.Area.Left, other.Area.Bottom);
        using var kept = new SKAutoCanvasRestore(Canvas);
        Canvas.ResetMatrix();
        Canvas.DrawBitmap(other.Bitmap, MathF.Round(corner.X), MathF.Round(corner.Y), SKSamplingOptions.Default);
    }

    /// <summary>A picture that is as large in a sprite as in a skeleton, and hangs on the given place.</summary>
    public AssetFile[] ToPicture(Source source, string nameEnding, Vector2 pivot)
    {
        var texture = source.Picture(Bitmap, nameEnding + "/texture");
        var size = new Vector2(Area.Width, Area.Height);
        var picture = new XElement(
            "Picture",
            new XAttribute("texture", texture.Name),
            new XAttribute("size", ToyAssembly.Write(size)),
            new XAttribute("pivot", ToyAssembly.Write((pivot - new Vector2(Area.Left, Area.Top)) / size)));
        return [texture, source.Asset("picture", Encoding.UTF8.GetBytes(picture.ToString()), nameEnding)];
    }

    public void Dispose()
    {
        Canvas.Dispose();
        Bitmap.Dispose();
    }
}
