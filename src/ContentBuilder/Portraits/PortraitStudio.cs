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
    private const float FieldOfView = 20;
    private const float Margin = 1.03f;

    private static readonly Dictionary<int, RenderTarget> Plates = [];

    public static Lazy<GraphicsDevice> Device { get; } = new(GraphicsDevice.CreateOffscreen);

    /// <summary>Does something in an empty game that has these assets and can draw.</summary>
    public static T Work<T>(IEnumerable<AssetFile> assets, Func<T> work) => MainThread.Run(() =>
    {
        using var studio = new App(new() { DataFolder = Path.Combine(BuildCache.Folder, "studio") });
        Renderer.Current.Device = Device.Value;
        Renderer.Current.Quality = PictureQuality.Full;
        // A step gives back what earlier toys have held on the card.
        studio.Step();
        foreach (var asset in assets)
            Assets.Current.Put(asset);
        return work();
    });

    /// <summary>
    /// What a camera draws into. The collector does not see the card's memory, so there is only one of each size.
    /// </summary>
    public static RenderTarget PlateOf(int size) =>
        Plates.TryGetValue(size, out var known) ? known : Plates[size] = new(size, size, samples: 4);

    /// <summary>A toy as seen from the front, on a clear ground, which it nearly fills.</summary>
    /// <param name="dress">changes copies of its materials</param>
    public static SKBitmap Take(PortraitSitting sitting, Action<Material>? dress) => Work(sitting.Assets, () =>
    {
        var mesh = Assets.Current.Find<Mesh>(sitting.Model + "-HD") ?? Assets.Current.Find<Mesh>(sitting.Model)!;
        var toy = new Node("Toy") { LocalAngles = new(0, sitting.Turn, 0) };
        toy.Add<Model>().Mesh = mesh;
        if (dress != null)
        {
            Material[] materials = [.. mesh.Materials.Select(material => material.Copy())];
            Array.ForEach(materials, dress);
            toy.Get<Model>().Materials = materials;
        }

        // A large toy is far from the camera, and is not to fade for that.
        var air = toy.Add<Surroundings>();
        air.HazeColor = air.HazeColor.WithAlpha(0);

        var photographer = new Node("Photographer") { LocalAngles = new(sitting.Tilt, 0, 0) };
        var distance = mesh.Bounds.Size.Length() / 2 / MathF.Sin(float.DegreesToRadians(FieldOfView / 2));
        photographer.Position = Vector3.Transform(mesh.Bounds.Center, toy.LocalRotation) - photographer.Forward * distance;
        var camera = photographer.Add<Camera>();
        (camera.Target, camera.Background) = (PlateOf(sitting.Pixels), Color.Clear);
        (camera.Near, camera.Far) = (distance / 10, distance * 3);
        camera.FieldOfView = AngleOf(mesh, toy.WorldMatrix * photographer.WorldToLocal);
        camera.Render();
        return ToBitmap(camera.Target);
    });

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

    /// <summary>The narrowest view that holds the whole toy.</summary>
    private static float AngleOf(Mesh mesh, Matrix4x4 toCamera)
    {
        var widest = mesh.Positions.Select(place => Vector3.Transform(place, toCamera))
            .Max(seen => MathF.Max(MathF.Abs(seen.X), MathF.Abs(seen.Y)) / seen.Z);
        return 2 * float.RadiansToDegrees(MathF.Atan(widest * Margin));
    }
}
