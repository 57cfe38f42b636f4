/*
 * Takes pictures through files and through the graphics card and compares what comes back. Packing
 * and decoding run in a HeadlessApp, while drawing into a RenderTarget needs a DrawingApp. The
 * noise comes from a generator with a fixed seed, so each run compares the same bytes. The last
 * test asks OpenGL itself which textures still exist.
 */
using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Values;
using Silk.NET.OpenGL;
using Texture = Pelmora.Engine.Drawing.Texture;

namespace Pelmora.Engine.Tests.Drawing;

public sealed class TextureTests
{
    [TestCase("png")]
    [TestCase("packed")]
    public void FilesKeepEveryValue(string format)
    {
        using var app = new HeadlessApp();
        var pixels = new byte[7 * 5 * 4];
        new Random(1).NextBytes(pixels);
        // Alpha is at least 1, so the test claims nothing about the colour that a wholly
        // transparent pixel keeps.
        for (var i = 3; i < pixels.Length; i += 4)
            pixels[i] = Math.Max(pixels[i], (byte)1);
        var texture = Texture.FromPixels(7, 5, pixels);

        var copy = Texture.Decode(format == "png" ? texture.EncodePng() : texture.Pack())!;

        Assert.That(copy.GetPixels(), Is.EqualTo(pixels));
        Assert.That((copy.Width, copy.Height), Is.EqualTo((7, 5)));
    }

    [Test]
    public void DamagedFilesGiveNoPicture()
    {
        using var app = new HeadlessApp();
        foreach (var file in new[] { Texture.Create(64, 64).EncodePng(), Texture.Create(64, 64).Pack() })
            Assert.That(Texture.Decode(file.AsSpan(0, file.Length / 2)), Is.Null);
        Assert.That(Texture.Decode("no picture"u8), Is.Null);
        // JPEG has no alpha, so transparent black has to come back as the white that it is laid
        // on.
        Assert.That(Texture.Decode(Texture.FromPixels(1, 1, [0, 0, 0, 0]).EncodeJpeg(100))!.GetPixel(0, 0),
            Is.EqualTo(Color.White));
    }

    [Test]
    public void WhatWasDrawnIsReadBackAndCopiedExactly()
    {
        using var app = new DrawingApp();
        var noise = new byte[64 * 32 * 4];
        new Random(1).NextBytes(noise);
        for (var i = 3; i < noise.Length; i += 4)
            noise[i] = 255;

        var first = new RenderTarget(64, 32);
        first.Blit(Texture.FromPixels(64, 32, noise));
        var second = new RenderTarget(64, 32, samples: 4);
        second.Blit(first);
        // Cleared before the second is read, which shows that the second holds pixels of its own.
        first.Clear(Color.Clear);

        Assert.That(second.GetPixels(), Is.EqualTo(noise));
        Assert.That(first.GetPixel(3, 3), Is.EqualTo(Color.Clear));
    }

    [Test]
    public void TrianglesAreDrawnWithoutACamera()
    {
        using var app = new DrawingApp();
        var target = new RenderTarget(40, 20);
        Vertex[] corners =
        [
            new(new(100, 0, 0), default, uint.MaxValue), new(new(100, 50, 0), default, uint.MaxValue),
            new(new(200, 50, 0), default, uint.MaxValue),
        ];

        // The target shows 200 x 100 units, so a pixel is 5 units.
        target.Draw(Material.Flat, Texture.White, corners, [0, 1, 2],
            Matrix4x4.CreateScale(2 / 200f, 2 / 100f, 1) * Matrix4x4.CreateTranslation(-1, -1, 0));

        // Pixel (21, 8) has its middle at (107.5, 42.5), above the slanted edge, which is at 3.75
        // there. (18, 8) is left of x = 100, and (30, 2) at (152.5, 12.5) is below the edge at
        // 26.25. If rows counted from the top, the first would miss the triangle.
        Assert.That((target.GetPixel(21, 8).A, target.GetPixel(18, 8).A, target.GetPixel(30, 2).A), Is.EqualTo((1f, 0f, 0f)));
    }

    [Test]
    public void TheCardForgetsTexturesThatNobodyUses()
    {
        using var app = new DrawingApp();
        var card = GL.GetApi(static name => SDL.SDL3.SDL_GL_GetProcAddress(name));
        int Count() => Enumerable.Range(1, 5000).Count(id => card.IsTexture((uint)id));
        // A function of its own, so that no local of the test still holds the target or a texture
        // when the collector runs.
        static void DrawMany()
        {
            var target = new RenderTarget(4, 4);
            for (var i = 0; i < 50; i++)
                target.Blit(Texture.Create(4, 4));
        }

        DrawMany();
        var used = Count();
        app.Look();
        // Finalizers run on a thread of their own, where the OpenGL context is not current, so the
        // count is only taken after the app has had another Look.
        GC.Collect();
        GC.WaitForPendingFinalizers();
        app.Look();

        Assert.That(Count(), Is.LessThan(used - 40));
    }
}
