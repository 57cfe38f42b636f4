using System.Numerics;
using Pelmora.Engine.Content;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>A flat picture of the content: a whole texture or a part of one, with what is needed to place it.</summary>
public sealed class Picture : IAsset<Picture>
{
    public static string Kind => "picture";
    public static Picture? Placeholder => Of(Texture.Placeholder);

    public required Texture Texture { get; init; }

    /// <summary>The part of the texture, in shares of its size, from the lower left.</summary>
    public Rect Uv { get; init; } = new(0, 0, 1, 1);

    /// <summary>In its own pixels, which are also interface units.</summary>
    public Vector2 Size { get; init; }
    public Vector2 Pivot { get; init; } = new(0.5f);

    /// <summary>How far the corners reach in that are not stretched: left, bottom, right, top.</summary>
    public Vector4 Border { get; init; }

    /// <summary>
    /// How far it reaches out of the rectangle that shows it, as rims and shadows do: left, bottom, right, top.
    /// </summary>
    public Vector4 Overhang { get; init; }
    public float PixelsPerUnit { get; init; } = 100;

    public static Picture Read(AssetFile file) =>
        PictureSettings.Of(file)?.ToPicture()
        ?? Of(Assets.Current.Find<Texture>(file.Name) ?? throw new InvalidDataException("its texture cannot be read"));

    public static Picture Of(Texture texture) => new() { Texture = texture, Size = new(texture.Width, texture.Height) };
}
