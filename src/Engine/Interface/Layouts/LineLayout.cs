/*
 * Sizes and places children in a line, with one set of code for both directions: Row and Column
 * only answer IsRow, which picks the axis that runs along the line. MeasureChildren adds up what
 * SizeOf gives for each child, and Arrange starts from that same sum, so the two must agree on
 * sizes and spacing. Room that is left over either makes the children larger or moves them all
 * together.
 */
using System.Numerics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Interface.Layouts;

/// <summary>What a layout does with one side of its children.</summary>
public enum ChildSize
{
    /// <summary>As it is.</summary>
    Own,

    /// <summary>As the child asks.</summary>
    Preferred,

    /// <summary>As the child asks, and an equal share of the room that is left.</summary>
    Stretched,
}

/// <summary>Places children one after the other along one axis.</summary>
public abstract class LineLayout : LayoutGroup
{
    public float Spacing { get; set; }
    public ChildSize ChildWidth { get; set; }
    public ChildSize ChildHeight { get; set; }

    private protected abstract bool IsRow { get; }

    private protected override Vector2 MeasureChildren()
    {
        // Spacing lies only between children; Max keeps an empty layout from counting minus one
        // gap.
        var (along, across) = (Spacing * Math.Max(Children.Count - 1, 0), 0f);
        for (var i = 0; i < Children.Count; i++)
        {
            var size = SizeOf(Children[i]);
            along += IsRow ? size.X : size.Y;
            across = Math.Max(across, IsRow ? size.Y : size.X);
        }

        return (IsRow ? new Vector2(along, across) : new(across, along)) + PaddingSize;
    }

    private protected override Vector2 SizeOf(Node child)
    {
        var own = child.Box!.Size;
        if (ChildWidth == ChildSize.Own && ChildHeight == ChildSize.Own)
            return own;
        var preferred = Preferred.SizeOf(child);
        return new(ChildWidth == ChildSize.Own ? own.X : preferred.X, ChildHeight == ChildSize.Own ? own.Y : preferred.Y);
    }

    /// <summary>
    /// A setting that changes sizes or places has to be added here, or changing it leaves the hash
    /// as it was.
    /// </summary>
    private protected override void Look(ref HashCode seen)
    {
        base.Look(ref seen);
        seen.Add(Spacing);
        seen.Add((int)ChildWidth);
        seen.Add((int)ChildHeight);
    }

    private protected override void Arrange()
    {
        if (Children.Count == 0)
            return;
        var room = Room;
        var free = room - (MeasureChildren() - PaddingSize);
        var isStretched = (IsRow ? ChildWidth : ChildHeight) == ChildSize.Stretched;
        // In a row with room for 300, children of 100 and 120 and a spacing of 20 leave 60, so
        // each gets 30 more. Too little room gives 0, and nobody shrinks along the line.
        var extra = isStretched ? Math.Max(IsRow ? free.X : free.Y, 0) / Children.Count : 0;
        var corner = new Vector2(Padding.X, Padding.W);
        // Stretched children have used up the free room already. Otherwise it may be negative, and
        // the line then starts before the padding by its share.
        if (!isStretched)
            corner += AlignShares * free * (IsRow ? Vector2.UnitX : Vector2.UnitY);
        for (var i = 0; i < Children.Count; i++)
        {
            var size = SizeOf(Children[i]);
            if (IsRow)
            {
                size.X += extra;
                // Across the line a stretched child gets exactly the room, even if it asks for
                // more.
                size.Y = ChildHeight == ChildSize.Stretched ? room.Y : size.Y;
                Put(Children[i], corner with { Y = Padding.W + (room.Y - size.Y) * AlignShares.Y }, size);
                corner.X += size.X + Spacing;
            }
            else
            {
                size.Y += extra;
                size.X = ChildWidth == ChildSize.Stretched ? room.X : size.X;
                Put(Children[i], corner with { X = Padding.X + (room.X - size.X) * AlignShares.X }, size);
                corner.Y += size.Y + Spacing;
            }
        }
    }
}

/// <summary>Places its children from left to right.</summary>
public sealed class Row : LineLayout
{
    private protected override bool IsRow => true;
}

/// <summary>Places its children from top to bottom.</summary>
public sealed class Column : LineLayout
{
    private protected override bool IsRow => false;
}
