/*
 * Paints lumps with a colour gradient and then shades the finished pixels as if the form were
 * puffed up. Draw lays each lump with its shadow over those before it, while DrawWithoutShadow
 * makes a single lump and also serves ShapeTokenBuilder. Light takes the alpha of the pixels as
 * the form, has Slopes blur it into heights, and lets Lit colour each pixel by the way it faces.
 * The caller owns the returned sheet and disposes of it.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Pelmora.ContentBuilder.Pictures;
using SkiaSharp;

namespace Pelmora.ContentBuilder.ShapeToys;

/// <summary>Makes flat forms look like something to squeeze: puffed up, lit from the upper left, each with its shadow.</summary>
internal static class Vinyl
{
    private const float ShadowBlur = 5;

    /// <summary>With y down, as rows of pixels go.</summary>
    private static readonly Vector3 Sun = Vector3.Normalize(new(-0.42f, -0.62f, 0.66f));
    /// <summary>
    /// Halfway between the sun and the viewer; a surface facing this way shines the most.
    /// </summary>
    private static readonly Vector3 Shine = Vector3.Normalize(Sun + Vector3.UnitZ);
    private static readonly Vector3 ShadeTint = new(0.8f, 0.7f, 0.82f);

    /// <summary>
    /// Needs at least one lump, as Aggregate fails on an empty list.
    /// </summary>
    public static Sheet Draw(IReadOnlyList<Lump> lumps)
    {
        // The shadow sinks by 5 and its blur fades out over about 15 more, which makes the margin
        // of 20.
        var sheet = new Sheet(lumps.Select(lump => lump.Path.TightBounds).Aggregate(SKRect.Union), ShadowBlur * 4);
        foreach (var lump in lumps)
        {
            using (new SKAutoCanvasRestore(sheet.Canvas))
            {
                // y goes up on the canvas, so the minus moves the shadow down, away from the
                // light.
                sheet.Canvas.Translate(1, -ShadowBlur);
                sheet.Fill(lump.Path, ToyColor.Plum.WithAlpha(60), ShadowBlur);
            }

            // Each lump gets a sheet of its own, because Light would otherwise take all the lumps
            // for one form.
            using var own = DrawWithoutShadow(lump);
            sheet.Draw(own);
        }

        return sheet;
    }

    public static Sheet DrawWithoutShadow(Lump lump)
    {
        var area = lump.Path.TightBounds;
        // The margin keeps clear pixels around the form, so that Slopes finds a neighbour on each
        // side of a covered pixel.
        var sheet = new Sheet(area, 2);
        // "Bottom" is the upper edge here. For a form from 0 to 100 the gradient runs from 115
        // down to 25, and below that the lower colour stays.
        using var colors = SKShader.CreateLinearGradient(
            new(0, area.Bottom + area.Height * 0.15f), new(0, area.Top + area.Height * 0.25f),
            [lump.Color.Top, lump.Color.Bottom], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = colors, IsAntialias = true };
        sheet.Canvas.DrawPath(lump.Path, paint);
        using var onTop = new SKPaint { BlendMode = SKBlendMode.SrcATop };
        // The layer is merged only where the form already has cover, so not even a blurred spot
        // reaches past its edge. Restore must come before Light, which reads the bitmap.
        sheet.Canvas.SaveLayer(onTop);
        foreach (var spot in lump.Spots)
            sheet.Fill(spot.Path, spot.Color, spot.Blur);
        sheet.Canvas.Restore();
        Light(sheet.Bitmap, lump.Path);
        return sheet;
    }

    private static void Light(SKBitmap bitmap, SKPath outline)
    {
        var pixels = MemoryMarshal.Cast<byte, uint>(bitmap.GetPixelSpan());
        var cover = new float[pixels.Length];
        for (var i = 0; i < cover.Length; i++)
            cover[i] = (pixels[i] >> 24) / 255f;

        // A blurred form falls away towards its edge: a wide blur makes the belly, a narrow one rounds the rim.
        var halfThickness = 2 * cover.Sum() / (LengthOf(outline) * Sheet.Detail);
        // Twice the area through the length of the outline is the radius for a circle. A radius of
        // 40 units is 60 pixels, so the belly is blurred by 30 and the rim by 8.1.
        var belly = new Slopes(cover, bitmap.Width, halfThickness * 0.5f);
        var rim = new Slopes(cover, bitmap.Width, 1.5f + halfThickness * 0.11f);
        for (var i = 0; i < pixels.Length; i++)
        {
            if (cover[i] == 0)
                continue;
            // The pixels hold colours multiplied by their alpha, red in the lowest byte. They are
            // divided here for the lighting and multiplied again below, so no channel exceeds its
            // alpha.
            var color = new Vector3(pixels[i] & 255, pixels[i] >> 8 & 255, pixels[i] >> 16 & 255) / (255 * cover[i]);
            var facing = Vector3.Normalize(new(-(belly[i] * 1.3f + rim[i] * 1.9f), 1));
            var lit = Vector3.Clamp(Lit(color, facing), Vector3.Zero, Vector3.One) * (255 * cover[i]);
            pixels[i] = pixels[i] & 0xFF000000 | (uint)lit.Z << 16 | (uint)lit.Y << 8 | (uint)lit.X;
        }

        // The pixels were changed behind the bitmap's back, and it is still to be drawn or saved.
        bitmap.NotifyPixelsChanged();
    }

    private static Vector3 Lit(Vector3 color, Vector3 facing)
    {
        // A flat place faces the viewer and comes out as 0, so it keeps its own colour.
        var sun = Vector3.Dot(facing, Sun) - Sun.Z;
        // Shade is a deeper colour, never a grey one.
        var shade = color * Vector3.SquareRoot(color) * ShadeTint;
        var lit = sun < 0 ? Vector3.Lerp(color, shade, -sun * 0.95f) : Vector3.Lerp(color, Vector3.One, sun * 0.3f);
        return Vector3.Lerp(lit, Vector3.One, 0.24f * MathF.Pow(MathF.Max(0, Vector3.Dot(facing, Shine)), 45));
    }

    private static float LengthOf(SKPath outline)
    {
        // The measure knows one contour at a time, so the edges of holes have to be added up too.
        using var measure = new SKPathMeasure(outline);
        var length = measure.Length;
        while (measure.NextContour())
            length += measure.Length;
        return length;
    }

    /// <summary>How steeply a blurred form rises at each pixel; as steep at its edge however wide the blur is.</summary>
    private sealed class Slopes
    {
        private const int Passes = 3;

        private readonly float[] _heights;
        private readonly int _width;
        private readonly int _reach;

        /// <summary>
        /// Works on a copy of the cover, as both blurs start from the same crisp form. Rows first
        /// and then columns give a blur in all directions.
        /// </summary>
        public Slopes(float[] cover, int width, float blur)
        {
            (_heights, _width, _reach) = ([.. cover], width, Math.Max(1, (int)blur));
            var height = cover.Length / width;
            for (var row = 0; row < height; row++)
                Blur(row * width, 1, width);
            for (var column = 0; column < width; column++)
                Blur(column, width, height);
        }

        /// <summary>Not for the outermost pixels.</summary>
        public Vector2 this[int pixel] =>
            new Vector2(_heights[pixel + 1] - _heights[pixel - 1], _heights[pixel + _width] - _heights[pixel - _width])
            * (_reach + 0.5f) / 2;

        private void Blur(int first, int step, int count)
        {
            // Three passes spread a line by three reaches. The rest of the margin stays zero, so
            // that each running sum can begin at 0 and no pass needs the cells it leaves
            // unwritten.
            var margin = _reach * (Passes + 2) + 1;
            var (line, next) = (new float[count + 2 * margin], new float[count + 2 * margin]);
            for (var i = 0; i < count; i++)
                line[margin + i] = _heights[first + i * step];
            for (var pass = 0; pass < Passes; pass++)
            {
                var sum = 0f;
                for (var i = _reach + 1; i < line.Length - _reach; i++)
                {
                    sum += line[i + _reach] - line[i - _reach - 1];
                    next[i] = sum / (2 * _reach + 1);
                }

                (line, next) = (next, line);
            }

            for (var i = 0; i < count; i++)
                _heights[first + i * step] = line[margin + i];
        }
    }
}
