using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Portraits;

/// <summary>A toy that holds still for several pictures.</summary>
internal sealed record PortraitSitting(IReadOnlyList<AssetFile> Assets, string Model, float Turn, float Tilt)
{
    public SKBitmap Take(Action<Material>? dress = null) => PortraitStudio.Take(Assets, Model, Turn, Tilt, dress);
}
