using System.Numerics;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Values;

namespace Pelmora.Engine.Interface;

/// <summary>Cuts off what lies outside a part of the screen, for the eye and for fingers.</summary>
internal interface IClip
{
    bool IsRunning { get; }

    /// <summary>Around all that is left, in the node's own space.</summary>
    Rect Part { get; }

    /// <summary>Whether a point in the node's own space is left.</summary>
    bool Shows(Vector2 point);
}

/// <summary>Shows what is below its node only within the node's rectangle.</summary>
public sealed class RectMask : Component, IClip
{
    /// <summary>How much wider the view is than the rectangle: left, bottom, right, top.</summary>
    public Vector4 Extra { get; set; }

    internal Rect Rect
    {
        get
        {
            var rect = Node.UseBox().Rect;
            return Rect.Between(rect.Min - new Vector2(Extra.X, Extra.Y), rect.Max + new Vector2(Extra.Z, Extra.W));
        }
    }

    Rect IClip.Part => Rect;
    bool IClip.Shows(Vector2 point) => Rect.Contains(point);
}
