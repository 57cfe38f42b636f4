namespace Pelmora.Drawing;

/// <summary>The content that all screens around the drawing table share.</summary>
internal static class DrawingContent
{
    public const string Sounds = "audio/coloring";

    public static readonly InvType[] Kinds =
        [InvType.Color, InvType.Tool, InvType.Brush, InvType.Pattern, InvType.Stamp, InvType.Sticker, InvType.Effect];
}
