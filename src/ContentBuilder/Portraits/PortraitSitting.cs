using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Portraits;

/// <summary>A toy that holds still for several pictures.</summary>
/// <param name="Pixels">the side of its photos</param>
internal sealed record PortraitSitting(IReadOnlyList<AssetFile> Assets, string Model, float Turn, float Tilt, int Pixels)
{
    public SKBitmap Take(Action<Material>? dress = null) => PortraitStudio.Take(this, dress);
}
