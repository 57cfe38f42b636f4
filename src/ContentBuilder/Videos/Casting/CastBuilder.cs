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
    public const int PosesPerSecond = 15;

    private const string Kind = "actor";
    private const string Actor = "actor";
    private const string Still = "still";

    /// <summary>The picture is this much larger than the toy at rest, for jumps and for arms that are stretched out.</summary>
    private const float Room = 1.7f;
    private const int PhotoQuality = 96;

    public IReadOnlyList<string> Endings => [".cast"];

    public IReadOnlyList<string> Settings => [Actor];

    /// <summary>Each actor is a result of its own, so that a changed toy touches only the films in which it plays.</summary>
    public IEnumerable<AssetFile> Build(Source source)
    {
        if (source.Setting(Actor) is { Length: > 0 } actor)
        {
            var line = ScriptLine.ReadAll(source.Path, source.Text).Last(line => line.Next("a name") == actor);
            return [new(Kind, actor, source.Path, JsonSerializer.SerializeToUtf8Bytes(Shoot(source, line)))];
        }

        foreach (var name in ActorsIn(source.Path, source.Text))
            TakesOf(name, source, Path.GetFileName(source.Path));
        return [];
    }

    internal static IEnumerable<string> ActorsIn(string path, string cast) =>
        ScriptLine.ReadAll(path, cast).Select(line => line.Next("a name"));

    internal static Take[] TakesOf(string actor, Source asker, string castFile) =>
        JsonSerializer.Deserialize<Take[]>(
            asker.ReadBuilt(castFile, new CastBuilder(), new() { [Actor] = actor }).Single().Bytes.Span)!;

    private static Take[] Shoot(Source source, ScriptLine line)
    {
        var models = line.Next("a model").Split(',');
        var (look, clips, moves) = (line.Words("look"), line.Words("clips"), line.Words("moves"));
        var (pixels, turn, tilt) = (line.Positive("pixels", 400), line.Number("turn", 0), line.Number("tilt", 8));
        line.End();

        var assets = models.SelectMany(model => source.ReadBuilt(model + ".clay", new ModelBuilder()))
            .Concat(clips.SelectMany(file => source.ReadBuilt(file + ".clips", new AnimationBuilder())))
            .ToArray();
        // One movement at a time, so that others get their turn in between.
        return [.. (moves.Length == 0 ? [Still] : moves).Select(move =>
        {
            var (loops, poses) = PortraitStudio.Work(assets, () => Record(move));
            return new Take(move, loops, Task.WhenAll(poses).Result);
        })];

        (bool Loops, Task<Pose>[] Poses) Record(string move)
        {
            var toy = new Node("Toy") { LocalAngles = new(0, turn, 0) };
            foreach (var model in models)
                toy.Add(new Model { Mesh = Find<Mesh>(model) });
            toy.Add(new Look { Name = string.Join(' ', look) });
            toy.Add(new Face { BlinksEvery = new(1e6f) });
            var player =
                new ClipPlayer { PlaysAtOnce = false, Speed = 0, Clips = clips is [var file] ? Find<ClipSet>(file) : null };
            toy.Add(player);
            App.Current.Step();

            var camera = AimAt(toy, pixels, tilt);
            if (moves.Length == 0)
                return (true, [Photograph(camera)]);
            var clip = player.Clips?.Find(move) ?? throw line.Wrong($"there is no movement '{move}'");
            var poses = new Task<Pose>[Math.Max(1, (int)MathF.Round(clip.Length * PosesPerSecond))];
            player.Play(move);
            for (var i = 0; i < poses.Length; i++)
            {
                player.Time = clip.Length * i / poses.Length;
                App.Current.Step();
                poses[i] = Photograph(camera);
            }

            return (clip.Loops, poses);
        }
    }

    private static T Find<T>(string file) where T : class, IAsset<T> => Assets.Current.Find<T>(Path.GetFileName(file))!;

    private static Camera AimAt(Node toy, float pixels, float tilt)
    {
        var bounds = toy.FindAll<Drawable>().Select(part => part.Bounds).Aggregate((all, one) => all.Including(one));
        var side = MathF.Max(bounds.Size.X, bounds.Size.Y);
        var photographer = new Node("Photographer") { LocalAngles = new Vector3(tilt, 0, 0) };
        photographer.Position = bounds.Center - photographer.Forward * 4 * side;
        var camera = photographer.Add<Camera>();
        (camera.IsOrthographic, camera.Size, camera.Background) = (true, side * Room / 2, Color.Clear);
        camera.Target = PortraitStudio.PlateOf((int)(pixels * Room));
        // One that is switched on would take a picture of its own in every step.
        camera.Enabled = false;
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
