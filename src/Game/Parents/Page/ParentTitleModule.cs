/*
 * Shows a heading in a block as high as its text, and declares the line or gap block, which has no
 * SetContent for PageLayout to run.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Page;

/// <summary>A large heading.</summary>
public sealed class ParentTitleModule : DialogModule, IPageBlock
{
    public required Text Title { get; set; }

    public IEnumerator<Step> SetContent(ParentContentData content, ParentPanelModule panel)
    {
        Name = content.Id;
        Title.Color = TextBlocks.ColorOf(content);
        TextBlocks.Show(Title, content.GetContent(), content.Alignment, content.ToUpperInvariant);
        yield return Step.NextFrame;

        UpdateContent();
        Log.Message($"Title Prefered Height is: {Node.UseBox().Size.Y}");
        Node.Name = content.Id;
        yield return Step.NextFrame;
    }

    /// <summary>
    /// The column calls this at each new layout, so a heading gets a fitting height again after the
    /// language has changed.
    /// </summary>
    public override void UpdateContent() => TextBlocks.FitHeight(Node, Title);
}

/// <summary>A thin line between two blocks, or a gap.</summary>
public sealed class ParentHeaderModule : DialogModule;
