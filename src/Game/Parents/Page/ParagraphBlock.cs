/*
 * Fills and measures blocks made of a label and one spawned paragraph for each line of their
 * content, either open to read or folded under a question. SetContent lets the subclass show label
 * and paragraphs, waits a frame and calls UpdateContent, which the column calls again at each new
 * layout. UpdateContent takes the height of the paragraphs from Stack, which can run repeatedly
 * because it places them from the top anew.
 */
using Pelmora.Engine.Texts;

namespace Pelmora.Parents.Page;

/// <summary>The base of blocks with a heading and paragraphs below it.</summary>
public abstract class ParagraphBlock : DialogModule, IPageBlock
{
    private readonly List<Node> _paragraphRects = [];

    private protected ParentPanelModule? Panel { get; private set; }

    public required Text Label { get; set; }

    public required Template ParagraphPrefab { get; set; }
    public required Node ParagraphContainer { get; set; }
    public float ParagraphSpacing { get; set; }
    public float EndSpacing { get; set; }

    /// <summary>The room above the words of a paragraph.</summary>
    public float ParagraphIndent { get; set; } = 16;

    public IEnumerator<Step> SetContent(ParentContentData content, ParentPanelModule panel)
    {
        (Name, Node.Name, Panel) = (content.Id, content.Id, panel);
        ShowLabel(content);
        // Empty content still gives one paragraph, as Split then returns a single empty string.
        foreach (var key in content.GetContent().Split('\n'))
        {
            var paragraph = ParagraphPrefab.Spawn(ParagraphContainer);
            paragraph.Name = content.Id;
            SetParagraph(paragraph, key, content);
            _paragraphRects.Add(paragraph);
        }

        yield return Step.NextFrame;

        UpdateContent();
        LogHeights();
        yield return Step.NextFrame;
    }

    protected abstract void ShowLabel(ParentContentData content);
    protected abstract void SetParagraph(Node paragraph, string key, ParentContentData content);

    /// <summary>Puts the paragraphs below each other and gives their height.</summary>
    private protected float Stack()
    {
        // With an indent of 16, a spacing of 10 and words 30.2 and 20 high, the first paragraph is
        // 31 + 16 = 47 high, the second stands at -57 and is 36 high, and 103 is returned: the
        // spacing after the last one counts too.
        var height = 0f;
        foreach (var paragraph in _paragraphRects)
        {
            paragraph.UseBox().Place = new(0, -height);
            height += TextBlocks.FitHeight(paragraph, WordsOf(paragraph), ParagraphIndent) + ParagraphSpacing;
        }

        return height;
    }

    private void LogHeights()
    {
        if (_paragraphRects is [var only])
        {
            Log.Message($"Title Prefered Height is: {only.UseBox().Size.Y}");
            return;
        }

        // A running total is logged, not single heights: 57 and then 103 in the example of Stack.
        var height = 0f;
        foreach (var paragraph in _paragraphRects)
            Log.Message($"Paragraph Prefered Height is: {height += paragraph.UseBox().Size.Y + ParagraphSpacing}");
    }

    private protected void SetHeight(float height) => Node.UseBox().Size = Node.UseBox().Size with { Y = height };

    /// <summary>
    /// Looks at inactive nodes too, since a closed answer is switched off. The paragraph template
    /// must hold a Text.
    /// </summary>
    private protected static Text WordsOf(Node paragraph) => paragraph.FindInChildren<Text>(evenInactive: true)!;
}

/// <summary>Words to read.</summary>
public sealed class ParentParagraphModule : ParagraphBlock
{
    private const float LabelHeight = 35;
    private const float BulletRoom = 50;

    private bool _useLabel;

    public override void UpdateContent() => SetHeight(EndSpacing + Stack() + (_useLabel ? LabelHeight : 0));

    protected override void ShowLabel(ParentContentData content)
    {
        _useLabel = content.Label.Length > 0;
        Label.Node.IsSwitchedOn = _useLabel;
        if (!_useLabel)
            return;
        Label.Color = TextBlocks.ColorOf(content);
        TextBlocks.Show(Label, content.Label, content.Alignment, content.ToUpperInvariant);
        // The paragraphs move down by the same 35 that UpdateContent adds to the height; without a
        // label neither happens.
        ParagraphContainer.UseBox().Place = new(0, -LabelHeight);
    }

    protected override void SetParagraph(Node paragraph, string key, ParentContentData content)
    {
        var words = WordsOf(paragraph);
        var bullet = paragraph.FindInChildren<Image>(evenInactive: true)!;
        TextBlocks.Show(words, key, content.Alignment);
        bullet.Node.IsSwitchedOn = content.Bullets;
        if (!content.Bullets)
        {
            words.Color = TextBlocks.ColorOf(content);
            return;
        }

        // The colour is that of the bullets then, and the words keep their own.
        bullet.Color = TextBlocks.ColorOf(content);
        // The top margin has to match the ParagraphIndent that Stack adds to the height, or the
        // words would not fit their paragraph.
        words.Node.UseBox().Stretch(left: BulletRoom, top: ParagraphIndent);
    }
}

/// <summary>A question; a touch unfolds its answer.</summary>
public sealed class ParentExpandableModule : ParagraphBlock
{
    private const float LabelHeight = 40;
    private const float ClosedHeight = 50;

    private bool _isOpen;

    /// <summary>Turns when the answer is open.</summary>
    public required Node Arrow { get; set; }

    public void ToggleOpen()
    {
        _isOpen = !_isOpen;
        ParagraphContainer.IsSwitchedOn = _isOpen;
        Arrow.LocalAngles = new(0, 0, _isOpen ? 180 : 0);
        // Goes through the row and its columns back to UpdateContent, which sets the new height.
        // Panel is null until SetContent has begun.
        Panel?.Restack();
    }

    public override void UpdateContent()
    {
        ParagraphContainer.IsSwitchedOn = _isOpen;
        // A closed answer is not stacked, so its paragraphs get place and height only on opening.
        // With 103 from Stack and an EndSpacing of 20 the block is 163 high when open and 50 when
        // closed.
        SetHeight(_isOpen ? Stack() + LabelHeight + EndSpacing : ClosedHeight);
    }

    protected override void ShowLabel(ParentContentData content)
    {
        Label.Color = TextBlocks.ColorOf(content);
        TextBlocks.Show(Label, content.Label, content.Alignment);
    }

    protected override void SetParagraph(Node paragraph, string key, ParentContentData content) =>
        TextBlocks.Show(WordsOf(paragraph), key, content.Alignment);
}
