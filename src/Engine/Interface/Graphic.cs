using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Running;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Interface;

/// <summary>
/// Everything that a canvas draws: pictures, words, plain colours. Its mesh is built again only when
/// <see cref="Refresh"/> was called or its rectangle has another size.
/// </summary>
public abstract class Graphic : Component
{
    private readonly DrawnMesh _drawn = new();
    private Color _color = Color.White;
    private Material? _material;
    private Rect _drawnRect;
    private bool _isStale = true;

    public Color Color
    {
        get => _color;
        set => Change(ref _color, value);
    }

    /// <summary>False lets fingers through to what lies below.</summary>
    public bool CatchesPointers { get; set; } = true;

    /// <summary>How it is drawn; none is the plain way. A material may be shared.</summary>
    public Material? Material
    {
        get => _material;
        set => Change(ref _material, value);
    }

    /// <summary>Replaces the material with a copy that only this graphic uses.</summary>
    public Material OwnMaterial() => Material = (_material ?? PlainMaterial).Copy();

    /// <summary>Colours the finished graphic, as controls do to show their state.</summary>
    internal Color Tint { get; set; } = Color.White;

    /// <summary>How it is drawn when it brings no material.</summary>
    protected virtual Material PlainMaterial => Material.Flat;

    /// <summary>Has the mesh built again before the next drawing.</summary>
    public void Refresh() => _isStale = true;

    /// <summary>Whether a point in the node's own space belongs to the graphic, when it lies in the rectangle.</summary>
    public virtual bool Covers(Vector2 point) => true;

    /// <summary>Adds the triangles in the node's own space, within <c>Node.Box.Rect</c>, in <see cref="Color"/>.</summary>
    protected abstract void Populate(GraphicMesh mesh);

    /// <summary>Sets a field that the mesh depends on.</summary>
    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Refresh();
    }

    internal void Draw(DrawList list, float alpha)
    {
        if (Node.Box is not { } box || alpha * Color.A * Tint.A <= 0)
            return;
        if (_isStale || box.Rect != _drawnRect)
        {
            _isStale = false;
            _drawnRect = box.Rect;
            Build();
        }

        _drawn.Draw(list, Node.WorldMatrix, Tint with { A = Tint.A * alpha });
    }

    private void Build()
    {
        var mesh = App.Current.Get<GraphicMesh>();
        mesh.Restart();
        ComponentLife.Guard(this, static graphic => ((Graphic)graphic).Populate(App.Current.Get<GraphicMesh>()));
        for (var i = 0; i < Node.Components.Count; i++)
        {
            if (Node.Components[i] is GraphicModifier { IsRunning: true } modifier)
                ComponentLife.Guard(modifier, static one => ((GraphicModifier)one).ModifyMesh(App.Current.Get<GraphicMesh>()));
        }

        _drawn.Take(mesh);
    }
}
