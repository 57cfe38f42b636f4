using Pelmora.Engine.Running;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>Textures and materials that everybody shares.</summary>
internal sealed class CommonLooks
{
    public static CommonLooks Current => App.Current.Get<CommonLooks>();

    public Texture White { get; } = MakeWhite();

    /// <summary>Pink and white squares that are easy to find.</summary>
    public Texture Placeholder => field ??= MakeSquares();
    public Material Flat { get; } = new("Flat") { Name = "Flat" };
    public Material Patch { get; } = new("Patch");
    public Material Copy { get; } = new("Copy");

    private static Texture MakeWhite()
    {
        var white = Texture.FromPixels(1, 1, [255, 255, 255, 255]);
        // Most surfaces have it, and a processor that draws is much quicker when it need not blend pixels.
        white.Filter = Filter.Pixels;
        return white;
    }

    private static Texture MakeSquares()
    {
        const int size = 64;
        var pixels = new byte[size * size * 4];
        for (var i = 0; i < size * size; i++)
        {
            var color = (i / 8 + i / (size * 8)) % 2 == 0 ? Color.Hex("FF8FB0") : Color.White;
            BitConverter.TryWriteBytes(pixels.AsSpan(i * 4), color.ToVertex());
        }

        return Texture.FromPixels(size, size, pixels);
    }
}
