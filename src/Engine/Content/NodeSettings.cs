/*
 * Applies one attribute of a node's element to the node, chosen by its name. Set reads the text
 * with the helpers of ContentValues, so a bad value or an unknown name ends in a FormatException.
 * The settings of interface nodes go to the box from UseBox, the others to the node itself.
 */
using System.Numerics;
using Pelmora.Engine.Scenes;

namespace Pelmora.Engine.Content;

/// <summary>The attributes that a node itself has in content.</summary>
internal static class NodeSettings
{
    /// <summary>
    /// Shares of the surrounding area, with (0, 0) at the bottom left and (1, 1) at the top right.
    /// Equal Min and Max pin to a point, different ones stretch: "StretchTop" runs from (0, 1) to
    /// (1, 1). Names must match in case.
    /// </summary>
    private static readonly Dictionary<string, (Vector2 Min, Vector2 Max)> Anchors = new()
    {
        ["Center"] = (new(0.5f), new(0.5f)),
        ["Left"] = (new(0, 0.5f), new(0, 0.5f)),
        ["Right"] = (new(1, 0.5f), new(1, 0.5f)),
        ["Top"] = (new(0.5f, 1), new(0.5f, 1)),
        ["Bottom"] = (new(0.5f, 0), new(0.5f, 0)),
        ["TopLeft"] = (new(0, 1), new(0, 1)),
        ["TopRight"] = (Vector2.One, Vector2.One),
        ["BottomLeft"] = (Vector2.Zero, Vector2.Zero),
        ["BottomRight"] = (new(1, 0), new(1, 0)),
        ["Stretch"] = (Vector2.Zero, Vector2.One),
        ["StretchTop"] = (new(0, 1), Vector2.One),
        ["StretchBottom"] = (Vector2.Zero, new(1, 0)),
        ["StretchLeft"] = (Vector2.Zero, new(0, 1)),
        ["StretchRight"] = (new(1, 0), Vector2.One),
    };

    /// <summary>
    /// "position", "rotation" and "scale" place any node. An interface node has "anchor" (a name, or four shares),
    /// "pivot", "place" and "size" besides; with a stretched anchor the size is what goes beyond the stretch.
    /// </summary>
    public static void Set(Node node, string name, string value)
    {
        switch (name)
        {
            // Only a bad value is caught here. A good one fails the guard and falls to the next
            // case, which accepts the name but sets nothing.
            case "active" when !bool.TryParse(value, out _):
                throw new FormatException($"'{value}' is neither true nor false");
            case "name" or "active" or "template" or "node":
                break;
            case "tag":
                node.Tag = value;
                break;
            case "layer":
                node.Layer = Layers.Number(value);
                break;
            case "position":
                node.LocalPosition = ContentValues.Vector(value);
                break;
            case "rotation":
                // A single number turns about z alone: "90" gives (0, 0, 90), where Vector would
                // give 90 for all three.
                node.LocalAngles = value.Contains(' ') ? ContentValues.Vector(value) : new(0, 0, ContentValues.Number(value));
                break;
            case "scale":
                var scale = ContentValues.Vector(value);
                // Two numbers leave z at 0, which would flatten the node, so it becomes 1: "2 3"
                // gives (2, 3, 1). A written 0 for z is replaced as well.
                node.LocalScale = scale.Z == 0 ? scale with { Z = 1 } : scale;
                break;
            case "anchor":
                (node.UseBox().AnchorMin, node.UseBox().AnchorMax) = Anchor(value);
                break;
            case "pivot":
                node.UseBox().Pivot = Pair(value);
                break;
            case "place":
                node.UseBox().Place = Pair(value);
                break;
            case "size":
                node.UseBox().ExtraSize = Pair(value);
                break;
            default:
                throw new FormatException("no such setting");
        }
    }

    /// <summary>
    /// One number serves for both: "8" gives (8, 8). Any count but one or two throws in Numbers, so
    /// the default is not reached.
    /// </summary>
    private static Vector2 Pair(string value) => ContentValues.Numbers(value, 2) is [var x, var y] ? new(x, y) : default;

    private static (Vector2 Min, Vector2 Max) Anchor(string value)
    {
        if (Anchors.TryGetValue(value, out var anchor))
            return anchor;
        // Whatever is no known name must be four shares, the lower corner first: "0 0 1 0.5"
        // covers the lower half. Numbers throws on any other count, so the indexes hold, and a
        // misspelt name ends there too.
        var shares = ContentValues.Numbers(value, 4);
        return (new(shares[0], shares[1]), new(shares[2], shares[3]));
    }
}
