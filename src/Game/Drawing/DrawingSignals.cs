namespace Pelmora.Drawing;

/// <summary>What the tools tell the canvas, and what the canvas tells of the drawing.</summary>
public static class DrawingSignals
{
    extension(SignalType)
    {
        public static SignalType<ToolType> SelectColoringTool => new();
        public static SignalType<float> SelectColoringToolScale => new();
        public static SignalType<SwatchData> SelectColor => new();

        /// <summary>Follows <c>SelectColor</c> from the colour dialog, for screens that know nothing of swatches.</summary>
        public static SignalType<Color> SelectPlainColor => new();

        /// <summary>The id of the brush.</summary>
        public static SignalType<string> SelectBrush => new();

        /// <summary>The id of the pattern.</summary>
        public static SignalType<string> SelectPattern => new();

        /// <summary>The sticker, and its place on the screen.</summary>
        public static SignalType<StickerItem, Vector2> SelectSticker => new();

        public static SignalType<StampItem> SelectStamp => new();
        public static SignalType<SwatchData> SelectStampColor => new();
        public static SignalType<EffectItem> SelectEffect => new();
        public static SignalType<StickerItem> DragSticker => new();
        public static SignalType<Sticker> PlacedSticker => new();
        public static SignalType<Sticker> TransformStickerStart => new();
        public static SignalType<Sticker> TransformStickerEnd => new();
        public static SignalType<Sticker> DrawSticker => new();
        public static SignalType RemoveActiveSticker => new();
        public static SignalType<Sticker> RemovedSticker => new();
        public static SignalType Undo => new();
        public static SignalType Redo => new();
        public static SignalType UndoItemAdded => new();
        public static SignalType RefreshColoringPage => new();
        public static SignalType ColoringLinesLoaded => new();
        public static SignalType ColoringStrokeBegan => new();
        public static SignalType ColoringStrokeEnded => new();
        public static SignalType ColoringStrokeSaved => new();
        public static SignalType TracingRedrawComplete => new();
        public static SignalType ColoringToolsOpened => new();
        public static SignalType<ColorDrawer> ColoringDrawerClosed => new();

        /// <summary>The id of the page, and its kind.</summary>
        public static SignalType<string, ColoringType> DeleteColoringPage => new();
    }
}
