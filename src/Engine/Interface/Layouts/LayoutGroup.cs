using System.Numerics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface.Layouts;

/// <summary>Where the children stand when they do not fill their parent.</summary>
public enum Alignment
{
    TopLeft,
    Top,
    TopRight,
    Left,
    Center,
    Right,
    BottomLeft,
    Bottom,
    BottomRight,
}

/// <summary>Places all children of its node, in their order.</summary>
public abstract class LayoutGroup : Arranger, IPreferred
{
    private readonly List<Node> _children = [];

    /// <summary>Room kept free inside the edges: left, bottom, right, top.</summary>
    public Vector4 Padding { get; set; }
    public Alignment Align { get; set; }

    public float PreferredWidth => Measure().X;
    public float PreferredHeight => Measure().Y;

    private protected IReadOnlyList<Node> Children => _children;
    private protected Vector2 PaddingSize => new(Padding.X + Padding.Z, Padding.Y + Padding.W);
    private protected Vector2 Room => Node.UseBox().Size - PaddingSize;

    /// <summary>Left, middle or right as 0, 0.5 or 1, and the same from the top.</summary>
    private protected Vector2 AlignShares => new((int)Align % 3 * 0.5f, (int)Align / 3 * 0.5f);

    /// <summary>The size that all children need, with the padding.</summary>
    private protected abstract Vector2 MeasureChildren();

    /// <summary>The part of a child's size that the rule looks at.</summary>
    private protected abstract Vector2 SizeOf(Node child);

    private protected override void Look(ref HashCode seen)
    {
        Gather();
        seen.Add(Padding);
        seen.Add((int)Align);
        seen.Add(Node.UseBox().Size);
        for (var i = 0; i < _children.Count; i++)
        {
            seen.Add(_children[i]);
            seen.Add(SizeOf(_children[i]));
        }
    }

    /// <summary>Puts the upper left corner of a child at a distance from that of the parent; y goes down.</summary>
    private protected static void Put(Node child, Vector2 corner, Vector2 size)
    {
        var box = child.UseBox();
        box.AnchorMin = box.AnchorMax = new(0, 1);
        box.ExtraSize = size;
        box.Place = new(corner.X + size.X * box.Pivot.X, -corner.Y - size.Y * (1 - box.Pivot.Y));
    }

    private Vector2 Measure()
    {
        Gather();
        return MeasureChildren();
    }

    private void Gather()
    {
        _children.Clear();
        for (var i = 0; i < Node.Children.Count; i++)
        {
            var child = Node.Children[i];
            if (child is { IsActive: true, IsDestroyed: false, Box: not null }
                && child.Find<LayoutSize>() is not { IsIgnored: true })
                _children.Add(child);
        }
    }
}
