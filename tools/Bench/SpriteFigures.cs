using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Bench;

/// <summary>Two thousand sprites in twenty textures, strewn over the window in no order that would help.</summary>
internal static class SpriteFigures
{
    public static void Measure(Report report)
    {
        using var app = new DrawingApp(1280, 800);
        var camera = new Node("Camera") { Position = new(0, 0, -10) }.Add<Camera>();
        (camera.IsOrthographic, camera.Size) = (true, 4);
        var pictures = Enumerable.Range(0, 20).Select(i => Picture.Of(Spot(Color.FromHsv(i / 20f, 0.6f, 1)))).ToArray();
        var random = new Random(1);
        var sprites = new List<Node>();
        for (var i = 0; i < 2000; i++)
        {
            var node = new Node("Sprite") { Position = new(random.NextSingle() * 12 - 6, random.NextSingle() * 8 - 4, 0) };
            node.Add<Sprite>().Picture = pictures[random.Next(pictures.Length)];
            node.Get<Sprite>().Order = random.Next(100);
            sprites.Add(node);
        }

        void Draw()
        {
            for (var i = 0; i < sprites.Count; i++)
                sprites[i].LocalPosition += new Vector3(0.001f, 0, 0);
            Renderer.Current.DrawWindow();
        }

        report.Add("2,000 moving sprites in 20 textures, processor time for a frame",
            Report.MillisecondsOf(Draw, Renderer.Current.Device!.Finish), "ms");
        report.Add("2,000 moving sprites in 20 textures, garbage of a frame", Report.BytesOf(Draw), "bytes");
    }

    private static Texture Spot(Color color)
    {
        const int size = 32;
        var texture = Texture.Create(size, size);
        for (var i = 0; i < size * size; i++)
        {
            var distance = new Vector2(i % size - size / 2f, i / size - size / 2f).Length();
            texture.SetPixel(i % size, i / size, color.WithAlpha(Math.Clamp(size / 2f - distance, 0, 1)));
        }

        return texture;
    }
}
