/*
 * Walks the scenes of SceneTree.Current root by root and depth first, so a node stands above its
 * children. Both methods append to one StringBuilder, and the recursion hands down the depth that
 * sets the indent. ScriptPlayer writes the result to a file for the command tree and when a wild
 * play breaks.
 */
using System.Globalization;
using System.Text;
using Pelmora.Engine.Scenes;
using Pelmora.Engine.Texts;

namespace Pelmora.SnapshotPlayer;

/// <summary>
/// Writes down all nodes as text: one a line, with place and components; what is switched off stands in brackets.
/// </summary>
public static class NodeTree
{
    public static string Describe()
    {
        var text = new StringBuilder();
        foreach (var scene in SceneTree.Current.Scenes)
        {
            text.AppendLine(CultureInfo.InvariantCulture, $"{scene.Name}:");
            foreach (var root in scene.Roots)
                Describe(root, 1, text);
        }

        return text.ToString();
    }

    private static void Describe(Node node, int depth, StringBuilder text)
    {
        // Roots come in at depth 1 and get two spaces, their children four.
        text.Append(' ', depth * 2)
            .Append(node.IsSwitchedOn ? node.Name : $"[{node.Name}]");
        var place = node.LocalPosition;
        text.Append(CultureInfo.InvariantCulture, $" {place.X:0.##} {place.Y:0.##} {place.Z:0.##}");
        if (node.Box is { } box)
            text.Append(CultureInfo.InvariantCulture, $" {box.Rect.Width:0.#}x{box.Rect.Height:0.#}");
        foreach (var component in node.Components)
            text.Append(component.Enabled ? $" {component.GetType().Name}" : $" [{component.GetType().Name}]");
        // Line breaks in the text become blanks, or one node would take several lines.
        if (node.Find<IText>() is { } words)
            text.Append(CultureInfo.InvariantCulture, $" \"{words.Content.ReplaceLineEndings(" ")}\"");

        text.AppendLine();
        foreach (var child in node.Children)
            Describe(child, depth + 1, text);
    }
}
