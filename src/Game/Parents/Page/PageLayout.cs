/*
 * Builds the whole page from its data for ParentPage_Ctrl.Open. Build goes down through AddSection
 * and AddBlock, which spawn rows, columns and blocks and start the SetContent of blocks that have
 * one as tasks kept in _filling. Only when these tasks are done are the rows measured and the
 * topic buttons made from _sections. An instance serves one Build, since both lists only grow.
 */
namespace Pelmora.Parents.Page;

/// <summary>A block of the page, which fills itself from its record.</summary>
public interface IPageBlock
{
    IEnumerator<Step> SetContent(ParentContentData content, ParentPanelModule panel);
}

/// <summary>
/// Puts the page together: rows, their columns, and the blocks in them, which all fill themselves side by side.
/// </summary>
internal sealed class PageLayout(ParentPage_Ctrl page)
{
    private readonly List<FrameTask> _filling = [];
    private readonly List<ParentSectionModule> _sections = [];

    private static bool HasServices => Managers.AccountManager.KCloudClient != null || Managers.BackendManager.Hosted != null;

    public IEnumerator<Step> Build(ParentPageData data)
    {
        foreach (var section in data.Sections)
            AddSection(section);
        page.End.SiblingIndex = page.Content.Children.Count - 1;
        yield return Step.AfterAll([.. _filling]);
        page.UpdateContent();
        AddTopics(data);
        yield return Step.NextFrame;
    }

    private void AddSection(ParentSectionData data)
    {
        if (page.AddModule<ParentSectionModule>(nameof(ParentSectionModule), page.Content) is not { } section)
            return;
        (section.SectionId, section.TopicId) = (data.Id, data.TopicLink);
        _sections.Add(section);
        foreach (var panelData in data.Panels)
        {
            if (page.AddModule<ParentPanelModule>(nameof(ParentPanelModule), section.Node) is not { } panel)
                continue;
            // SetUp comes first: AddPanel places later columns by this one's width, and panel.Add
            // takes the width of the blocks from it.
            panel.SetUp(section, panelData);
            section.AddPanel(panel);
            foreach (var content in panelData.Contents)
                AddBlock(content, panel, section);
        }
    }

    /// <summary>What is sent, for one, has another answer where there is somebody to send it to.</summary>
    private static bool IsTrue(ParentContentData content) => content.Settings switch
    {
        "online" => HasServices,
        "offline" => !HasServices,
        _ => true,
    };

    private void AddBlock(ParentContentData content, ParentPanelModule panel, ParentSectionModule section)
    {
        if (!IsTrue(content))
            return;
        // A module's template comes from its id up to the first hyphen: "Welcome-2" gives
        // ParentModuleWelcome. A type that is not listed gives an empty name and so no block.
        var template = content.ContentType switch
        {
            ParentContentType.Module => "ParentModule" + content.Id.Split('-')[0],
            ParentContentType.Image => nameof(ParentImageModule),
            ParentContentType.Title => nameof(ParentTitleModule),
            ParentContentType.Header or ParentContentType.Spacer => nameof(ParentHeaderModule),
            ParentContentType.LinkableText => "ParentModuleAlert",
            ParentContentType.Paragraph => nameof(ParentParagraphModule),
            ParentContentType.Expandable => nameof(ParentExpandableModule),
            _ => "",
        };
        if (template.Length == 0 || page.AddModule<DialogModule>(template, panel.PanelRect) is not { } block)
            return;
        if (block is ParentModuleModule module)
        {
            // A module must exist before it can be asked. One that declines goes before panel.Add,
            // so the column never measures it and Build does not wait for it.
            if (!module.ShouldLoad)
            {
                page.DestroyModule(module);
                return;
            }

            module.Top = section.SectionRect;
            page.ParentModules.Add(module);
        }
        else if (content.ContentType == ParentContentType.Spacer)
        {
            // A spacer shares the header's template: the first child is hidden, and ImgHeight
            // becomes the gap.
            block.Node.Children[0].IsSwitchedOn = false;
            block.Node.UseBox().ExtraSize = new(0, content.ImgHeight);
        }

        // Add gives the block its width, and filling relies on it, as a picture does that keeps
        // it. So Add comes before Run.
        panel.Add(block);
        if (block is IPageBlock filler)
            _filling.Add(block.Run(filler.SetContent(content, panel)));
    }

    /// <summary>A button for each topic, and below it a mark that shows while the page stands there.</summary>
    private void AddTopics(ParentPageData data)
    {
        // Holds the first row linked to each topic, or null. With rows A, null, C the first marker
        // has no top and ends at C, the second topic gets a button but no marker, and the third
        // starts at C and has no bottom.
        var starts = data.Topics.Select(topic => _sections.Find(section => section.TopicId == topic)?.SectionRect).ToArray();
        for (var i = 0; i < data.Topics.Count; i++)
        {
            var button = page.HeaderTopicPrefab.Spawn<ParentTopicButton>(page.TopicContainer);
            var color = Color.TryParse(data.TopicColors.ElementAtOrDefault(i), out var own) ? own : Color.White;
            button.Setup(data.TopicLocalizationIds.ElementAtOrDefault(i) ?? data.Topics[i], data.Topics[i], color, i == 0,
                i == data.Topics.Count - 1, page);
            if (starts[i] is { } start)
                page.ScrollMarkers.Add(new() { MarkerObject = button.Marker, Top = i == 0
                    ? null
                    : start, Bottom = starts.Skip(i + 1).FirstOrDefault(next => next != null) });
        }

        // A y of 1 gives height 0 in OnScrollValueChanged, so the markers start out as for the top
        // of the page.
        page.OnScrollValueChanged(Vector2.One);
    }
}
