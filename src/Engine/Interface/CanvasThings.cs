using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;

namespace Pelmora.Engine.Interface;

/// <summary>
/// Sprites, meshes, particles and the like that follow each other in a canvas, with no graphic between them. Among
/// themselves they are drawn as in a scene: by order, then from far to near.
/// </summary>
internal sealed class CanvasThings : IComparer<CanvasThings.Entry>
{
    private readonly List<Entry> _entries = [];

    public int Count => _entries.Count;

    /// <summary>Whether some of them hide what is behind them.</summary>
    public bool AreSolid { get; private set; }

    public void Add(Drawable thing, float alpha, DrawList list)
    {
        var depth = Vector4.Transform(thing.Node.Position, list.View);
        _entries.Add(new(thing, alpha, thing.Order, MathF.Round(depth.Z / depth.W * 65536), _entries.Count));
        for (var i = 0; i < thing.Materials.Count; i++)
            AreSolid |= thing.Materials[i].Shader.Mixing == Mixing.Solid;
    }

    /// <summary>Draws them all and forgets them.</summary>
    public void Draw(DrawList list)
    {
        _entries.Sort(this);
        for (var i = 0; i < _entries.Count; i++)
        {
            var thing = _entries[i].Thing;
            var color = thing.Color;
            try
            {
                thing.Color = color with { A = color.A * _entries[i].Alpha };
                thing.Draw(list);
            }
            catch (Exception exception)
            {
                App.Current.Fail(thing, exception);
            }
            finally
            {
                thing.Color = color;
            }
        }

        _entries.Clear();
        AreSolid = false;
    }

    public int Compare(Entry one, Entry other) => one.Order != other.Order ? one.Order.CompareTo(other.Order)
        : one.Depth != other.Depth ? other.Depth.CompareTo(one.Depth)
        : one.Index.CompareTo(other.Index);

    internal readonly record struct Entry(Drawable Thing, float Alpha, int Order, float Depth, int Index);
}
