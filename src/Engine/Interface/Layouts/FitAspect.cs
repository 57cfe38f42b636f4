/*
 * Sets the size of a node from its aspect, either from one of its own sides or from the parent's
 * size. Look hashes what Arrange reads, so a changed parent size leads to a new fit.
 */
using System.Numerics;

namespace Pelmora.Engine.Interface.Layouts;

public enum AspectMode
{
    None,
    WidthSetsHeight,
    HeightSetsWidth,

    /// <summary>As large as the parent holds.</summary>
    FitInParent,

    /// <summary>Just so large that nothing of the parent is left bare.</summary>
    CoverParent,
}

/// <summary>Keeps the shape of its node.</summary>
public sealed class FitAspect : Arranger
{
    public AspectMode Mode { get; set; }

    /// <summary>Width by height.</summary>
    public float Aspect { get; set; } = 1;

    private protected override void Look(ref HashCode seen)
    {
        seen.Add((int)Mode);
        seen.Add(Aspect);
        // Arrange changes this itself; the next round then runs it again, gets the same size and
        // comes to rest.
        seen.Add(Node.UseBox().Size);
        seen.Add(Node.Parent?.Box?.Size ?? default);
    }

    private protected override void Arrange()
    {
        var box = Node.UseBox();
        var room = Node.Parent?.Box?.Size ?? default;
        switch (Mode)
        {
            case AspectMode.None:
                return;
            case AspectMode.WidthSetsHeight:
                box.Size = box.Size with { Y = box.Size.X / Aspect };
                return;
            case AspectMode.HeightSetsWidth:
                box.Size = box.Size with { X = box.Size.Y * Aspect };
                return;
        }

        // In a room of 200 by 100 with aspect 1, fitting goes by height, 100 by 100, and covering
        // by width, 200 by 200.
        var byWidth = room.X / Aspect <= room.Y == (Mode == AspectMode.FitInParent);
        box.AnchorMin = box.AnchorMax = new(0.5f);
        box.Size = byWidth ? new(room.X, room.X / Aspect) : new(room.Y * Aspect, room.Y);
        // Offsets the pivot so that the middle of the node, whatever its pivot, lies on the
        // parent's.
        box.Place = (box.Pivot - new Vector2(0.5f)) * box.Size;
    }
}
