/*
 * Renders eight moments of each chosen clip into one PNG, a row per clip. Make starts an app,
 * loads the figure either as a skeleton or as a list of meshes, and gets from the matching Pose a
 * function that puts the figure at a given second of a clip. For each cell it calls that function,
 * steps the app and renders the camera, in this order, so that the picture shows the new pose.
 * Playback itself stands still; only the function moves time.
 */
using System.Numerics;
using Pelmora.ContentBuilder.Portraits;
using Pelmora.Engine.Animation;
using Pelmora.Engine.Content;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;
using SkiaSharp;

namespace Pelmora.ContentBuilder.Animation;

/// <summary>Moments of movements side by side, a row for each, for whoever writes them.</summary>
internal static class FilmStrip
{
    private const int Moments = 8;
    private const int Width = 180;
    private const int Height = 220;

    /// <returns>0 when the picture was made</returns>
    public static int Make(string file, string figure, string clips, IReadOnlyList<string> names)
    {
        // Made before Assets.Current and Renderer.Current are set up below, and kept until the
        // last frame because each one steps it.
        using var app =
            new App(new() { DataFolder = Path.Combine(BuildCache.Folder, "studio"),
                ContentFolder = Path.Combine(Repository.Folder, "bin/content") });
        Assets.Current.MountFolder(Path.Combine(Repository.Folder, "bin/test-content"));
        Renderer.Current.Device = PortraitStudio.Device.Value;
        Renderer.Current.Quality = PictureQuality.Full;
        // When the figure is a skeleton, its own clips are used and the clips argument matters
        // only for the error message.
        var skeleton = Assets.Current.Find<SkeletonContent>(figure);
        var all = skeleton?.Clips ?? Assets.Current.Find<ClipSet>(clips)?.Clips ?? [];
        // No names means all clips. Rows follow the order of the asset, not of the names, and a
        // name that matches nothing is passed over while another matches.
        var rows = names.Count == 0 ? all : [.. all.Where(clip => names.Contains(clip.Name))];
        if (rows.Count == 0)
        {
            Console.Error.WriteLine($"There are no such movements in '{clips}'.");
            return 1;
        }

        var actor = new Node("Actor") { LocalAngles = new(0, skeleton == null ? 158 : 0, 0) };
        Action<Clip, float> show = skeleton == null ? Pose(actor, figure, clips) : Pose(actor, skeleton);
        // The figure needs a pose and a step before its bounds are measured. The camera is fitted
        // once, to the start of the first clip, so all cells share one scale.
        show(rows[0], 0);
        app.Step();
        var camera =
            Camera(actor.FindAll<Drawable>().Select(thing => thing.Bounds).Aggregate((one, other) => one.Including(other)));
        using var sheet = new SKBitmap(Width * Moments, Height * rows.Count);
        using var canvas = new SKCanvas(sheet);
        using var ink = new SKPaint { Color = SKColor.Parse("#4B2A55"), IsAntialias = true };
        using var font = new SKFont(SKTypeface.Default, 14);
        for (var row = 0; row < rows.Count; row++)
        {
            // For a clip of 2.8 seconds, a loop is shown every 0.35 up to 2.45, and any other
            // every 0.4 up to its very end at 2.8.
            for (var moment = 0; moment < Moments; moment++)
            {
                // A loop ends where it begins.
                show(rows[row], rows[row].Length * moment / (rows[row].Loops ? Moments : Moments - 1));
                app.Step();
                camera.Render();
                using var picture = PortraitStudio.ToBitmap(camera.Target!);
                canvas.DrawBitmap(picture, moment * Width, row * Height, SKSamplingOptions.Default);
            }

            canvas.DrawText(rows[row].Name, 8, row * Height + 18, SKTextAlign.Left, font, ink);
        }

        using var output = File.Create(file);
        sheet.Encode(output, SKEncodedImageFormat.Png, 100);
        return 0;
    }

    /// <summary>
    /// The models are mesh names parted by commas, without spaces, all put on one node and moved by
    /// one player.
    /// </summary>
    private static Action<Clip, float> Pose(Node actor, string models, string clips)
    {
        foreach (var model in models.Split(','))
            actor.Add(new Model { Mesh = Assets.Current.Find<Mesh>(model) });
        // So rare a blink stays out of the pictures.
        actor.Add<Face>().BlinksEvery = new(1e6f);
        // With speed 0 a step of the app does not carry the clip past the time set below.
        var player = new ClipPlayer { Clips = Assets.Current.Find<ClipSet>(clips), PlaysAtOnce = false, Speed = 0 };
        actor.Add(player);
        return (clip, seconds) =>
        {
            player.Play(clip.Name);
            player.Time = seconds;
        };
    }

    private static Action<Clip, float> Pose(Node actor, SkeletonContent content)
    {
        // Without mixing, no trace of the clip shown before gets into the pose.
        var skeleton = new Skeleton { Content = content, TimeScale = 0, MixSeconds = 0 };
        actor.Add(skeleton);
        return (clip, seconds) => skeleton.Play(clip.Name, clip.Loops)!.TrackTime = seconds;
    }

    /// <summary>Leaves room for jumps and for arms that are stretched out.</summary>
    private static Camera Camera(Bounds figure)
    {
        var node = new Node("Camera") { LocalAngles = new(5, 0, 0) };
        // A figure 100 high is seen from 400 away, aiming 8 above its centre. The view is
        // orthographic, so the distance does not change its size.
        node.Position = figure.Center + new Vector3(0, figure.Size.Y * 0.08f, 0) - node.Forward * 4 * figure.Size.Y;
        var camera = node.Add<Camera>();
        (camera.IsOrthographic, camera.Size, camera.Background) = (true, figure.Size.Y * 0.62f, Color.Hex("CFEFFB"));
        camera.Target = new RenderTarget(Width, Height, samples: 4);
        return camera;
    }
}
