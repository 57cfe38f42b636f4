using System.Numerics;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Drawing;

/// <summary>Finds the part of a picture in which solid things have left their hard edges.</summary>
internal struct SolidOutlines()
{
    private Vector2 _min = new(1);
    private Vector2 _max = new(-1);

    public void Add(DrawList list, ReadOnlySpan<DrawCommand> commands)
    {
        var place = -1;
        foreach (ref readonly var command in commands)
        {
            if (command is not { Mesh: { } mesh, Material.Shader.Mixing: Mixing.Solid } || command.Place == place)
                continue;
            place = command.Place;
            // Arms and jumps reach beyond the box of the mesh at rest.
            Add(mesh.Bounds with { Size = mesh.Bounds.Size * (command.Bones > 0 ? 1.6f : 1.05f) },
                list.Places[place] * list.View);
        }
    }

    /// <summary>None when there is nothing solid in it.</summary>
    public readonly PixelArea? Within(PixelArea view)
    {
        var size = new Vector2(view.Width, view.Height);
        var min = Vector2.Max((_min + Vector2.One) / 2 * size - Vector2.One, Vector2.Zero);
        var max = Vector2.Min((_max + Vector2.One) / 2 * size + new Vector2(2), size);
        var area =
            new PixelArea(view.Left + (int)min.X, view.Bottom + (int)min.Y, (int)max.X - (int)min.X, (int)max.Y - (int)min.Y);
        return area is { Width: > 0, Height: > 0 } ? area : null;
    }

    private void Add(Bounds box, in Matrix4x4 toScreen)
    {
        for (var i = 0; i < 8; i++)
        {
            var corner = Vector4.Transform(box.Min + box.Size * new Vector3(i & 1, i >> 1 & 1, i >> 2), toScreen);
            // What reaches behind the camera may be anywhere.
            var place = new Vector2(corner.X, corner.Y) / corner.W;
            (_min, _max) = corner.W > 0 ? (Vector2.Min(_min, place), Vector2.Max(_max, place)) : (new(-1), new(1));
        }
    }
}
