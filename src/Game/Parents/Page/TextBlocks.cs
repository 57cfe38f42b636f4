using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Page;

/// <summary>What all blocks with words have in common.</summary>
internal static class TextBlocks
{
    private static readonly Color DarkGrey = new(0.2f, 0.2f, 0.2f);

    public static Color ColorOf(ParentContentData content) => Color.TryParse(content.ColorHex, out var color) ? color : DarkGrey;

    public static TextAnchor AnchorOf(int alignment) => (TextAnchor)Math.Clamp(alignment, 0, (int)TextAnchor.LowerRight);

    /// <summary>Shows the text of a key; an empty line has none.</summary>
    public static void Show(Text text, string key, int alignment, bool toUpper = false)
    {
        text.Anchor = AnchorOf(alignment);
        if (key.Length > 0)
            text.SetLocalizedText(key, toUpper);
        else
            text.Content = "";
    }

    /// <summary>Makes a node as high as the words on it need.</summary>
    public static float FitHeight(Node node, Text text, float above = 0)
    {
        var height = MathF.Ceiling(text.PreferredHeight) + above;
        node.UseBox().Size = node.UseBox().Size with { Y = height };
        return height;
    }
}
