using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Platform;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Portraits;

/// <summary>The game's own renderer, taking one picture after another without a window.</summary>
internal static class PortraitStudio
{
    private const int PhotoSize = 1024;
    private const float FieldOfView = 20;

    private static readonly RenderTarget Film = new(PhotoSize, PhotoSize, samples: 4);

    public static Lazy<GraphicsDevice> Device { get; } = new(GraphicsDevice.CreateOffscreen);

    /// <summary>A toy as seen from the front, on a clear ground.</summary>
    /// <param name="dress">changes copies of its materials</param>
    public static SKBitmap Take(IReadOnlyList<AssetFile> assets, string model, float turn, float tilt, Action<Material>? dress = null)
    {
        using var studio = new App(new() { DataFolder = Path.Combine(BuildCache.Folder, "studio") });
        Renderer.Current.Device = Device.Value;
        Renderer.Current.Quality = PictureQuality.Full;
        // A step gives back what earlier toys have held on the card.
        studio.Step();
        var library = Assets.Current;
        foreach (var asset in assets)
            library.Put(asset);
        var mesh = library.Find<Mesh>(model + "-HD") ?? library.Find<Mesh>(model)!;

        var toy = new Node("Toy") { LocalAngles = new(0, turn, 0) };
        toy.Add<Model>().Mesh = mesh;
        if (dress != null)
            toy.Get<Model>().Materials = [.. mesh.Materials.Select(material => Dress(material.Copy()))];
        var photographer = new Node("Photographer") { LocalAngles = new(tilt, 0, 0) };
        var distance = mesh.Bounds.Size.Length() / 2 / MathF.Sin(FieldOfView / 2 * MathF.PI / 180);
        photographer.Position = Vector3.Transform(mesh.Bounds.Center, toy.LocalRotation) - photographer.Forward * distance;
        var camera = photographer.Add<Camera>();
        (camera.Target, camera.Background, camera.FieldOfView) = (Film, Color.Clear, FieldOfView);
        (camera.Near, camera.Far) = (distance / 10, distance * 3);
        camera.Render();
        return ToBitmap(Film);

        Material Dress(Material material)
        {
            dress(material);
            return material;
        }
    }

    public static SKBitmap ToBitmap(Texture picture)
    {
        using var photo = new SKBitmap(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
        var pixels = picture.GetPixels();
        var row = picture.Width * 4;
        unsafe
        {
            // The game counts rows from the bottom.
            var target = new Span<byte>((void*)photo.GetPixels(), pixels.Length);
            for (var y = 0; y < picture.Height; y++)
                pixels.AsSpan(y * row, row).CopyTo(target[((picture.Height - 1 - y) * row)..]);
        }

        var premultiplied = new SKBitmap(photo.Info.WithAlphaType(SKAlphaType.Premul));
        using var source = photo.PeekPixels();
        source.ReadPixels(premultiplied.Info, premultiplied.GetPixels(), premultiplied.RowBytes);
        return premultiplied;
    }
}
