using System.Numerics;
using System.Text.Json;
using Pelmora.ContentBuilder.Animation;
using Pelmora.ContentBuilder.Models;
using Pelmora.ContentBuilder.Pictures;
using Pelmora.ContentBuilder.Portraits;
using Pelmora.Engine.Animation;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Videos.Casting;

/// <summary>One photo of a toy, and where its corners lay in the studio's picture.</summary>
internal sealed record Pose(int Left, int Top, int Right, int Bottom, byte[] Photo);

/// <summary>A movement of a toy, photo by photo.</summary>
internal sealed record Take(string Name, bool Loops, Pose[] Poses);

/// <summary>Photographs toys for the films, standing still or in their movements. Each line of a cast is a toy.</summary>
public sealed class CastBuilder : IBuilder
{
    public const string Kind = "actor";
    public const int PosesPerSecond = 15;

    /// <summary>The picture is this much larger than the toy at rest, for jumps and for arms that are stretched out.</summary>
    private const float Room = 1.7f;
    private const int PhotoQuality = 96;

    public IReadOnlyList<string> Endings => [".cast"];
    public bool OneByOne => true;

    public IEnumerable<AssetFile> Build(Source source) =>
    [
        .. ScriptLine.ReadAll(source.Path, source.Text).Select(line =>
            new AssetFile(Kind, line.Next("a name"), source.Path, JsonSerializer.SerializeToUtf8Bytes(Shoot(source, line)))),
    ];

    private static Take[] Shoot(Source source, ScriptLine line)
    {
        var models = line.Next("a model").Split(',');
        var (look, clips, moves) = (line.Words("look"), line.Words("clips"), line.Words("moves"));
        var (pixels, turn, tilt) = (line.Positive("pixels", 400), line.Number("turn", 0), line.Number("tilt", 8));
        line.End();

        using var studio = new App(new() { DataFolder = Path.Combine(BuildCache.Folder, "studio") });
        Renderer.Current.Device = PortraitStudio.Device.Value;
        Renderer.Current.Quality = PictureQuality.Full;
        var toy = new Node("Toy") { LocalAngles = new(0, turn, 0) };
        foreach (var model in models)
            toy.Add(new Model { Mesh = Load<Mesh>(source, model + ".clay", new ModelBuilder()) });
        toy.Add(new Look { Name = string.Join(' ', look) });
        toy.Add(new Face { BlinksEvery = new(1e6f) });
        var player = new ClipPlayer { PlaysAtOnce = false, Speed = 0 };
        player.Clips = clips is [var file] ? Load<ClipSet>(source, file + ".clips", new AnimationBuilder()) : null;
        toy.Add(player);
        studio.Step();

        var camera = AimAt(toy, pixels, tilt);
        return moves.Length == 0 ? [new("still", true, [Photograph(camera).Result])] : [.. moves.Select(Record)];

        Take Record(string move)
        {
            var clip = player.Clips?.Find(move) ?? throw line.Wrong($"there is no movement '{move}'");
            var poses = new Task<Pose>[Math.Max(1, (int)MathF.Round(clip.Length * PosesPerSecond))];
            player.Play(move);
            for (var i = 0; i < poses.Length; i++)
            {
                player.Time = clip.Length * i / poses.Length;
                studio.Step();
                poses[i] = Photograph(camera);
            }

            return new(move, clip.Loops, Task.WhenAll(poses).Result);
        }
    }

    private static T Load<T>(Source source, string file, IBuilder builder) where T : class, IAsset<T>
    {
        foreach (var asset in source.ReadBuilt(file, builder))
            Assets.Current.Put(asset);
        return Assets.Current.Find<T>(Path.GetFileNameWithoutExtension(file))!;
    }

    private static Camera AimAt(Node toy, float pixels, float tilt)
    {
        var bounds = toy.FindAll<Drawable>().Select(part => part.Bounds).Aggregate((all, one) => all.Including(one));
        var side = MathF.Max(bounds.Size.X, bounds.Size.Y);
        var photographer = new Node("Photographer") { LocalAngles = new Vector3(tilt, 0, 0) };
        photographer.Position = bounds.Center - photographer.Forward * 4 * side;
        var camera = photographer.Add<Camera>();
        (camera.IsOrthographic, camera.Size, camera.Background) = (true, side * Room / 2, Color.Clear);
        camera.Target = new RenderTarget((int)(pixels * Room), (int)(pixels * Room), samples: 4);
        return camera;
    }

    /// <summary>The photo is packed on another thread, while the toy moves on.</summary>
    private static Task<Pose> Photograph(Camera camera)
    {
        camera.Render();
        var photo = PortraitStudio.ToBitmap(camera.Target!);
        return Task.Run(() =>
        {
            using (photo)
            {
                var shape = SKRectI.Intersect(SKRectI.Inflate(SKRectI.Round(Sticker.BoundsOf(photo)), 2, 2), photo.Info.Rect);
                using var all = photo.PeekPixels();
                using var part = all.ExtractSubset(shape)!;
                using var packed = part.Encode(SKEncodedImageFormat.Webp, PhotoQuality)!;
                return new Pose(shape.Left, shape.Top, shape.Right, shape.Bottom, packed.ToArray());
            }
        });
    }
}
