/*
 * Has the native library walk a glyph's outline and call back for each stroke, which a Skia path
 * builder records. Draw passes a handle to its builder through the native call, and the callbacks
 * turn it back into the builder to add their stroke. The table of callbacks is made once and
 * shared, so whatever belongs to a single drawing travels by that handle.
 */
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Pelmora.Engine.Texts;

/// <summary>
/// Draws the outline of a glyph into a path, through the same library that shapes the letters: asking the picture library for
/// a font has it read all fonts of the computer first.
/// </summary>
internal static unsafe partial class GlyphDrawing
{
    /// <summary>
    /// The pointer in font.Handle belongs to this library, so the calls below must reach the same
    /// one.
    /// </summary>
    private const string Library = "libHarfBuzzSharp";

    // These hold no state; the library wants them once.
    private static readonly nint Pens = MakePens();

    /// <summary>In the units of the font's scale, y up.</summary>
    public static SKPath Draw(HarfBuzzSharp.Font font, uint glyph)
    {
        using var path = new SKPathBuilder();
        // Native code cannot hold a managed reference. The handle gives it a number to pass on and
        // keeps the builder alive meanwhile.
        var handle = GCHandle.Alloc(path);
        try
        {
            // The pens run before this returns, so the handle can be freed right after.
            hb_font_draw_glyph(font.Handle, glyph, Pens, GCHandle.ToIntPtr(handle));
            // Without strokes the path stays empty, which GlyphAtlas takes as no picture. The
            // caller disposes the path. FontFace.OutlineOf scales it: at size 64 a y of 2048
            // becomes 2048 * -64 / 4096 = -32.
            return path.Detach();
        }
        finally
        {
            handle.Free();
        }
    }

    private static nint MakePens()
    {
        var pens = hb_draw_funcs_create();
        // The zeros mean no data of the pen's own and nothing to call on release.
        hb_draw_funcs_set_move_to_func(pens, &MoveTo, 0, 0);
        hb_draw_funcs_set_line_to_func(pens, &LineTo, 0, 0);
        hb_draw_funcs_set_quadratic_to_func(pens, &QuadTo, 0, 0);
        hb_draw_funcs_set_cubic_to_func(pens, &CubicTo, 0, 0);
        hb_draw_funcs_set_close_path_func(pens, &Close, 0, 0);
        return pens;
    }

    /// <summary>
    /// Works only while Draw holds the handle.
    /// </summary>
    private static SKPathBuilder Path(nint handle) => (SKPathBuilder)GCHandle.FromIntPtr(handle).Target!;

    /// <summary>
    /// Only native code can call the pens, and no exception may leave them, as it cannot pass
    /// through native frames.
    /// </summary>
    [UnmanagedCallersOnly]
    private static void MoveTo(nint pens, nint path, nint state, float x, float y, nint data) => Path(path).MoveTo(x, y);

    [UnmanagedCallersOnly]
    private static void LineTo(nint pens, nint path, nint state, float x, float y, nint data) => Path(path).LineTo(x, y);

    [UnmanagedCallersOnly]
    private static void QuadTo(nint pens, nint path, nint state, float pullX, float pullY, float x, float y, nint data) =>
        Path(path).QuadTo(pullX, pullY, x, y);

    /// <summary>
    /// The pulls come in drawing order, the end point last.
    /// </summary>
    [UnmanagedCallersOnly]
    private static void CubicTo(
        nint pens, nint path, nint state, float pullFromX, float pullFromY, float pullToX, float pullToY,
        float x, float y, nint data) =>
        Path(path).CubicTo(pullFromX, pullFromY, pullToX, pullToY, x, y);

    [UnmanagedCallersOnly]
    private static void Close(nint pens, nint path, nint state, nint data) => Path(path).Close();

    [LibraryImport(Library)]
    private static partial nint hb_draw_funcs_create();

    /// <summary>
    /// Nothing checks these pen signatures against the library; a wrong count or order of arguments
    /// would garble the coordinates.
    /// </summary>
    [LibraryImport(Library)]
    private static partial void hb_draw_funcs_set_move_to_func(
        nint pens, delegate* unmanaged<nint, nint, nint, float, float, nint, void> pen, nint data, nint release);

    [LibraryImport(Library)]
    private static partial void hb_draw_funcs_set_line_to_func(
        nint pens, delegate* unmanaged<nint, nint, nint, float, float, nint, void> pen, nint data, nint release);

    [LibraryImport(Library)]
    private static partial void hb_draw_funcs_set_quadratic_to_func(
        nint pens, delegate* unmanaged<nint, nint, nint, float, float, float, float, nint, void> pen, nint data, nint release);

    [LibraryImport(Library)]
    private static partial void hb_draw_funcs_set_cubic_to_func(
        nint pens,
        delegate* unmanaged<nint, nint, nint, float, float, float, float, float, float, nint, void> pen, nint data, nint release);

    [LibraryImport(Library)]
    private static partial void hb_draw_funcs_set_close_path_func(
        nint pens, delegate* unmanaged<nint, nint, nint, nint, void> pen, nint data, nint release);

    /// <summary>
    /// The last argument reaches each pen as its second.
    /// </summary>
    [LibraryImport(Library)]
    private static partial void hb_font_draw_glyph(nint font, uint glyph, nint pens, nint path);
}
