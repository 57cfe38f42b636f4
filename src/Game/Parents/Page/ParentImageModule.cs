/*
 * Shows a picture from the page's own list at the height its record gives and the width that
 * ParentPanelModule.Add has set.
 */
namespace Pelmora.Parents.Page;

/// <summary>One of the page's pictures.</summary>
public sealed class ParentImageModule : DialogModule, IPageBlock
{
    public required Image Img { get; set; }

    public IEnumerator<Step> SetContent(ParentContentData content, ParentPanelModule panel)
    {
        Name = content.Id;
        // Without a picture of that name the block keeps its height and node name.
        if ((Parent as ParentPage_Ctrl)?.GetSprite(content.GetContent()) is not { } picture)
            yield break;
        Img.Picture = picture;
        yield return Step.NextFrame;

        var box = Node.UseBox();
        box.Size = new(box.Size.X, content.ImgHeight);
        Node.Name = content.Id;
        Img.Node.UseBox().Size = box.Size;
        yield return Step.NextFrame;
    }
}
