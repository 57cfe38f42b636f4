using System.Numerics;
using Pelmora.Engine.Drawing;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Interface;

/// <summary>
/// Shows what is below its node only where the graphic of the node is. The edge is as soft as that of the picture, when it
/// is a plain one and no such mask lies around this one.
/// </summary>
public sealed class ShapeMask : Component, IClip
{
    /// <summary>Draws the graphic too, below everything that it lets through.</summary>
    public bool ShowsGraphic { get; set; } = true;

    internal SoftMask SoftMask { get; } = new();

    Rect IClip.Part => Node.UseBox().Rect;
    bool IClip.Shows(Vector2 point) => Node.UseBox().Rect.Contains(point) && Find<Graphic>()?.Covers(point) != false;
}
