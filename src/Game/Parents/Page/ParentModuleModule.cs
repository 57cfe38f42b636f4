namespace Pelmora.Parents.Page;

/// <summary>The base of all parts of the page that do more than being read.</summary>
public abstract class ParentModuleModule : DialogModule, IPageBlock
{
    private ParentPanelModule? _myPanel;
    private Node? _top;

    /// <summary>Where the page scrolls to for it: mostly the row that it stands in.</summary>
    public Node Top { get => _top ?? Node; set => _top = value; }

    /// <summary>False leaves it out of the page, as when the service behind it is not set up.</summary>
    public virtual bool ShouldLoad => true;

    public virtual IEnumerator<Step> SetContent(ParentContentData content, ParentPanelModule panel)
    {
        Name = Node.Name = content.Id;
        _myPanel = panel;
        yield return Step.NextFrame;
    }

    /// <summary>It has grown or shrunk, and all that stands below moves.</summary>
    protected void Restack()
    {
        Engine.Interface.Layouts.Arranging.Rebuild(Node);
        _myPanel?.Restack();
    }
}
